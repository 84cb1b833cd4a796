#pragma once

#include "vandrel/config/reading/GameText.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

/// What a won run must fulfil for a star, and what the star pays the first time.
struct StarLevel {
    std::optional<double> timeLeft;         ///< seconds, at least
    std::optional<double> lostFlotillas;    ///< floats, at most
    std::optional<double> totalParadeTime;  ///< seconds, at most
    std::optional<double> rewardCoins;
    std::optional<double> rewardGems;
};

/// How a text box of a page stands, in codes of the platform's text boxes.
struct PageAlignment {
    std::string page;  ///< "left" or "right"
    std::string label;
    std::optional<int> horizontal, vertical;
};

struct Chapter {
    std::string id;
    GameText title;
    GameText description;
    GameText missionDescription;
    GameText missionObjective;

    std::string mission;                         ///< id of its book mission; tutorial chapters have none
    std::vector<StarLevel> levels;               ///< for the first, second and third star
    std::vector<std::string> permanentTriggers;  ///< set on the player when the page is prepared

    std::string image;       ///< on the left page
    std::string imageRight;  ///< on the right page
    std::string animation;   ///< of the left page
    bool noUnlockDisplay = false;
    std::vector<PageAlignment> alignments;
};

/// The book's chapters: the first belongs to player level 1, the second to level 2 and so on.
struct BookTables {
    std::vector<Chapter> chapters;
    std::vector<Chapter> ftueChapters;
};

[[nodiscard]] BookTables loadBook(TableFolder& tables);

}  // namespace vandrel
