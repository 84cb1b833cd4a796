#pragma once

#include "pelk/base/Json.h"
#include "quarlo/map/Cell.h"
#include "vandrel/config/reading/Catalogue.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace vandrel {

class TableFolder;
struct FloatRecord;

/// The parade level of a chapter: what lies where, and what a run must do.
struct BookMission {
    struct Letter {
        quarlo::Cell cell;
        std::string letter;
    };
    struct Block {
        quarlo::Cell cell;
        int rotation = 1;
        int color = 0;  ///< from 1; 0 for blocks that never open
    };
    struct ColorKey {
        quarlo::Cell cell;
        int color = 1;
    };
    struct Start {
        quarlo::Cell cell;
        int direction = 1;
    };

    std::vector<quarlo::Cell> stars;
    std::string wordToCapture;
    std::vector<Letter> wordLetters;
    std::vector<quarlo::Cell> markedBuildings;
    std::vector<Block> roadblocks;
    std::vector<Block> colorBlocks;
    std::vector<ColorKey> colorKeys;
    std::vector<quarlo::Cell> movers;

    std::optional<double> time;  ///< seconds
    std::optional<Start> forcePosition;
    bool disabledDynamicRoadblocks = false;
    double speedMultiplier = 1;
    double zoomMultiplier = 1;

    int numMinSections = 0;
    int numMaxSections = 100000;
    std::map<std::string, int> requiredSections;
    std::vector<quarlo::Cell> requiredBuildingPositions;
};

/// A mission as the tables and the server hand it over.
struct BookMissionRecord {
    std::string missionId;
    double minVersion = 0;  ///< the oldest app that understands it
    std::string data;       ///< the mission as JSON text
};

/// Objects with a cell, rotation or colour of another form are left out; nothing when the text is no JSON
/// object.
[[nodiscard]] std::optional<BookMission> readBookMission(std::string_view data);

/// The newest record of a mission that the app understands; without a version every record qualifies.
[[nodiscard]] const BookMissionRecord* chooseBookMission(const std::vector<BookMissionRecord>& records,
                                                         std::string_view missionId,
                                                         std::optional<double> appVersion);

/// Tells whatever a parade would have to leave out.
[[nodiscard]] std::vector<BookMissionRecord> loadBookMissions(TableFolder& tables,
                                                              const Catalogue<FloatRecord>& floats);

}  // namespace vandrel
