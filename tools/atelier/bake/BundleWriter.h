#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace atelier {

/// Devices of one screen size. The game takes the file with the class's suffix, or the plain one without it.
struct ResolutionClass {
    std::string suffix;
    double scale;  // pixels for each pixel of the standard class
};
inline const ResolutionClass standardClass{"", 1}, largeClass{"--large", 2}, smallClass{"--small", 0.5};

/// Puts the files of one job into the bundle and remembers which they are.
class BundleWriter {
public:
    BundleWriter(std::filesystem::path bundle, std::vector<ResolutionClass> classes)
        : _bundle(std::move(bundle)), _classes(std::move(classes)) {}
    virtual ~BundleWriter() = default;

    /// Names are relative to the bundle. A file appears whole or not at all.
    virtual void write(const std::string& name, std::string_view content);

    /// The classes to make pictures for; the standard one is always among them.
    [[nodiscard]] const std::vector<ResolutionClass>& classes() const { return _classes; }
    [[nodiscard]] const std::set<std::string>& files() const { return _files; }

private:
    std::filesystem::path _bundle;
    std::vector<ResolutionClass> _classes;
    std::set<std::string> _files;
};

/// "ui/ui_1.atlas" with the suffix "--large" is "ui/ui_1--large.atlas".
[[nodiscard]] std::string withSuffix(const std::string& name, const std::string& suffix);

/// Writes beside the file and renames, so that nobody ever reads half of it.
void writeWhole(const std::filesystem::path& file, std::string_view content);
[[nodiscard]] std::string readWhole(const std::filesystem::path& file);

}  // namespace atelier
