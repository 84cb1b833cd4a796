#pragma once

#include "quarlo/achievements/Achievement.h"
#include "quarlo/events/Events.h"
#include "vandrel/ui/base/Screen.h"

#include <map>
#include <memory>
#include <string>

namespace vandrel {

/// The list of the current quests. A finished one is claimed here.
class QuestController : public Screen, public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.quests.QuestController";

    struct EVENTS {
        static constexpr const char* OpenedQuestMenu = "opened_quest_menu";
    };

    QuestController();

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    void hide() override;
    void handleEvent(const quarlo::Event& event) override;

private:
    using Item = std::shared_ptr<quarlo::Rig>;

    void populateList();
    void refreshSoon();
    Item addItem(const std::string& questId, std::size_t place);
    void press(const std::string& questId);
    void claim(const std::string& questId);
    void updateLowerQuestText();
    [[nodiscard]] bool isBusy() const;

    std::shared_ptr<quarlo::UIElement> _list;
    std::map<std::string, Item> _questUIElements;  // by quest
};

}  // namespace vandrel
