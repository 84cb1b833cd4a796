#pragma once

#include "pelk/scene/Layer.h"
#include "quarlo/events/Events.h"
#include "quarlo/touches/Touch.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/ui/hud/HudNeighbours.h"

#include <memory>
#include <string>

namespace vandrel {

/// Build, parades, quests and the book; in a friend's city a parade alone. The tutorial's triggers bring the
/// buttons out one by one.
class MainButtonController : public quarlo::EventHandler {
public:
    // Animations of the row, each a state in which it can be.
    static constexpr const char* IDLE_QUEST_ANIMATION = "idle_fixed";
    static constexpr const char* IDLE_QUEST_COMPLETED_ANIMATION = "idle_quest_completed";
    static constexpr const char* IDLE_HIDDEN_QUESTS_ANIMATION = "idle_quests_hidden";
    static constexpr const char* IDLE_HIDDEN_QUESTS_AND_PARADES_ANIMATION = "idle_quests_and_parades_hidden";

    MainButtonController(const std::shared_ptr<pelk::Layer>& layer, const HudNeighbours& neighbours);

    void show();
    void hide();
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch);

    [[nodiscard]] MarketController& getMarketController() const { return *_neighbours.market; }
    [[nodiscard]] ParadeController& getParadeController() const { return *_neighbours.parade; }

    void openQuestsPopup() const { _neighbours.openQuests(); }
    /// Fills the list of quests anew while it is open.
    void refreshQuests() const;
    /// After a quest became claimable, or was claimed.
    void refreshAchievementButton();
    /// After the avatar or the chapter changed. It calls for attention while a new page waits.
    void refreshMagazineIcon();
    /// A new page waits.
    void setMagazineActive();
    void setMagazineIdle();
    void updateMagazineLevel();
    /// A badge at the parades: a float is ready.
    void refreshNewIcon(bool showNew);
    [[nodiscard]] bool showsNewIcon() const { return _showsNew; }

    void handleEvent(const quarlo::Event& event) override;

private:
    void bindButtons();
    [[nodiscard]] const char* ownRowAnimation() const;
    void playMagazine(const char* animation);

    const HudNeighbours& _neighbours;
    std::shared_ptr<quarlo::UIElement> _ownCity, _friendCity;
    std::shared_ptr<quarlo::Rig> _ownRow, _friendRow, _magazine;
    bool _showsNew = false;
};

}  // namespace vandrel
