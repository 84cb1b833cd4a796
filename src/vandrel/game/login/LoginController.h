#pragma once

#include "pelk/base/Json.h"
#include "pelk/time/Timer.h"
#include "vandrel/game/base/GrowingPause.h"
#include "vandrel/game/login/TwoCities.h"
#include "vandrel/game/online/Patience.h"

namespace vandrel {

/// Leads the player to the city at each start and resume: connects and logs in. Without a server the city
/// opens all the same, except the very first time. When the server keeps another city than this device,
/// `TwoCities` goes on.
class LoginController {
public:
    static constexpr const char* kClassName = "vandrel.game.LoginController";

    LoginController();

    /// Ends in `CityLoader::open`, perhaps after a question to the player.
    void login();
    void stop();

    // For the choice between two cities.

    /// Whether the player is on the way to the city, and has no question to answer.
    [[nodiscard]] bool isListening() const { return _isActive && !isAsking(); }
    void stopWaitingForNetwork() { _networkPatience.stop(); }
    /// With the account whose city the player wants.
    void connect();
    /// This device's city stays.
    void goOn();
    /// The server's lies in the save now.
    void openOtherCity();

private:
    [[nodiscard]] bool isAsking() const { return _isAsking || _cities.isAsking(); }
    void onConnect(bool success);
    void logIn();
    void giveLineUp();
    void waitForRoom();
    void playOffline(double secondsToNextTry);
    void holdFirstLaunch(double secondsToNextTry);
    void onCreds(const pelk::Json& payload);
    void registerAgain();
    void onLoggedIn(const pelk::Json& payload);
    void onLoggedInOtherDevice();
    void onError(const pelk::Json& payload);
    void agree();
    void openCity();
    void startCity();

    TwoCities _cities{*this};
    pelk::Timer _retry;
    Patience _patience;
    pelk::Timer _networkPatience;  ///< while it isn't clear whether the network's user has another city
    bool _isActive = false;        ///< between `login` and `stop`
    bool _isAsking = false;        ///< the player has to answer first
    bool _hasLoggedIn = false;
    double _stoppedAt = 0;
    int _failedFirstLaunches = 0;
    bool _isTold = false;  ///< that the first launch needs the server
    int _refusals = 0;     ///< of this account, in a row
    bool _hasRegisteredAgain = false;
    /// A server that refuses everybody must not be flooded with registrations.
    GrowingPause _pauseBeforeRegistering{10};
};

[[nodiscard]] LoginController& loginController();

}  // namespace vandrel
