#pragma once

#include <optional>
#include <string>

namespace pelk {

/// Keeps one short text where other apps and users can't read it. Desktop: a file that only its owner may
/// open.
class SecretStore {
public:
    explicit SecretStore(std::string path) : _path(std::move(path)) {}

    [[nodiscard]] std::optional<std::string> get() const;
    [[nodiscard]] bool set(const std::string& secret);
    bool clear();

private:
    std::string _path;
};

}  // namespace pelk
