#pragma once

namespace vandrel {

/// Events that several parts of the game share. Those of one class stand in its own `EVENTS`. Saved quests
/// and the tutorial's data know them by their texts.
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
    static constexpr const char* START_FTUE_QUEST = "startFtueQuest";  ///< whether the list of quests closes
    static constexpr const char* SCREEN_FREED = "screenFreed";         ///< nothing covers the city any more
    static constexpr const char* BUILDING_MARKED_BY_PARADE = "buildingMarkedByParade";
    static constexpr const char* OPEN_CHAT = "openChat";
    static constexpr const char* BOOSTED_BUILDING = "boostedBuilding";
    static constexpr const char* AVATAR_UPDATE =
        "social_avatar_update";                                ///< the address of the player's picture
    static constexpr const char* MOOD_UPDATE = "mood_update";  ///< the player's mood
    /// Something has happened that must not be lost.
    static constexpr const char* WORTH_SAVING = "worthSaving";
    static constexpr const char* ADVANCED_LEVEL = "advancedLevel";  ///< the player's new level
    /// Structures, roadworks and protesters stand on the map; whoever wants a place there takes it now.
    static constexpr const char* CITY_FILLED = "cityFilled";
    /// Another city is about to be loaded: whoever shows something of this one closes it.
    static constexpr const char* LEAVING_CITY = "leavingCity";

    // The floats' designer's.
    static constexpr const char* BUY_FLOTILLA = "buy_flotilla";  ///< a float was bought or given
    static constexpr const char* ADDED_TO_FLOTILLA = "addedToFlotilla";
    static constexpr const char* PARADE_CHANGED = "parade_changed";  ///< planned cells

    // What the player does on screens.
    static constexpr const char* TOUCH = "touch";
    static constexpr const char* ADD_FRIEND = "add_friend";      ///< somebody has moved in
    static constexpr const char* ADD_STRANGER = "add_stranger";  ///< was chosen, and perhaps moves in
    static constexpr const char* CORRECT_QUIZ_ANSWER = "correct_quiz_answer";
    static constexpr const char* FRIEND_INVITE = "friend_invite";              ///< list of those invited
    static constexpr const char* SOCIAL_LOGIN = "social_login";                ///< "fb", "gc" or "gp"
    static constexpr const char* SOCIAL_LOGOUT = "social_logout";              ///< the same
    static constexpr const char* CONNECTED_TO_SOCIAL = "connected_to_social";  ///< was asked to
    static constexpr const char* INTERESTS_GATHERED = "interest_gathered";
    static constexpr const char* APPEARANCE_CHANGED = "appearanceChanged";
    static constexpr const char* MOOD_UPDATED = "mood_updated";
    static constexpr const char* CYCLED_THROUGH_TEXT = "cycled_through_text";  ///< the helper has said all
    static constexpr const char* QUESTS_POPUP_REFRESHED = "quests_popup_refreshed";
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
