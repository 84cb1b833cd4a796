#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/serialization/Saved.h"

#include <map>
#include <string>
#include <vector>

namespace vandrel {

/// All buildings that a float needs stand.
struct UnlockedFloat {
    static constexpr const char* name = "unlock_float";
    std::string id;
    [[nodiscard]] quarlo::EventArgument argument() const { return id; }
};

/// Which structures the player has ever built. Floats wait for some of them.
class TechTree : public quarlo::Saved, public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.player.TechTree";

    /// From now on it hears what is built.
    void registerEvents();
    /// "built" or "upgrade".
    void handleEvent(const quarlo::Event& event) override;
    /// A structure of this kind stands: built, or upgraded to it.
    void addBuilt(const std::string& structure);

    [[nodiscard]] bool isUnlocked(const std::string& structure) const;
    [[nodiscard]] bool haveTechForFloat(const std::string& floatId) const;
    /// The structures that a float needs.
    [[nodiscard]] std::vector<std::string> getTechForFloat(const std::string& floatId) const;

    /// After each load: the server may have sent other requirements.
    void collectBuildingUnlocks();
    /// The floats that a structure helps to unlock.
    [[nodiscard]] const std::vector<std::string>& getBuildingUnlocks(const std::string& structure) const;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    void unlock(const std::string& structure);

    std::map<std::string, bool> _unlocked;
    std::map<std::string, std::vector<std::string>> _buildingUnlocks;
};

}  // namespace vandrel
