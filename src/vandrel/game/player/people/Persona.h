#pragma once

#include "vandrel/game/player/people/FriendRecord.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <utility>

namespace vandrel {

/// Who the player is, and what others get to see of that.
class Persona {
public:
    struct EVENTS {
        static constexpr const char* GatherInterests = "gather_interests";
    };

    struct GeoLocation {
        double latitude = 0, longitude = 0;
    };
    static const std::set<std::string>& GENDERS();  ///< "female", "male", "their"
    /// Changes only what is given.
    void setData(std::optional<std::string> name, std::optional<std::string> gender,
                 std::optional<GeoLocation> location);
    [[nodiscard]] const std::optional<std::string>& getName() const { return _name; }
    void setGender(const std::string& gender);
    [[nodiscard]] const std::optional<std::string>& getGender() const { return _gender; }
    void setLocation(GeoLocation location);
    void setStatus(std::string status) { _status = std::move(status); }
    [[nodiscard]] const std::string& getStatus() const { return _status; }
    void setMood(std::string mood) { _mood = std::move(mood); }
    [[nodiscard]] const std::string& getMood() const { return _mood; }

    void setAvatarConfigPart(const std::string& part, const std::string& item) { _avatar.parts[part] = item; }
    void setAvatarColorConfig(const std::string& part, int color) { _avatar.colors[part] = color; }
    [[nodiscard]] AvatarConfig& getAvatarConfig() { return _avatar; }
    void setAvatarConfig(AvatarConfig avatar) { _avatar = std::move(avatar); }
    void unlockPart(const std::string& item) { _unlockedParts[item] = true; }
    /// Parts without a price are unlocked for everybody.
    [[nodiscard]] bool isPartUnlocked(const std::string& item) const;

    void setSocialInfo(const std::string& network, SocialInfo info) {
        _socialInfo[network] = std::move(info);
    }
    [[nodiscard]] const std::map<std::string, SocialInfo>& getSocialInfo() const { return _socialInfo; }
    void setLevelUpSharing(bool share) { _shareLevelUp = share; }
    [[nodiscard]] bool getLevelUpSharing() const { return _shareLevelUp; }
    void setParadeSharing(bool share) { _shareParade = share; }
    [[nodiscard]] bool getParadeSharing() const { return _shareParade; }

    /// What is saved of it, as members of the player's record.
    template <class Self, class Visit>
    static void eachMember(Self& persona, const Visit& visit) {
        visit("name", persona._name);
        visit("gender", persona._gender);
        visit("imageUrl", persona._imageUrl);
        visit("location", persona._location);
        visit("status", persona._status);
        visit("mood", persona._mood);
        visit("avatarConfig", persona._avatar.parts);
        visit("avatarColors", persona._avatar.colors);
        visit("unlockedParts", persona._unlockedParts);
        visit("socialInfo", persona._socialInfo);
        visit("shareLevelUpToFB", persona._shareLevelUp);
        visit("shareParadeToFB", persona._shareParade);
    }

private:
    std::optional<std::string> _name, _gender, _imageUrl;
    std::optional<GeoLocation> _location;
    std::string _status, _mood = "mood_default";
    AvatarConfig _avatar;
    std::map<std::string, bool> _unlockedParts;
    std::map<std::string, SocialInfo> _socialInfo;
    bool _shareLevelUp = false, _shareParade = false;
};

/// The current player's.
[[nodiscard]] Persona& persona();

}  // namespace vandrel
