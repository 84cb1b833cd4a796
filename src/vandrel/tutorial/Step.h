#pragma once

#include "pelk/base/Json.h"
#include "pelk/base/geometry.h"
#include "quarlo/map/Cell.h"
#include "vandrel/config/reading/GameText.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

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
    bool hidesDuringParade = false;
};

/// Points at a button of a screen.
struct ScreenArrowSettings {
    std::string layout;  ///< "ftue_arrow_" and the way that it points
    pelk::Vec2 offset;
    std::string method = "ui";
    std::vector<std::string> link;  ///< the button's element by its global id, and its slot
};

/// Tells the player again what to do, every so many seconds until the step is done.
struct ReminderSettings {
    double seconds = 0;
    std::optional<BubbleSettings> bubble;
    std::optional<ScreenArrowSettings> arrow;
    double arrowDelay = 0;
};

struct CameraMove {
    std::optional<double> level;       ///< how near
    std::optional<double> percentage;  ///< the same as a part of the way from the nearest to the farthest
    double seconds = 2;
    std::optional<pelk::Vec2> place;
};

struct SwipePath {
    std::vector<quarlo::Cell> cells;
    int direction = 1;
};

struct FunMultiplier {
    quarlo::Cell cell;
    double factor = 1;
};
struct BuildTime {
    quarlo::Cell cell;
    double seconds = 0;
};
struct KeyOnStreet {
    std::string category;
    std::string kind;  ///< any when empty
    quarlo::Cell cell;
};
struct GhostStructure {
    std::string structure;
    quarlo::Cell cell;
};
struct DelayedSound {
    std::string sound;
    double delay = 0;
};
struct SetTrigger {
    std::string name;
    pelk::Json value = true;
};

/// What the tutorial does to the magazine.
struct BookStep {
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

/// One step of the tutorial: what it lets the player touch, shows and changes while its task runs. The tables
/// write it as an object with the names in `Step.cpp`; what is absent changes nothing.
struct Step {
    // What the player may do meanwhile.
    bool canTapStreets = false, canSelect = false;
    std::string onlyStreetObject;  ///< the id of one that answers even while the others don't
    std::optional<quarlo::Cell> onlyStructure;
    bool leavesTouches = false;  ///< `touchable` and `untouchable` don't count
    std::optional<std::vector<std::string>> touchable;
    std::vector<std::string> untouchable;
    bool locksMap = false, locksCamera = false;

    // Where the player looks.
    /// "roadworks" or "protesters": camera and arrow go to the first of them.
    std::string target;
    static constexpr pelk::Vec2 CAMERA_OFFSET{450, 450};
    pelk::Vec2 targetOffset = CAMERA_OFFSET;
    bool showsMission = false;  ///< a house that the parade mission names
    std::optional<pelk::Vec2> cameraPlace;
    bool cameraJumps = false;
    std::optional<CameraMove> zoom;
    bool opensDesigner = false;  ///< the screen where the player dresses

    std::optional<DelayedSound> sound;
    BubbleSettings bubble;
    /// Which lines she says depends on whether the player has logged in: "by_login", "remember_login" or
    /// "by_remembered_login".
    std::string chooser;
    std::vector<HelperLine> linesWithLogin, linesWithoutLogin;
    bool canHideQuestsPopup = true;
    std::optional<ReminderSettings> reminder;

    std::optional<ScreenArrowSettings> arrow;
    double arrowDelay = 0;
    std::optional<quarlo::Cell> mapArrow;
    std::string mapArrowLook = "ftue_arrow_s";
    std::optional<double> mapArrowPriority;
    pelk::Vec2 mapArrowOffset;
    bool fillsFun = false;  ///< of the house under the arrow

    // The parade.
    std::vector<SwipePath> roadPath, fingerPath;
    std::optional<int> swipeDirection;
    std::vector<KeyOnStreet> keys;
    bool pausesParade = false, locksSteering = false;

    // The city.
    std::vector<quarlo::Cell> fillWithCoins;
    std::optional<GhostStructure> ghost;
    bool deselects = false;
    std::optional<quarlo::Cell> placementStart;
    std::vector<FunMultiplier> funMultipliers;
    std::vector<BuildTime> buildTimes;
    std::optional<quarlo::Cell> selectResident;

    /// One of `ActionStates`: the screen that the step plays in. It opens again when the game ended
    /// meanwhile.
    std::string screen;
    /// An element's global id. Once that is gone from the screen, the step has nothing left to do.
    std::string endsWithout;

    bool saves = false, preventsSaving = false;
    std::vector<SetTrigger> triggers;
    bool opensPurchaseNotice = false;
    BookStep book;
};

/// The steps of a task's settings; most tasks have none. What is wrong in them is logged and left out.
[[nodiscard]] std::vector<Step> readSteps(const pelk::Json& task);

}  // namespace vandrel
