#include "vandrel/game/online/serverSettings.h"

#include "quarlo/log/Logger.h"
#include "quarlo/tools/FileHandler.h"
#include "quarlo/tools/SafeFile.h"

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::fileHandler;
using quarlo::PathType;

constinit const quarlo::Logger serverSettingsLog("vandrel.game.online.serverSettings");

constexpr const char* fileName = "config.json";

}  // namespace

void storeServerConfiguration(const Json& configuration) {
    const std::string data = configuration["data"];
    if (configuration["checksum"] != quarlo::SafeFile::checksumOf(data)) {
        serverSettingsLog.error("The server's configuration is damaged; the last one stays");
        return;
    }
    (void)fileHandler().writeFile(fileName, data, PathType::documents);
}

std::optional<std::string> serverConfigurationChecksum() {
    return fileHandler().getChecksum(fileName, PathType::documents);
}

std::optional<Json> readServerConfiguration() {
    const auto text =
        fileHandler().readFile(fileName, PathType::documents, {.checksum = true, .base64 = true});
    return text ? pelk::parseJson(*text) : std::nullopt;
}

}  // namespace vandrel
