#pragma once

#include "atelier/people/Figure.h"

#include <nlohmann/json.hpp>

#include <filesystem>
#include <string>
#include <vector>

namespace atelier::people {

/// The parts of data/avatar.json, and how the game finds their pictures.
class AvatarTable {
public:
    explicit AvatarTable(const std::filesystem::path& table);

    /// The category that dresses a slot of the figure.
    [[nodiscard]] std::string categoryOf(const std::string& slot) const;
    /// Everything that the player can choose, also "none".
    [[nodiscard]] std::vector<std::string> allParts() const;
    /// The category in which a part can be chosen.
    [[nodiscard]] std::string categoryWith(const std::string& part) const;
    /// Some categories only follow the choice in another one, which this tells.
    [[nodiscard]] std::string chooserOf(const std::string& category) const;
    /// What can be worn in a category, without "none".
    [[nodiscard]] std::vector<std::string> partsOf(const std::string& category) const;
    /// What a new player wears there; empty when nothing.
    [[nodiscard]] std::string firstPart(const std::string& category) const;

    /// The name under which the game looks for a part on a slot.
    [[nodiscard]] std::string attachment(const std::string& category, const std::string& part,
                                         const std::string& slot, int build) const;
    /// The picture shown there; several attachments may share it.
    [[nodiscard]] std::string picture(const std::string& category, const std::string& attachment) const;

    /// Somebody with that part on, such as "hat_03" or "curvy", in the colour that it has at first.
    [[nodiscard]] Figure wearing(const std::string& part) const;

private:
    [[nodiscard]] Colour firstColour(const std::string& category, const std::string& part) const;

    nlohmann::json _table;
};

}  // namespace atelier::people
