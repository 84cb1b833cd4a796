#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/PortraitBubble.h"

#include <optional>

namespace vandrel {

/// The friend who lives in a house. A screen opens the chat with them when it is tapped.
class FriendBubble : public PortraitBubble, public Touchable {
public:
    static constexpr const char* ID = "friend_bubble";

    /// `record`: the friend's player record; without it the friend is looked up, now and when friends arrive.
    FriendBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& structure,
                 std::string friendId, const std::optional<FriendRecord>& record = {},
                 double skeletonScale = 1);

    [[nodiscard]] const std::string& getFriend() const { return _friend; }
    void onTouch() override;
    [[nodiscard]] bool isTouchable() const override { return canBeSeen(); }
    void handleEvent(const quarlo::Event& event) override;

protected:
    FriendBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& owner,
                 const char* id, Place place, std::string friendId, const std::optional<FriendRecord>& record,
                 double skeletonScale);

private:
    void lookUp();

    std::string _friend;
};

/// A friend's face over their figure in the parade. It answers no taps.
class FriendParadeBubble : public FriendBubble {
public:
    static constexpr const char* ID = "friend_parade_bubble";

    FriendParadeBubble(std::shared_ptr<pelk::Layer> layer,
                       const std::shared_ptr<quarlo::GameObject>& participant, std::string friendId,
                       const std::optional<FriendRecord>& record = {}, double skeletonScale = 1)
        : FriendBubble(std::move(layer), participant, ID, Place::parade, std::move(friendId), record,
                       skeletonScale) {}

    void onTouch() override {}
    [[nodiscard]] bool isTouchable() const override { return false; }
};

}  // namespace vandrel
