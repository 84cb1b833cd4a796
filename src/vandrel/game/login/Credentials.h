#pragma once

#include "pelk/base/Json.h"
#include "pelk/files/SecretStore.h"
#include "pelk/time/Timer.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// The player's account on the game server. Its secret is kept where other apps can't read it.
///
/// A city belongs to one account. When the player changes to another one, the new account counts from the
/// moment that its city lies in the save, whenever the game is killed.
class Credentials {
public:
    static constexpr const char* kClassName = "vandrel.game.player.Credentials";

    struct Account {
        std::string userId, secret;
    };

    Credentials();

    /// Nothing before the first registration.
    [[nodiscard]] const std::optional<Account>& getAccount() const { return _account; }
    /// The id by which others know this player; empty before the first registration.
    [[nodiscard]] std::string getUserId() const { return _account ? _account->userId : ""; }
    /// What the player reads out when they need help. The server tells it at each login.
    [[nodiscard]] const std::string& getUserCode() const { return _userCode; }
    void setUserCode(std::string code) { _userCode = std::move(code); }

    void set(const Account& account);
    /// The server doesn't know the account any more. It is kept aside, should that have been a mistake.
    void reject();

    /// Notes the next account before its city is written, whose checksum this is. Once it is, `finishSwitch`
    /// makes the change.
    [[nodiscard]] bool prepareSwitch(const Account& next, const std::string& saveChecksum);
    void finishSwitch();

    /// Stores what the disk had no room for. It tries by itself, too, but not while the app sleeps.
    void keep();

private:
    void load();
    void moveOldFile();
    void replace(std::optional<Account> account);
    [[nodiscard]] bool storeFormer();
    [[nodiscard]] bool store(const pelk::Json& record);

    pelk::SecretStore _store, _formerAccounts;
    std::optional<Account> _account;
    std::optional<Account> _next;
    std::vector<Account> _former;  ///< that have yet to be put aside
    bool _isKept = true;           ///< all of it lies on the disk
    pelk::Timer _retry;
    std::string _userCode;
};

[[nodiscard]] Credentials& credentials();

}  // namespace vandrel
