#pragma once

#include "pelk/render/Texture.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace quarlo {

enum class Keep;
enum class Decode;

/// Every texture once. Most are forgotten when nobody shows them any more, some are kept for the whole run.
class TextureCache {
public:
    /// Loads the file at `path` unless the texture is here already.
    std::shared_ptr<pelk::Texture> get(const std::string& name, const std::string& path, Keep keep,
                                       Decode decode);
    [[nodiscard]] std::shared_ptr<pelk::Texture> find(const std::string& name) const;
    /// Keeps a texture for the whole run, or until `keepNone`.
    void keep(const std::string& name, std::shared_ptr<pelk::Texture> texture);
    void keepNone() { _kept.clear(); }
    void remove(const std::string& name, Keep kept);
    /// Loads whatever failed before: its file may have come with a download.
    void retryFailed(const std::function<std::string(const std::string& name)>& pathOf);
    [[nodiscard]] bool isLoading() const;

    /// An empty texture under this name, for whoever fills it.
    std::shared_ptr<pelk::Texture> add(const std::string& name);

private:
    std::map<std::string, std::weak_ptr<pelk::Texture>> _all;
    std::map<std::string, std::shared_ptr<pelk::Texture>> _kept;
    std::vector<std::weak_ptr<pelk::Texture>> _loading;  // off the game thread, or done since
};

}  // namespace quarlo
