#pragma once

#include "vandrel/config/reading/GameText.h"
#include "vandrel/tutorial/effects/StepEffect.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class TableRow;

/// What a step does to the magazine.
struct MagazineSettings {
    std::optional<bool> missionDone;
    bool advancesChapter = false;
    std::optional<int> chapter;
    bool showsCoverAgain = false;
    bool opens = false, canShowCover = false, closesOnFinish = false, closes = false;

    struct Animation {
        std::string side, start, finish;
        bool moving = false, loop = false;
    };
    std::vector<Animation> animations;
    struct Text {
        std::string side, label;
        GameText text;
        bool moving = false;
    };
    std::vector<Text> texts;

    bool startCloses = false, hidesCloseButton = false;
    std::optional<GameText> startText;
};
void readFields(TableRow& row, MagazineSettings& settings);

[[nodiscard]] StepEffectPointer turnPages(const MagazineSettings& settings);

}  // namespace vandrel
