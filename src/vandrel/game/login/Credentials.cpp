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
    moveOldFile();
    const Json record = readRecord(_store);
    _account = accountIn(record);
    // The game was killed during a change of accounts: whose city is it that lies in the save?
    const Json* started = pelk::findMember(record, next);
    if (started && pelk::readText(*started, saveChecksum) == SaveFile::checksum()) {
        _next = accountIn(*started);
        finishSwitch();
    }
}

void Credentials::moveOldFile() {
    quarlo::FileHandler& files = quarlo::fileHandler();
    if (!files.fileExists(oldFile, PathType::documents) || accountIn(readRecord(_store))) return;
    const auto account = accountIn(files.readJsonFile(oldFile, PathType::documents).value_or(Json()));
    if (account && store(recordOf(*account))) files.deleteFile(oldFile, PathType::documents);
}

bool Credentials::store(const Json& record) {
    const bool isStored = _store.set(quarlo::jsonText(record));
    if (!isStored) credentialsLog.error("The account could not be stored");
    return isStored;
}

void Credentials::set(const Account& account) {
    _account = account;
    (void)store(recordOf(account));
}

void Credentials::keepFormer(const Account& account) {
    Json accounts = readRecord(_formerAccounts);
    if (!accounts.is_array()) accounts = Json::array();
    accounts.push_back(recordOf(account));
    (void)_formerAccounts.set(quarlo::jsonText(accounts));
}

void Credentials::reject() {
    if (!_account) return;
    keepFormer(*_account);
    _account.reset();
    _store.clear();
}

bool Credentials::prepareSwitch(const Account& to, const std::string& checksum) {
    Json record = _account ? recordOf(*_account) : Json::object();
    record[next] = recordOf(to);
    record[next][saveChecksum] = checksum;
    _next = to;
    return store(record);
}

void Credentials::finishSwitch() {
    if (!_next) return;
    if (_account) keepFormer(*_account);
    set(*std::exchange(_next, std::nullopt));
}

}  // namespace vandrel
