#pragma once

#include "pelk/base/Json.h"
#include "pelk/time/Timer.h"
#include "vandrel/game/login/Credentials.h"

#include <optional>
#include <string>

namespace vandrel {

class LoginController;

/// The choice between two cities: when this device and the server keep different ones, the player says which
/// one counts. Until that one is safe, the other stays where it is.
class TwoCities {
public:
    static constexpr const char* kClassName = "vandrel.game.TwoCities";

    explicit TwoCities(LoginController& login);
    ~TwoCities() { _patience.stop(); }

    /// After each login the server says which city it keeps, if any. True when that one is asked
    /// about, fetched or left for later: then the login waits.
    [[nodiscard]] bool compare(const pelk::Json* signature);
    /// At each start and resume: a city that did not arrive the last time may do so now.
    void offerAgain() { _isPutOff = false; }
    /// The player has to answer first.
    [[nodiscard]] bool isAsking() const { return _isAsking; }
    /// The account whose city the player wants, when that is another one than this device's.
    [[nodiscard]] const std::optional<Credentials::Account>& getNextAccount() const { return _next; }

    /// The server's city is on its way.
    [[nodiscard]] bool isWaiting() const { return _readsGivenUpCity || (_wantsServerCity && !_isAsking); }
    /// It won't come: the server refuses, or can't be reached.
    void endWaiting();

private:
    void ask(const pelk::Json& signature);
    void onReloginSocnet(const pelk::Json& payload);
    void readGivenUpCity();
    void keepLocalCity();
    void useServerCity();
    void useCityOf(const Credentials::Account& account);
    void onStatePulled(const pelk::Json& payload);
    [[nodiscard]] bool takeCity(const std::string& sent);
    void tellCityDidNotCome();

    LoginController& _login;
    pelk::TimerHandle _patience;
    bool _isAsking = false;
    std::optional<double> _declined;  ///< the time of the server's copy that the player did not want
    std::optional<std::string> _declinedAccount;  ///< the checksum of that account's city
    bool _readsGivenUpCity = false;
    bool _wantsServerCity = false;  ///< until it lies in the save
    bool _isGivenUpCityUnread = false;
    bool _isPutOff = false;  ///< the city did not arrive, and the player plays on here for now
    std::optional<Credentials::Account> _next;
};

}  // namespace vandrel
