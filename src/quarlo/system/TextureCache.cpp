/*
 * Finds textures by name and loads those it doesn't have. `_all` holds weak pointers, so a texture
 * lives only as long as a user or `_kept` owns it. `get` looks there first and otherwise makes an
 * entry with `add` and loads into it, while `_loading` serves `isLoading` alone.
 */
#include "quarlo/system/TextureCache.h"

#include "quarlo/log/Logger.h"
#include "quarlo/system/DeckService.h"

#include <algorithm>

namespace quarlo {

static constinit const Logger textureCacheLog(DeckService::kClassName);

std::shared_ptr<pelk::Texture> TextureCache::find(const std::string& name) const {
    const auto entry = _all.find(name);
    return entry != _all.end() ? entry->second.lock() : nullptr;
}

std::shared_ptr<pelk::Texture> TextureCache::add(const std::string& name) {
    std::erase_if(_all, [](const auto& entry) { return entry.second.expired(); });
    auto texture = std::make_shared<pelk::Texture>();
    // A texture already under this name is replaced here, while its owners keep the old one.
    _all[name] = texture;
    return texture;
}

std::shared_ptr<pelk::Texture> TextureCache::get(const std::string& name, const std::string& path, Keep keep,
                                                 Decode decode) {
    if (auto known = find(name)) return known;
    textureCacheLog.debug("Caching texture:", name);
    textureCacheLog.debug(
        keep == Keep::forever ? "Loading texture (strong: yes):" : "Loading texture (strong: no):", path);
    // `keep` changes only the log text above. The caller must hold the texture or pass it to the
    // method `keep`, or it is forgotten.
    auto texture = add(name);
    if (decode == Decode::later) {
        texture->loadLater(path);
        std::erase_if(_loading, [](const auto& entry) { return entry.expired(); });
        _loading.push_back(texture);
    } else {
        texture->load(path);
    }
    return texture;
}

void TextureCache::keep(const std::string& name, std::shared_ptr<pelk::Texture> texture) {
    _kept[name] = std::move(texture);
}

void TextureCache::remove(const std::string& name, Keep kept) {
    // Goes on only if `kept` matches the state: a name in `_kept` needs `Keep::forever`, one
    // outside it any other value.
    if (_kept.contains(name) != (kept == Keep::forever)) return;
    _kept.erase(name);
    _all.erase(name);
}

void TextureCache::retryFailed(const std::function<std::string(const std::string&)>& pathOf) {
    for (const auto& [name, entry] : _all) {
        const auto texture = entry.lock();
        // `pathOf` gets a reference to the key, so it must not remove that entry while the loop
        // stands on it.
        if (texture && texture->failed()) texture->loadLater(pathOf(name));
    }
}

bool TextureCache::isLoading() const {
    return std::any_of(_loading.begin(), _loading.end(), [](const auto& entry) {
        const auto texture = entry.lock();
        return texture && !texture->isReady() && !texture->failed();
    });
}

}  // namespace quarlo
