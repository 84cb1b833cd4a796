#pragma once

#include "pelk/base/WhileAlive.h"

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace quarlo {

/// Fetches what the app came without, one file after the other, while the game goes on. What is there is
/// complete: an archive is unpacked beside its folder, which appears only then.
class BackgroundDownloader {
public:
    static constexpr const char* kClassName = "quarlo.network.BackgroundDownloader";

    BackgroundDownloader();
    ~BackgroundDownloader();

    /// The new files: those of an archive as "/folder/name" below its folder, any other by its full path.
    using Callback = std::function<void(bool success, const std::vector<std::string>& files)>;

    /// `target` is a name in the resources directory. An archive, ".zip", becomes a folder of that name
    /// without the ending. False when it is there already: then the callback has been called.
    ///
    /// Whoever asks twice for the same download is answered once.
    bool addItem(const std::string& source, const std::string& target, Callback callback = {});
    struct Pack {
        std::string url, target;
    };
    bool addDownloadPack(const Pack& pack, Callback callback = {}) {
        return addItem(pack.url, pack.target, std::move(callback));
    }
    /// Names may end in a version, as in "pages_v4.zip"; the older ones are deleted whenever one is looked
    /// for.
    [[nodiscard]] bool hasTarget(const std::string& target);

    /// Where bundle files are found that the bundle lacks. Each ends in a separator.
    [[nodiscard]] const std::vector<std::string>& getPaths() const { return _paths; }

private:
    struct Item {
        std::string source, target;
        Callback callback;
    };
    void downloadNext();
    void install(const std::string& body);
    void finish(bool success);
    void addPath(const std::string& folder);

    std::deque<Item> _queue;  ///< the first one is on its way
    std::vector<std::string> _paths;
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] BackgroundDownloader& backgroundDownloader();

}  // namespace quarlo
