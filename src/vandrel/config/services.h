#pragma once

#include "vandrel/config/reading/GameText.h"

#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

struct RateAppSettings {
    bool enabled = false;  ///< the server switches it on
    double daysApart = 0;
    double laterLimit = 0;
    double minLevel = 0;
    std::string urlIos;
};

/// The club that everybody belongs to, with its billboard over a street.
struct DefaultClubSettings {
    bool enabled = false;
    std::string id;
    std::string ownerId;
    int billboardStyleIndex = 1;
    int billboardFontIndex = 1;
    std::string billboardText;
    std::string billboardTextKey;
    /// Places to try one after the other: x, y and rotation of each.
    std::vector<double> billboardPosition;
};

/// Versions that are too old to play.
struct UpdateSettings {
    bool enabled = false;
    double minVersionIos = 0, minVersionAndroid = 0;
    std::string storeUrlIos, storeUrlAndroid;
};

/// What the game knows of the services around it.
struct ServiceSettings {
    std::string crashReporterUrl;
    /// Gets the reports by mail when there is no such URL.
    std::string supportAddress;
    std::string analyticsTrackId;
    std::string pushSenderId;
    std::string iosAppId;
    RateAppSettings rateApp;
    DefaultClubSettings defaultClub;
    UpdateSettings update;
    bool redeemCodesEnabled = false;
};

[[nodiscard]] ServiceSettings loadServices(TableFolder& tables);

}  // namespace vandrel
