#pragma once

#include "atelier/bake/Image.h"
#include "atelier/ui/Layout.h"
#include "atelier/ui/Piece.h"

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace atelier {

/// A picture that the code asks for by its name, from the list art/ui/pictures.list.
struct ListedPicture {
    std::string name;  // with its ending
    PieceOrder order;
    bool isAlone;  // a file of its own: it is masked, repeated or shown before the atlases are there
};

/// All layouts under art/ui and the pictures they ask for.
class ScreenCollection {
public:
    explicit ScreenCollection(const std::filesystem::path& folder);

    [[nodiscard]] const std::vector<std::filesystem::path>& files() const { return _files; }
    [[nodiscard]] const std::vector<ListedPicture>& listed() const { return _listed; }

    /// The skeleton's place in the bundle: "popups/popup.layout" is "ui/popups/popup.json", and what lies in
    /// "bundle/" keeps its path.
    [[nodiscard]] std::string bundleNameOf(const std::filesystem::path& file) const;
    [[nodiscard]] Layout read(const std::filesystem::path& file) const;

    /// A picture by its bundle name without the ending.
    [[nodiscard]] std::optional<Picture> findListed(const std::string& name) const;

private:
    std::filesystem::path _folder;
    std::vector<std::filesystem::path> _files;
    std::vector<ListedPicture> _listed;
};

}  // namespace atelier
