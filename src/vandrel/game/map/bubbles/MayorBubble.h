#pragma once

#include "vandrel/game/map/bubbles/PortraitBubble.h"

#include <optional>
#include <string>

namespace vandrel {

/// Over the mayor's house: the player, or in a friend's city the friend.
class MayorBubble : public PortraitBubble {
public:
    static constexpr const char* ID = "mayor_bubble";

    MayorBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& structure,
                double skeletonScale = 1)
        : MayorBubble(std::move(layer), structure, ID, Place::house, skeletonScale) {}

    void handleEvent(const quarlo::Event& event) override;

protected:
    MayorBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& owner,
                const char* id, Place place, double skeletonScale);

private:
    /// None is the player.
    void lookUp(const std::optional<std::string>& hostId);
};

/// The mayor's face over their figure in the parade: the player's, until the host's is heard of.
class MayorParadeBubble : public MayorBubble {
public:
    static constexpr const char* ID = "mayor_parade_bubble";

    MayorParadeBubble(std::shared_ptr<pelk::Layer> layer,
                      const std::shared_ptr<quarlo::GameObject>& participant, double skeletonScale = 1)
        : MayorBubble(std::move(layer), participant, ID, Place::parade, skeletonScale) {}
};

}  // namespace vandrel
