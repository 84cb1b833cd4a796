#pragma once

#include <functional>
#include <string>
#include <vector>

namespace pelk {

enum class SocialNetwork { facebook, gameCenter, googlePlay };

/// The network's short name, in events and records.
[[nodiscard]] constexpr const char* networkId(SocialNetwork network) {
    switch (network) {
        case SocialNetwork::facebook:
            return "fb";
        case SocialNetwork::gameCenter:
            return "gc";
        case SocialNetwork::googlePlay:
            return "gp";
    }
    return "";
}

struct SocialUser {
    std::string id, firstName, lastName, alias, gender, pictureUrl;
};

struct SocialStory {
    std::string name, caption, description, link, picture;
};

/// One thing that the player has done, as the network tells it to their friends: "launched a parade".
struct SocialDeed {
    std::string space;  ///< whose actions and types they are: the game's
    std::string action, type;
    std::string title, description, link, picture;
};

/// What friends read who are asked to play.
struct SocialInvitation {
    std::string title, message;
};

/// The social networks that the device offers. Every call may be made where a network is absent: `done` then
/// hears false.
class Social {
public:
    virtual ~Social() = default;

    [[nodiscard]] virtual bool available(SocialNetwork network) const = 0;
    [[nodiscard]] virtual bool isLoggedIn(SocialNetwork network) const = 0;
    /// Whether the player logged in once and need not be asked again.
    [[nodiscard]] virtual bool hasSavedLogin(SocialNetwork network) const = 0;
    /// Logs the player in. Without the dialog only a saved login can succeed.
    virtual void login(SocialNetwork network, bool withDialog, std::function<void(bool ok)> done) = 0;
    virtual void logout(SocialNetwork network) = 0;
    [[nodiscard]] virtual SocialUser user(SocialNetwork network) const = 0;
    virtual void friends(SocialNetwork network,
                         std::function<void(bool ok, std::vector<SocialUser>)> done) = 0;
    /// Lets the player pick friends; `done` hears which, and of none when the player changed their mind.
    virtual void invite(SocialNetwork network, const SocialInvitation& invitation,
                        std::function<void(std::vector<SocialUser> invited)> done) = 0;
    virtual void share(SocialNetwork network, const SocialStory& story,
                       std::function<void(bool ok)> done) = 0;
    virtual void postDeed(SocialNetwork network, const SocialDeed& deed) = 0;
    virtual void reportScore(SocialNetwork network, const std::string& board, double score) = 0;
    virtual void reportAchievement(SocialNetwork network, const std::string& id, double percent) = 0;
    virtual void showLeaderboard(SocialNetwork network) = 0;
    virtual void showAchievements(SocialNetwork network) = 0;
};

}  // namespace pelk
