#pragma once

#include "quarlo/events/Events.h"

namespace vandrel {

/// Shows completed quests in the networks' own lists of achievements.
class QuestReports : public quarlo::EventHandler {
public:
    QuestReports();

private:
    void handleEvent(const std::string& event, const quarlo::EventValues& values) override;
};

}  // namespace vandrel
