#pragma once

#include "pelk/scene/Prop.h"
#include "pelk/skeleton/AnimationState.h"
#include "pelk/skeleton/SkeletonModel.h"
#include "pelk/time/Timer.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace pelk {

/// A skeleton that plays by itself and draws all its slots as one prop. Its animations follow the clock, but
/// bones are only moved when somebody looks: out of view it costs nothing.
class SkeletonProp : public Prop {
public:
    /// Takes the skeleton's setup pose. May be called again, with the same model or another one.
    void init(std::shared_ptr<const SkeletonModel> model);
    [[nodiscard]] const std::shared_ptr<const SkeletonModel>& getModel() const { return _model; }

    void start();
    void stop();
    [[nodiscard]] bool isRunning() const { return _runningSince.has_value(); }

    /// Several tracks play at once, the later ones over the earlier. false when there is no such animation.
    bool setAnimation(std::string_view name, Playing playing, std::size_t track = 0);
    [[nodiscard]] bool hasAnimation(std::string_view name) const;
    /// Seconds; nothing for an animation that doesn't exist.
    [[nodiscard]] std::optional<double> getAnimationLength(std::string_view name) const;
    /// The name of the track's animation; empty when nothing plays there.
    [[nodiscard]] std::string getCurrentAnimation(std::size_t track = 0) const;
    /// Seconds over which `to` takes over from `from` on a track. false when one of them doesn't exist.
    bool setFade(std::string_view from, std::string_view to, double seconds, std::size_t track = 0);
    void setStartTime(double seconds, std::size_t track = 0);
    /// Holds the animation at this time, until the next animation; `std::nullopt` lets it go on.
    void setForcedTime(std::optional<double> seconds, std::size_t track = 0);
    /// Calls back at the end of each pass of an animation, with its track and how many passes it has made.
    void setOnComplete(std::function<void(std::size_t track, int passes)> callback);

    void setToBindPose();
    void setFlip(bool x, bool y);
    /// false when there is no such skin.
    bool setSkin(std::string_view name);
    /// Moves the bones now, for whoever asks where they are.
    void forceUpdate() const { pose(); }

    /// More textures for the shader, in the units behind the page's own.
    void setUnits(std::vector<std::shared_ptr<TextureSource>> textures);

    /// A place in a slot that follows one of its attachments: where it is, how large, its colour, and whether
    /// it is shown.
    struct Place : Node {
        std::size_t slot = 0;
        const RegionAttachment* attachment = nullptr;
        Size size;
        Prop* prop = nullptr;  // drawn in the attachment's stead
    };
    /// Made when it is first asked for; gone with the next `init`. `attachment` is one of that slot's.
    Place& placeOf(std::size_t slot, const RegionAttachment& attachment);
    /// What the current skin has for the slot under this key; nullptr when it has nothing.
    [[nodiscard]] const RegionAttachment* findAttachment(std::size_t slot, std::string_view key) const;
    /// What the slot shows now; nullptr when it is empty.
    [[nodiscard]] const RegionAttachment* attachmentOn(std::size_t slot) const;
    // On top of what animations do to the slot's drawing.
    void setSlotTint(std::size_t slot, Color color);
    void setSlotSize(std::size_t slot, double factor);

    [[nodiscard]] std::optional<Rect> getBounds() const override;
    void draw(Painter& painter) const override;

private:
    struct Touchup {
        Color color;
        double scale = 1;
    };
    struct Track {
        AnimationState state;
        std::optional<double> forcedTime;
        int passes = 0;
        Timer passEnd;
    };

    Touchup& touchupOf(std::size_t slot);
    [[nodiscard]] Track* findTrack(std::size_t track);
    void pose() const;
    void passTime() const;
    Track& makeTrack(std::size_t track);
    void awaitPassEnd(std::size_t track);
    void completePass(std::size_t track);
    void drawSlot(Painter& painter, std::size_t slot, const std::optional<UVQuad>& uv) const;
    [[nodiscard]] bool isInView(const Painter& painter) const;
    [[nodiscard]] const Place* findPlace(std::size_t slot, const RegionAttachment* attachment) const;
    void movePlaces() const;

    std::shared_ptr<const SkeletonModel> _model;
    mutable std::optional<SkeletonPose> _pose;
    mutable std::vector<Track> _tracks;
    mutable std::optional<double> _runningSince;  // up to here the tracks know the time
    mutable bool _posed = false;
    bool _flipX = false, _flipY = false;
    std::function<void(std::size_t, int)> _onComplete;
    std::vector<std::shared_ptr<TextureSource>> _units;
    std::vector<std::unique_ptr<Place>> _places;
    std::vector<Touchup> _touchups;  // by slot, once there is one
};

}  // namespace pelk
