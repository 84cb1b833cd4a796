#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/rig/SlotPicture.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/player/people/Profile.h"

#include <optional>
#include <string>

namespace vandrel {

/// A player's face over a house or over the parade; over a house with name and mood.
class PortraitBubble : public BubbleBase, public quarlo::EventHandler {
public:
    void show() override;
    void update(double seconds) override;
    void destroy() override;
    /// Who walks in a parade fades in and out together with their portrait.
    void setOpacity(double opacity) { _opacity = static_cast<float>(opacity); }

protected:
    enum class Place { house, parade };
    PortraitBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& owner,
                   const char* id, Place place, double skeletonScale, BubbleMotion motion);

    /// What isn't known leaves the picture and the mood as they are.
    void showProfile(const Profile& profile);
    void setPicture(const std::string& address);
    void setMood(const std::string& mood);

private:
    void refresh();
    void showIn(const char* slot, const char* attachment, const quarlo::SlotPicture& picture);

    Place _place;
    std::string _name, _picture, _mood;
    std::optional<float> _nameOpacity;
    float _opacity = 1;
};

}  // namespace vandrel
