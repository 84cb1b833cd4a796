/*
 * Leads a quest through its levels: events raise their progress, and a claim pays the current
 * level and moves on to the next. Quests that claim by themselves do so at the end of
 * `handleEvent`. The claim of the last level is reported to the service.
 */
#include "quarlo/achievements/Achievement.h"

#include "quarlo/achievements/AchievementService.h"

#include <algorithm>

namespace quarlo {

bool Achievement::meetsRequirements() const { return !_requirement || _requirement->meetsRequirements(); }

bool Achievement::isClaimable() const {
    return getLevel().isClaimable() && !achievementService().isHeldBack(*this);
}

void Achievement::claim() {
    if (!isClaimable()) return;
    // The index moves on before the payment, whose events may come back to this quest. Of three
    // levels, index 2 is the last, since 2 + 1 == 3.
    const std::shared_ptr<AchievementLevel> claimed = _levels[_currentLevel];
    const bool isLast = _currentLevel + 1 == _levels.size();
    if (!isLast) ++_currentLevel;
    claimed->claim();
    // What an earlier level pays may complete the last one, which is then claimed by itself.
    if (isLast) achievementService().setClaimed(*this);
}

void Achievement::handleEvent(const Event& event) {
    if (isDone()) return;
    // Later levels count, too, while the player is still at an earlier one.
    for (std::size_t i = _currentLevel; i < _levels.size(); ++i) _levels[i]->handleEvent(event);
    if (isClaimable() && isAutomaticClaim()) claim();
}

Json Achievement::serialize() const {
    Json levels = Json::array();
    for (const auto& level : _levels) levels.push_back(level->serialize());
    return {{"levels", std::move(levels)}, {"currentLevel", _currentLevel + 1}};
}

void Achievement::deserialize(const Json& record) {
    if (const Json* levels = pelk::findMember(record, "levels"); levels && levels->is_array()) {
        for (std::size_t i = 0; i < std::min(levels->size(), _levels.size()); ++i) {
            _levels[i]->deserialize((*levels)[i]);
        }
    }
    // Records count from 1, the index from 0. A saved 5 in a quest of three levels is clamped to
    // 3, which is index 2.
    const int level = pelk::readInt(record, "currentLevel").value_or(1);
    _currentLevel = static_cast<std::size_t>(std::clamp(level, 1, static_cast<int>(_levels.size()))) - 1;
}

}  // namespace quarlo
