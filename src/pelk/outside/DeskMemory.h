#pragma once

#include "pelk/base/Json.h"
#include "pelk/outside/Outside.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace pelk {

/// What a phone's services remember when the game ends. A person can read the file, and write into it what
/// becomes of the next purchases:
///
///     {"nextPurchases": ["cancelled", "failed"]}
class DeskMemory {
public:
    /// The memory lies in this file; without one it ends with the game.
    explicit DeskMemory(std::string file) : _file(std::move(file)) {}

    struct Purchase {
        std::string id, productId;
    };
    /// Purchases that are paid for and not finished.
    [[nodiscard]] std::vector<Purchase> openPurchases() const;
    void addPurchase(const std::string& id, const std::string& productId);
    void removePurchase(const std::string& id);
    /// What becomes of the next purchase: "cancelled", "failed", or empty when it shall succeed.
    [[nodiscard]] std::string takeFate();

    /// Whether the player logged in to that network and never out.
    [[nodiscard]] bool isKnownTo(const std::string& network) const;
    void setKnownTo(const std::string& network, bool isKnown);

private:
    /// Somebody may have edited the file meanwhile.
    [[nodiscard]] Json read() const;
    void write(Json content);

    std::string _file;
    Json _content = Json::object();  ///< where there is no file
};

/// The desktop forms with such a file.
[[nodiscard]] Outside desktopOutside(std::function<void(const std::string& call)> record,
                                     const std::string& memoryFile);

}  // namespace pelk
