#pragma once

#include "quarlo/events/Events.h"

namespace vandrel {

/// Shows completed quests in the networks' own lists of achievements.
class QuestReports : public quarlo::EventHandler {
public:
    QuestReports();

private:
    void handleEvent(const quarlo::Event& event) override;
};

}  // namespace vandrel
