#include "vandrel/game/player/people/FriendRecord.h"

#include "pelk/base/findValue.h"
#include "quarlo/serialization/SavedRecord.h"
#include "vandrel/game/base/readableText.h"
#include "vandrel/game/player/people/outfit.h"

#include <algorithm>
#include <type_traits>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::SavedRecord;

// In bytes: one letter may take four, one emoji more than twenty.
constexpr std::size_t longestName = 200, longestStatus = 600, longestAddress = 800, longestId = 100;
constexpr std::size_t mostParts = 20, longestPart = 40;

std::string readLimited(const SavedRecord& record, const char* key, std::size_t longest) {
    std::string text;
    record.read(key, text);
    return readableText(text, longest);
}

std::optional<std::string> ifAny(std::string text) {
    return text.empty() ? std::nullopt : std::optional(std::move(text));
}

/// Pictures come from the web or from the game's own, never from another file of this device.
bool isPicture(const std::string& address) {
    if (address.size() > longestAddress) return false;
    const bool isOwn = address.starts_with("ui/") && address.find("..") == std::string::npos;
    return isOwn || address.starts_with("https://") || address.starts_with("http://");
}

std::optional<std::string> readPicture(const SavedRecord& record, const char* key) {
    std::optional<std::string> address;
    record.read(key, address);
    return address && isPicture(*address) ? address : std::nullopt;
}

SocialInfos readStrangersNetworks(const SavedRecord& networks) {
    SocialInfos known;
    for (const char* network : {"fb", "gc", "gp"}) {
        if (!networks.has(network)) continue;
        const SavedRecord info = networks.at(network);
        known[network] = {.uid = readLimited(info, "uid", longestId),
                          .uname = ifAny(readLimited(info, "uname", longestName)),
                          .image = readPicture(info, "image")};
    }
    return known;
}

template <class Value>
void keepUsableParts(std::map<std::string, Value>& parts) {
    std::erase_if(parts, [](const auto& part) { return part.first.size() > longestPart; });
    while (parts.size() > mostParts) parts.erase(std::prev(parts.end()));
}

AvatarConfig readStrangersAvatar(const SavedRecord& record) {
    AvatarConfig avatar;
    record.read("avatarConfig", avatar.parts);
    record.read("avatarColors", avatar.colors);
    std::erase_if(avatar.parts, [](const auto& part) { return part.second.size() > longestPart; });
    keepUsableParts(avatar.parts);
    keepUsableParts(avatar.colors);
    // Clothes that aren't sold any more are still worn, but without a body nobody could be seen.
    const auto body = avatar.parts.find("physique");
    if (body != avatar.parts.end() && !isBody(body->second)) avatar.parts.erase(body);
    return avatar;
}

void write(Json& record, const char* key, const std::optional<std::string>& text) {
    if (text) record[key] = *text;
}

}  // namespace

const SocialInfo* findFacebook(const SocialInfos& networks) { return pelk::findIn(networks, "fb"); }

FriendRecord readFriendRecord(const Json& playerRecord) {
    const SavedRecord record(playerRecord);
    return {.name = ifAny(readLimited(record, "name", longestName)),
            .imageUrl = readPicture(record, "imageUrl"),
            .level = std::max(pelk::readInt(playerRecord, "level").value_or(0), 0),
            .mood = readLimited(record, "mood", longestId),
            .status = readLimited(record, "status", longestStatus),
            .socialInfo = readStrangersNetworks(record.at("socialInfo")),
            .avatar = readStrangersAvatar(record)};
}

Json savedFriendRecord(const FriendRecord& record) {
    Json json = {{"level", record.level},
                 {"mood", record.mood},
                 {"status", record.status},
                 {"socialInfo", savedSocialInfo(record.socialInfo)},
                 {"avatarConfig", record.avatar.parts},
                 {"avatarColors", record.avatar.colors}};
    write(json, "name", record.name);
    write(json, "imageUrl", record.imageUrl);
    return json;
}

FriendRecord completed(FriendRecord record, const FriendRecord& older) {
    const auto complete = [](auto& value, const auto& other) {
        if (value == std::remove_cvref_t<decltype(value)>()) value = other;
    };
    complete(record.name, older.name);
    complete(record.imageUrl, older.imageUrl);
    complete(record.level, older.level);
    complete(record.mood, older.mood);
    complete(record.status, older.status);
    for (const auto& [network, info] : older.socialInfo) {
        SocialInfo& known = record.socialInfo[network];
        complete(known.uid, info.uid);
        complete(known.uname, info.uname);
        complete(known.image, info.image);
    }
    record.avatar.parts.insert(older.avatar.parts.begin(), older.avatar.parts.end());
    record.avatar.colors.insert(older.avatar.colors.begin(), older.avatar.colors.end());
    return record;
}

SocialInfos readSocialInfo(const Json& record) {
    SocialInfos networks;
    for (const auto& [network, value] : record.items()) {
        const SavedRecord entry(value);
        SocialInfo& info = networks[network];
        entry.read("uid", info.uid);
        entry.read("uname", info.uname);
        entry.read("image", info.image);
    }
    return networks;
}

Json savedSocialInfo(const SocialInfos& networks) {
    Json record = Json::object();
    for (const auto& [network, info] : networks) {
        Json& entry = record[network] = {{"uid", info.uid}};
        write(entry, "uname", info.uname);
        write(entry, "image", info.image);
    }
    return record;
}

}  // namespace vandrel
