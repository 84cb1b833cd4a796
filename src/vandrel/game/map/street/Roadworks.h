#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/street/StreetObject.h"

#include <memory>

namespace vandrel {

class RoadworksTimerBubble;

/// Works that close a street for a while. They end a parade that runs into them.
class Roadworks : public StreetObject, public Touchable, public std::enable_shared_from_this<Roadworks> {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.Roadworks";
    static constexpr const char* ID = "Roadworks";

    explicit Roadworks(std::shared_ptr<pelk::Layer> layer);
    ~Roadworks() override;

    /// Both in game time.
    void setAppearTime(double time) { _appearTime = time; }
    void setRemovalTime(double time) { _removalTime = time; }
    void shiftTimes(double seconds) { _appearTime += seconds, _removalTime += seconds; }
    [[nodiscard]] double getRemovalTime() const { return _removalTime; }
    /// From 0 to 1.
    [[nodiscard]] double getProgress() const;
    [[nodiscard]] bool isDone() const { return getProgress() >= 1; }
    /// Coins for ending them now. They fall to 0 as the work goes on.
    [[nodiscard]] double getSpeedUpPrice() const;

    /// A screen offers to end them sooner.
    void onTouch() override;
    /// Shows the time that is left above them.
    void onMapAdd() override;
    void update(double seconds) override;
    void setPriority(double priority) override;
    void destroy() override;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    void showTime();

    double _appearTime = 0, _removalTime = 0;
    std::shared_ptr<RoadworksTimerBubble> _bubble;
};

}  // namespace vandrel
