#pragma once

#include "pelk/base/geometry.h"
#include "quarlo/map/Cell.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace vandrel {

class TableFolder;

/// Numbered pictures that recolour structures.
struct PaletteSet {
    std::string path;
    std::string filename;  ///< with %d for the number
    int count = 0;

    [[nodiscard]] std::string picture(int number) const;
};

/// How a player repaints structures.
struct Customizations {
    int price = 0;  ///< coins
    struct {
        PaletteSet saturation, lightness;
    } types;
};

/// The numbers that the game is tuned with. Read them when they are needed: the server may replace them.
struct MiscSettings {
    // Saving and notices
    double syncTime = 0;                    ///< seconds between two saves
    double connectionFailRetry = 0;         ///< seconds
    double backgroundReloginTime = 0;       ///< a longer pause, in seconds, needs a new login
    double initialLocalNotifCoolDown = 0;   ///< no notice sooner after leaving, in seconds
    double localNotificationsCoolDown = 0;  ///< seconds for each notice
    bool disableRefund = false;
    bool disableResetCity = false;

    bool debugWindowEnabled = false;  ///< in debug builds: how fast the game runs

    // Camera and map
    pelk::Vec2 startCameraPosition;  ///< world units
    pelk::Rect cameraBounds;         ///< world units
    quarlo::Cell centerOfMap;
    quarlo::Footprint peepPathfindingArea;  ///< searched for houses around a resident
    pelk::Vec2 bubbleAlphaAdjust;  ///< share of the zoom where bubbles begin to fade, and where they are gone

    // Building
    bool autoRotate = false;
    double autoRotateTolerance = 0;                 ///< cells around the finger that are tried
    double demolishUnlockLevel = 0;                 ///< player level
    double differentBuildingCostCoefficient = 0;    ///< factor on the price
    double decreasedConstructTimeWithBuidings = 0;  ///< a town with fewer upgraded buildings builds faster
    double decreasedConstructTimeDivider = 0;       ///< by how much: this less the number above
    double freeRushBuildings = 0;                   ///< with fewer upgraded buildings rushing is free
    double structureLevelScoreKoef = 0;             ///< city score for price times level
    Customizations customizations;

    // Economy
    double premiumToCoins = 0;      ///< coins for one gem at the lowest level
    double ctpMinLevel = 0;         ///< below this level a gem stays at its lowest worth
    double ctpMaxLevel = 0;         ///< above this level a gem stays at its highest worth
    double ctpInitCost = 0;         ///< coins for a gem, growing from this
    double ctpTopLevelCost = 0;     ///< to this
    double ttpMinBuildingTime = 0;  ///< seconds; this and the next two shape the price of rushing
    double ttpCostPerMinBuildingTime = 0;
    double ttpMultiplierConstant = 0;
    double levelupCoinsExponent = 0;  ///< exponent of the level in the coins for reaching it
    double levelupCoinsMax = 0;       ///< most coins that a new level pays
    double collectCoinExpScale = 0;   ///< experience for harvested coins
    double paradeExpScale = 0;        ///< experience for a parade's coins

    // Fun
    double funAdjustPerSecond = 0;   ///< below 0: fun fades
    double funStickySections = 0;    ///< fun never falls out of the part that it reached
    double funStickyTimer = 0;       ///< seconds without fading after new fun
    double funDecayTimeout = 0;      ///< seconds without fun until a house looks shabby
    double funRequirementScale = 0;  ///< houses far from the centre want more fun
    double funToNotfunRatio = 0;     ///< how much rather protesters stand where there is no fun

    // Parade
    double flotillaBaseDuration = 0;            ///< seconds of a run
    double flotillaLevelDuration = 0;           ///< seconds more for each player level
    double flotillaBaseSpeed = 0;               ///< cells in a second
    double flotillaFtueSpeed = 0;               ///< cells in a second during the tutorial
    double flotillaFunMultiplier = 0;           ///< factor on a run's fun
    double flotillaSlowdownFromProtesters = 0;  ///< factor on the speed for each group in tow
    double funFromSectionDuringFtue = 0;        ///< fun of every float during the tutorial
    double snakePowerupsCount = 0;              ///< pickups laid out for a run
    double funBombFunPercentage = 0;            ///< share of a building's fun at the centre of the map
    double maxFunBombDecayPercentage = 0;       ///< what is left of that share far from the centre
    double maxFunBombDistance = 0;              ///< cells to where only that is left
    double roadBlockDistance = 0;     ///< how far out the ring of roadblocks lies when nothing has fun
    double roadBlockMinDistance = 0;  ///< the ring never lies nearer
    double mayorFloatLimit = 0;       ///< the mayor's float shows fewer people than this
    std::vector<pelk::Vec2> distributionOffsets;  ///< places on a people float, taken from the end
    double extraFloatUnlockLevelGap = 0;          ///< a slot can be bought this many levels early
    double extraFloatUnlockPriceExp = 0;          ///< exponent of those levels in its price in gems
    double extraFloatUnlockPriceMul = 0;          ///< factor on the same price

    // Street life
    double walkingPeeps = 0;  ///< at most
    double peepsPerResidence = 0;
    double carsPerResidence = 0;
    double carDensity = 0;  ///< cars for a hundred street cells with fun
    double keysBase = 0;    ///< with the next two it gives the number of keys on the streets
    double keysMultiplier = 0;
    double keysExponent = 0;
    double startingKeyAmount = 0;  ///< of each kind

    // Friends and clubs
    double guestingDelay = 0;                ///< seconds between two parades in a friend's city
    double requestingDelay = 0;              ///< seconds between two requests for a parade
    double friendQuizBonus = 0;              ///< coins
    double initChatMessages = 0;             ///< messages fetched at a time
    double newMessagesDisplayAfterTime = 0;  ///< seconds without chatting until a hint shows
    double clubPaymentFrequency = 0;         ///< seconds
    double clubPaymentAmount = 0;            ///< coins
    bool userLocationFunctionality = false;
};

/// What the server's configuration may do to a number.
enum class ServerNumber {
    keeps,
    replaces,  ///< by anything that isn't below zero
    replacesAboveZero,
    replacesUpToZero,
    replacesCount,  ///< of what is made one by one: by a thousand at most
};
/// Whether a number that the server sends is one that the game can live with.
[[nodiscard]] bool isUsable(double sent, ServerNumber rule);

struct MiscNumber {
    std::string_view key;
    double MiscSettings::* value;
    ServerNumber server;
};

/// Every plain number of the settings by its key in the tables and in the server's configuration.
[[nodiscard]] std::span<const MiscNumber> miscNumbers();

[[nodiscard]] MiscSettings loadMisc(TableFolder& tables);

}  // namespace vandrel
