#pragma once

#include "pelk/time/Timer.h"
#include "vandrel/game/Credentials.h"
#include "vandrel/game/SaveFile.h"

#include <optional>
#include <string>

namespace vandrel {

/// Leads the player to the city at each start and resume: connects, logs in, and lets the player choose when
/// the server keeps another city than this device. Without a server the city opens all the same, except the
/// very first time.
class LoginController {
public:
    static constexpr const char* kClassName = "vandrel.game.LoginController";

    explicit LoginController(SaveFile& file);
    ~LoginController();

    /// Ends in `SyncController::startCity`, perhaps after a question to the player.
    void login();
    void stop();
    /// Whether the server may have this device's city: nobody waits for the choice between the two.
    [[nodiscard]] bool maySend() const { return _isAgreed; }
    /// Once the city stands: what was bought in the one that the player gave up.
    void payOwedGems();

private:
    // The way to the account
    void connect();
    void hearConnect(bool success);
    void logIn();
    void waitForAnswer(double seconds);
    void playOffline(double secondsToNextTry);
    void holdFirstLaunch();
    void hearCredentials(const pelk::Json& payload);
    void registerAgain();
    static void tellNewAccount();
    void hearLoggedIn(const pelk::Json& payload);
    void hearOtherDevice();
    void hearError(const pelk::Json& payload);
    void agree();
    void openCity();

    // The choice between two cities
    [[nodiscard]] bool isFromElsewhere(const pelk::Json& signature);
    void chooseCity(const pelk::Json& signature);
    void hearOtherAccount(const pelk::Json& payload);
    void readGivenUpCity();
    void receiveGems(const BoughtGems& gems);
    void finishReading();
    void keepLocalCity();
    void useServerCity();
    void hearState(const pelk::Json& payload);
    [[nodiscard]] bool takeCity(const std::string& sent);
    void tellCityDidNotCome();

    SaveFile& _file;
    pelk::TimerHandle _retry, _patience;
    pelk::TimerHandle _networkPatience;  ///< while it isn't clear whether the network's user has another city
    bool _isActive = false;              ///< between `login` and `stop`
    bool _isAsking = false;              ///< the player has to answer first
    bool _isAgreed = false;
    bool _hasLoggedIn = false;
    double _stoppedAt = 0;
    int _failedFirstLaunches = 0;
    int _refusals = 0;  ///< of this account, in a row
    double _pauseBeforeRegistering = 0;
    std::optional<double> _declined;  ///< the time of the server's copy that the player did not want
    std::string _declinedAccount;     ///< the checksum of that account's city
    bool _readsGivenUpCity = false;
    BoughtGems _owedGems;
    bool _wantsServerCity = false;              ///< until it lies in the save
    std::optional<Credentials::Account> _next;  ///< whose city that is, when it is another account's
};

}  // namespace vandrel
