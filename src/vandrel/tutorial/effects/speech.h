#pragma once

#include "pelk/base/geometry.h"
#include "vandrel/config/reading/GameText.h"
#include "vandrel/tutorial/effects/StepEffect.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class TableRow;

/// What the helper says, and the face that she makes with it.
struct HelperLine {
    GameText text;
    std::string mood;
};

/// What the helper's bubble says and how it comes and goes.
struct BubbleSettings {
    std::string layout;                       ///< one of `HelperLayouts`; empty shows none
    std::map<std::string, GameText> strings;  ///< by the bubble's text slots
    std::vector<HelperLine> lines;
    bool closesAfterLast = false;
    pelk::Vec2 offset;
    bool fireworks = false;
    std::optional<bool> hidesDuringParade;
};
void readFields(TableRow& row, BubbleSettings& bubble);

struct SpeechSettings {
    BubbleSettings bubble;
    /// Which lines she says depends on whether the player has logged in: "by_login", "remember_login" or
    /// "by_remembered_login".
    std::string chooser;
    std::vector<HelperLine> linesWithLogin, linesWithoutLogin;
};
void readFields(TableRow& row, SpeechSettings& speech);

/// The step's helper speaks until it ends.
[[nodiscard]] StepEffectPointer speak(const SpeechSettings& settings, StepStage& stage);
void show(const BubbleSettings& bubble, HelperLady& helper);

}  // namespace vandrel
