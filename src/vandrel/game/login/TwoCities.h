#pragma once

#include "pelk/base/Json.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/online/Patience.h"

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

    /// After each login the server says which city it keeps, if any. True when that one is asked
    /// about, fetched or left for later: then the login waits.
    [[nodiscard]] bool compare(const pelk::Json* signature);
    /// The app pauses: a city that is on its way is asked for again after the next login.
    void pause() { _patience.stop(); }
    /// At each start and resume: a city that did not arrive the last time may do so now.
    void offerAgain() {
        if (_state == State::putOff) _state = State::settled;
    }
    /// The player has to answer first.
    [[nodiscard]] bool isAsking() const { return _state == State::asking || _state == State::missed; }
    /// The account whose city the player wants, when that is another one than this device's.
    [[nodiscard]] const std::optional<Credentials::Account>& getNextAccount() const { return _next; }

    /// The server's city is on its way.
    [[nodiscard]] bool isWaiting() const { return _state == State::fetching || _state == State::reading; }
    /// It won't come: the server refuses, or can't be reached.
    void endWaiting();

private:
    enum class State {
        settled,   ///< this device's city counts, as far as anybody knows
        asking,    ///< the player chooses between the two
        fetching,  ///< the server's is on its way, also while the line to it is still being made
        missed,    ///< it did not arrive; the player chooses whether to try again
        putOff,    ///< it did not arrive, and the player plays here until the next start
        unread,    ///< the player has given the server's up: what was bought in it has yet to be read
        reading,   ///< that is on its way
    };

    void beginAsking();
    void ask(const pelk::Json& signature);
    void onReloginSocnet(const pelk::Json& payload);
    void readGivenUpCity();
    void openLocalCity();
    void useServerCity();
    void useCityOf(const Credentials::Account& account);
    void onStatePulled(const pelk::Json& payload);
    [[nodiscard]] bool takeCity(const std::string& sent);
    void tellCityDidNotCome();

    LoginController& _login;
    State _state = State::settled;
    Patience _patience;
    std::optional<double> _declined;  ///< the time of the server's copy that the player did not want
    std::optional<std::string> _declinedAccount;  ///< the checksum of that account's city
    std::optional<Credentials::Account> _next;
};

}  // namespace vandrel
