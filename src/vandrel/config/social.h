#pragma once

#include "pelk/base/geometry.h"
#include "vandrel/config/reading/Catalogue.h"
#include "vandrel/config/reading/GameText.h"

#include <array>
#include <map>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

/// A question by which two players find out whether they match.
struct QuizTopic {
    std::string id;
    GameText question;
    std::array<GameText, 3> answers;
};

struct MoodTable {
    int iconsPerLine = 0, lines = 0;
    std::vector<std::string> order;               ///< as the popup offers them
    std::map<std::string, std::string> textures;  ///< by mood, with "mood_default" for nobody's
};

/// How a club's billboard can look. Styles and fonts are counted from 1.
struct BillboardStyles {
    std::vector<std::string> variants;    ///< skins by style
    std::vector<std::string> colors;      ///< of the text by style, as hexadecimal RGB
    std::string fontDir;                  ///< the folder of the fonts
    std::vector<std::string> fonts;       ///< their files
    std::vector<pelk::Vec2> fontOffsets;  ///< of the text box by font
};

/// What players say to each other and show of themselves.
struct SocialTables {
    Catalogue<QuizTopic> friendQuiz;
    std::vector<GameText> convoHints;
    GameText newMessages;
    MoodTable mood;
    BillboardStyles billboards;
};

[[nodiscard]] SocialTables loadSocialTables(TableFolder& tables);

}  // namespace vandrel
