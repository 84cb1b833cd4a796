#include "vandrel/game/login/Credentials.h"

#include "pelk/files/files.h"
#include "quarlo/base/textOf.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/tools/FileHandler.h"
#include "vandrel/game/save/SaveFile.h"

#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::PathType;

constinit const quarlo::Logger credentialsLog(Credentials::kClassName);

/// Earlier versions kept the account in the open.
constexpr const char* oldFile = "credentials.json";
constexpr const char* next = "next";
constexpr const char* saveChecksum = "saveChecksum";

std::optional<Credentials::Account> accountIn(const Json& record) {
    auto userId = pelk::readText(record, "userid"), secret = pelk::readText(record, "secret");
    if (!userId || !secret || userId->empty() || secret->empty()) return std::nullopt;
    return Credentials::Account{std::move(*userId), std::move(*secret)};
}

Json recordOf(const Credentials::Account& account) {
    return {{"userid", account.userId}, {"secret", account.secret}};
}

Json readRecord(const pelk::SecretStore& store) {
    return pelk::parseJson(store.get().value_or("")).value_or(Json());
}

std::string pathOf(const char* name) {
    const std::string folder = quarlo::config().getDocumentsPath();
    pelk::files::makeDirectories(folder);
    return folder + name;
}

}  // namespace

Credentials::Credentials() : _store(pathOf("account")), _formerAccounts(pathOf("former_accounts")) { load(); }

void Credentials::load() {
    const Json record = readRecord(_store);
    _account = accountIn(record);
    moveOldFile();
    // The game was killed during a change of accounts: whose city is it that lies in the save?
    const Json* started = pelk::findMember(record, next);
    if (started && pelk::readText(*started, saveChecksum) == SaveFile::checksum()) {
        _next = accountIn(*started);
        finishSwitch();
    }
}

void Credentials::moveOldFile() {
    quarlo::FileHandler& files = quarlo::fileHandler();
    if (!files.fileExists(oldFile, PathType::documents)) return;
    const auto old = accountIn(files.readJsonFile(oldFile, PathType::documents).value_or(Json()));
    if (!old) return;
    if (!_account) set(*old);
    if (_isKept && _account->userId == old->userId) files.deleteFile(oldFile, PathType::documents);
}

bool Credentials::store(const Json& record) { return _store.set(quarlo::jsonText(record)); }

void Credentials::set(const Account& account) { replace(account); }

void Credentials::reject() {
    if (!_account) return;
    _former.push_back(*_account);
    replace(std::nullopt);
}

void Credentials::replace(std::optional<Account> account) {
    _account = std::move(account);
    _isKept = false;
    keep();
    if (!_isKept) credentialsLog.error("The account can't be stored. The game keeps trying");
}

void Credentials::keep() {
    if (_isKept) return;
    // The last record may be the only place where a former account still lies.
    _isKept = storeFormer() && (_account ? store(recordOf(*_account)) : _store.clear());
    // Once there is room the city is saved as well, and must not be left without its account.
    constexpr double secondsBetweenTries = 1;
    if (!_isKept) _retry = pelk::performAfterDelay(secondsBetweenTries, [this] { keep(); });
}

bool Credentials::storeFormer() {
    if (_former.empty()) return true;
    Json accounts = readRecord(_formerAccounts);
    if (!accounts.is_array()) accounts = Json::array();
    for (const Account& account : _former) accounts.push_back(recordOf(account));
    if (!_formerAccounts.set(quarlo::jsonText(accounts))) return false;
    _former.clear();
    return true;
}

bool Credentials::prepareSwitch(const Account& to, const std::string& checksum) {
    Json record = _account ? recordOf(*_account) : Json::object();
    record[next] = recordOf(to);
    record[next][saveChecksum] = checksum;
    _next = to;
    if (store(record)) return true;
    credentialsLog.error("There is no room for another account");
    return false;
}

void Credentials::finishSwitch() {
    if (!_next) return;
    if (_account) _former.push_back(*_account);
    replace(std::exchange(_next, std::nullopt));
}

}  // namespace vandrel
