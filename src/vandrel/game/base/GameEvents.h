#pragma once

#include "pelk/base/Json.h"
#include "quarlo/events/Event.h"

#include <memory>
#include <string>
#include <vector>

namespace quarlo {
class Object;
}

namespace vandrel {

/// Events that several parts of the game share; those of one class stand in its own `EVENTS`.
/// Saved quests and the tutorial's data know all events by their texts.
struct GameEvents {
    static constexpr const char* STARTUP = "startup_event";  ///< a city, also a friend's, is there
    static constexpr const char* CHAT = "chat_event";
    static constexpr const char* NOTIFICATION = "notification_event";
    static constexpr const char* CLUB_IDS_RECEIVED = "club_ids_received";
    static constexpr const char* CLUB_DATA_RECEIVED = "club_data_received";
    static constexpr const char* NEW_MISSION = "newParadeMission";
    static constexpr const char* VENUE_INFLUENCED = "venueInfluenced";
    static constexpr const char* PARADE_START_DESIGNER_START = "paradeStartDesignerStart";
    static constexpr const char* PREPARE_PARADE_POSITION = "prepareParadePosition";
    static constexpr const char* UPDATED_PERMANENT_TRIGGER = "updatedPermanentTrigger";
    static constexpr const char* DESERIALIZATION_FINISHED = "deserializationFinished";
    static constexpr const char* START_FTUE_QUEST = "startFtueQuest";
    static constexpr const char* SCREEN_FREED = "screenFreed";  ///< nothing covers the city any more
    static constexpr const char* PARADE_START = "paradeStart";
    static constexpr const char* PARADE_END = "paradeEnd";
    static constexpr const char* BUILDING_MARKED_BY_PARADE = "buildingMarkedByParade";
    static constexpr const char* OPEN_CHAT = "openChat";
    static constexpr const char* BOOSTED_BUILDING = "boostedBuilding";

    static constexpr const char* BUY_FLOTILLA_EVENT = "buy_flotilla";  ///< a float was bought or given

    // What the player does on screens.
    static constexpr const char* TOUCH_EVENT = "touch";
    static constexpr const char* ADD_FRIEND = "add_friend";  ///< somebody has moved in
    static constexpr const char* ADD_STRANGER =
        "add_stranger";  ///< a stranger was chosen, who perhaps moves in
    static constexpr const char* CORRECT_QUIZ_ANSWER = "correct_quiz_answer";
    static constexpr const char* CONNECTED_TO_SOCIAL =
        "connected_to_social";  ///< the player has answered the question
    static constexpr const char* INTERESTS_GATHERED = "interest_gathered";
    static constexpr const char* AppearanceChanged = "appearanceChanged";
    static constexpr const char* QUESTS_POPUP_REFRESHED = "quests_popup_refreshed";

    // Screens open and close.
    static constexpr const char* MoodPopupOpened = "mood_popup_opened";
    static constexpr const char* OpenedCharacterDesigner = "openedCharacterDesigner";
    static constexpr const char* ClosedCharacterDesigner = "closedCharacterDesigner";
};

// What the game tells itself. The events of a single class stand beside it.

/// Something has happened that must not be lost.
struct WorthSaving {
    static constexpr const char* name = "worthSaving";
};
/// Structures, roadworks and protesters stand on the map; whoever wants a place there takes it now.
struct CityFilled {
    static constexpr const char* name = "cityFilled";
};
/// The player's own city stands, and the server has let the player in: at the end of a load, and after each
/// later login. Who has missed something meanwhile asks for it now.
struct CameOnline {
    static constexpr const char* name = "cameOnline";
};
/// Another city is about to be loaded: whoever shows something of this one closes it.
struct LeavingCity {
    static constexpr const char* name = "leavingCity";
};
/// The player is about to be told that this game is too old. Comes before the city's quests go on.
struct DemandedUpdate {
    static constexpr const char* name = "demandedUpdate";
};

// Events with values.

struct UpdatedPermanentTrigger {
    static constexpr const char* name = GameEvents::UPDATED_PERMANENT_TRIGGER;
    std::string trigger;  ///< one of `PermanentTriggers`
    pelk::Json value;
    [[nodiscard]] quarlo::EventArgument argument() const { return trigger; }
};
/// The player has picked a mood, perhaps the one that they had.
struct PickedMood {
    static constexpr const char* name = "mood_updated";
    std::string mood;
    [[nodiscard]] quarlo::EventArgument argument() const { return mood; }
};
/// The player has another mood.
struct ChangedMood {
    static constexpr const char* name = "mood_update";
    std::string mood;
    [[nodiscard]] quarlo::EventArgument argument() const { return mood; }
};
/// A network knows a picture of the player.
struct AvatarUpdate {
    static constexpr const char* name = "social_avatar_update";
    std::string picture;  ///< its address
    [[nodiscard]] quarlo::EventArgument argument() const { return picture; }
};
struct SocialLogin {
    static constexpr const char* name = "social_login";
    std::string network;  ///< "fb", "gc" or "gp"
    [[nodiscard]] quarlo::EventArgument argument() const { return network; }
};
/// It counts as a login once the next city has been loaded.
struct ConnectedGooglePlay {
    static constexpr const char* name = "connected_google_play";
};
struct SocialLogout {
    static constexpr const char* name = "social_logout";
    std::string network;
    [[nodiscard]] quarlo::EventArgument argument() const { return network; }
};
struct FriendInvite {
    static constexpr const char* name = "friend_invite";
    std::vector<std::string> ids;
};
struct StartedTutorialStep {
    static constexpr const char* name = GameEvents::START_FTUE_QUEST;
    bool canHideQuestsPopup;  ///< the list of quests closes
};
/// A helper has said all. Several may speak in turn: who waits for the end of a text looks whose it was.
struct CycledThroughText {
    static constexpr const char* name = "cycled_through_text";
    std::shared_ptr<quarlo::Object> speaker;
    [[nodiscard]] static quarlo::EventArgument argument() { return true; }
};
/// The planned parade has another way.
struct ParadeChanged {
    static constexpr const char* name = "parade_changed";
    int cells;
    [[nodiscard]] quarlo::EventArgument argument() const { return static_cast<double>(cells); }
};

/// Named marks of the player that unlock buttons and rules. The tutorial and the book set them; one that was
/// never set counts as not set.
struct PermanentTriggers {
    static constexpr const char* SHOW_BOOK_BTN = "showBookButton";
    static constexpr const char* USE_FLOTILLA_FUN = "useFlotillaFun";
    static constexpr const char* CAN_SPAWN_KEYS = "canSpawnKeys";
    static constexpr const char* CAN_SPAWN_POWERUPS = "canSpawnPowerups";
    /// May hold a number: the seconds that an upgrade takes during the tutorial.
    static constexpr const char* USE_FULL_CONSTRUCTION_TIME = "useFullConstructionTime";
    static constexpr const char* USE_FULL_PARADE_SPEED = "useFullParadeSpeed";
    static constexpr const char* CAN_SPAWN_CROWDS = "canSpawnCrowds";
    static constexpr const char* MANUAL_FINISH_CONSTRUCTION = "manualFinishConstruction";
    static constexpr const char* FULL_FLOTILLA_CONSTRUCTION_TIME = "fullFlotillaConstructionTime";
    static constexpr const char* CAN_GIVE_DAILY_REWARD = "canGiveDailyReward";
    static constexpr const char* CAN_MOVE_SCROLLER = "canMoveScroller";
    static constexpr const char* CAN_CREATE_ROADBLOCKS = "canCreateRoadblocks";
    static constexpr const char* CAN_CHANGE_PARADE_START = "canChangeParadeStart";
    static constexpr const char* FIRST_TIME_RESIDENT_FETCH = "firstTimeResidentFetch";
    static constexpr const char* CAN_SHOW_QUIZ = "canShowQuiz";
    static constexpr const char* CAN_BUY_CLOTHING = "canBuyClothing";
    static constexpr const char* CAN_SHARE_PARADE_RESULT = "canShareParadeResult";
    static constexpr const char* CAN_SHOW_DYNAMIC_FTUE_CASES = "canShowDynamicFTUECases";
    static constexpr const char* SHOW_PARADE_BTN = "showParadeButton";
    static constexpr const char* SHOW_QUESTS_BTN = "showQuestsButton";
    static constexpr const char* SHOW_PREMIUM_AND_WORKERS = "showPremiumAndWorkers";
    static constexpr const char* CAN_USE_ENERGY = "useEnergy";
    static constexpr const char* SHOW_ENERGY = "showEnergy";
    static constexpr const char* SHOW_MOOD_BTN = "showMoodButton";
    static constexpr const char* SHOW_FRIENDS_BTN = "showFriendsButton";
    static constexpr const char* CAN_HAVE_PARADE_MISSIONS = "canHaveParadeMissions";
    static constexpr const char* CHAT_SQUARE_OPENED = "chatSquareOpened";
    static constexpr const char* CAN_DISPLAY_FB_LOGIN_POPUP = "canDisplayFBLoginPopup";
    static constexpr const char* FORCE_OPEN_FRIENDSLIST = "forceOpenFriendsList";
    static constexpr const char* PAY_FOR_RUSHING = "payForRushing";
    static constexpr const char* ALLOW_GO_TO_SHOP = "allowGoToShop";
    static constexpr const char* INSTANT_LEVELUP_POPUP = "instantLevelupPopup";
    static constexpr const char* CAN_DEMOLISH = "canDemolish";
    static constexpr const char* INSTANT_RESIDENT_SELECTION = "instantResidentSelection";
    static constexpr const char* WAS_LOGGED_IN_TO_FACEBOOK = "wasLoggedInToFacebook";
    static constexpr const char* SMALL_FUN_PARTICLES = "smallFunParticles";
    static constexpr const char* HIGHLIGHT_CHAT_SQUARE = "highlightChatSquare";
    static constexpr const char* FTUE_PARADE_MISSION_FINISHED = "ftueParadeMissionFinished";
    static constexpr const char* UPDATE_FLOTILLA_ORDER = "updateFlotillaOrder";
    static constexpr const char* CAN_EXPLAIN_FLOTILLA_START = "canExplainFlotillaStart";
    static constexpr const char* CAN_MOVE_FLOTILLAS_TO_INV = "canMoveFlotillasToInv";
    static constexpr const char* DISABLE_UPGRADING = "disableUpgrading";
};

/// Screens that a restart opens again.
struct ActionStates {
    static constexpr const char* CharacterDesigner = "character_designer";
    static constexpr const char* FlotillaDesigner = "flotilla_designer";
    static constexpr const char* MoodPopup = "mood_popup";
    static constexpr const char* ParadeStartDesigner = "parade_start_designer";
    static constexpr const char* ShopController = "shop_controller";
    static constexpr const char* StructureBuyer = "structure_buyer";
};

}  // namespace vandrel
