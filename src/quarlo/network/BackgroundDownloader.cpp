/*
 * Downloads queued files one at a time into the resources directory and reports the outcome
 * through a callback. `addItem` answers at once when the target is there and queues it otherwise.
 * The first item then goes through `downloadNext`, through `install` if the response is good, and
 * through `finish`, which calls back, drops the item and starts the next. The front of `_queue` is
 * the one under way during all these steps, so it must stay there until `finish` pops it.
 */
#include "quarlo/network/BackgroundDownloader.h"

#include "pelk/Platform.h"
#include "pelk/base/contains.h"
#include "pelk/base/guard.h"
#include "pelk/files/files.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/tools/BundlePaths.h"
#include "quarlo/tools/FileHandler.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <utility>

namespace quarlo {
namespace {

constinit const Logger backgroundDownloaderLog(BackgroundDownloader::kClassName);

constexpr std::string_view ARCHIVE_TAIL = ".zip";
constexpr double patience = 600;

bool isArchive(std::string_view target) { return target.ends_with(ARCHIVE_TAIL); }

/// What stands in the resources directory: the archive's folder, or the file itself.
std::string placeOf(const std::string& target) {
    const std::size_t tail = isArchive(target) ? ARCHIVE_TAIL.size() : 0;
    return config().getResourcesPath() + target.substr(0, target.size() - tail);
}

/// "pages_v4.zip" is version 4 of "pages_v", and what follows the number is ".zip".
struct Version {
    std::string base;
    int number = 0;
    std::string ending;
};
// The last "_v" counts; a number above 0 must follow, then an ending that starts with a dot. So
// "pages_v4", "pages_v0.zip" and "pages_v4b.zip" have no version.
std::optional<Version> versionOf(const std::string& name) {
    const std::size_t mark = name.rfind("_v");
    if (mark == std::string::npos) return std::nullopt;
    Version version{.base = name.substr(0, mark + 2)};
    const char* const end = name.data() + name.size();
    const auto [rest, error] = std::from_chars(name.data() + version.base.size(), end, version.number);
    version.ending.assign(rest, end);
    const bool isVersion = error == std::errc() && version.number > 0 && version.ending.starts_with('.');
    return isVersion ? std::optional(version) : std::nullopt;
}

void removeOlderVersions(const std::string& target) {
    const std::optional<Version> wanted = versionOf(target);
    if (!wanted) return;
    const std::string folder = config().getResourcesPath();
    const auto isOlder = [&](const std::string& name) {
        const auto version = versionOf(name);
        return version && version->base == wanted->base && version->ending == wanted->ending &&
               version->number < wanted->number;
    };
    if (isArchive(target)) {
        for (const std::string& name : pelk::files::listDirectories(folder)) {
            // An unpacked folder has lost its ending, so it is put back for the comparison:
            // "pages_v3" is read as "pages_v3.zip".
            if (isOlder(name + std::string(ARCHIVE_TAIL))) pelk::files::removeDirectory(folder + name);
        }
    }
    for (const std::string& name : pelk::files::listFiles(folder)) {
        if (isOlder(name)) pelk::files::remove(folder + name);
    }
}

std::vector<std::string> filesOf(const std::string& target) {
    const std::string place = placeOf(target);
    return isArchive(target) ? FileHandler::getFiles(place) : std::vector{place};
}

}  // namespace

BackgroundDownloader::BackgroundDownloader() {
    // The function holds this object's address, so the destructor has to take it out again.
    bundlePaths().packFolders = [this] { return getPaths(); };
}

BackgroundDownloader::~BackgroundDownloader() { bundlePaths().packFolders = nullptr; }

// More than a question: it deletes older versions even when the wanted one is missing, and
// registers the folder of a target that it finds.
bool BackgroundDownloader::hasTarget(const std::string& target) {
    removeOlderVersions(target);
    const std::string place = placeOf(target);
    if (isArchive(target) ? !pelk::files::isDirectory(place) : !pelk::files::exists(place)) return false;
    addPath(isArchive(target) ? place + "/" : config().getResourcesPath());
    return true;
}

void BackgroundDownloader::addPath(const std::string& folder) {
    if (!pelk::contains(_paths, folder)) _paths.push_back(folder);
}

bool BackgroundDownloader::addItem(const std::string& source, const std::string& target, Callback callback) {
    if (hasTarget(target)) {
        if (callback) callback(true, filesOf(target));
        return false;
    }
    const bool isQueued = std::ranges::any_of(
        _queue, [&](const Item& item) { return item.source == source && item.target == target; });
    // The download under way is still in the queue, so it is matched as well. The callback of the
    // second request is dropped.
    if (isQueued) return true;
    _queue.push_back({source, target, std::move(callback)});
    // With more than one in the queue a download is already under way, and its `finish` starts the
    // next.
    if (_queue.size() == 1) downloadNext();
    return true;
}

void BackgroundDownloader::downloadNext() {
    if (_queue.empty()) return;
    pelk::platform().http.send(
        {.url = _queue.front().source, .userAgent = "Quarlo Background Downloader", .timeLimit = patience},
        _whileAlive([this](const pelk::HttpResponse& response) {
            if (response.isOk() && !response.body.empty()) return install(response.body);
            backgroundDownloaderLog.info("Not downloaded:", _queue.front().source, response.status);
            finish(false);
        }));
}

void BackgroundDownloader::install(const std::string& body) {
    const std::string target = _queue.front().target, place = placeOf(target);
    const std::string cache = config().getCachePath() + "bgdownloader/", archive = cache + target;
    pelk::files::makeDirectories(cache);
    pelk::files::makeDirectories(config().getResourcesPath());
    // The work holds copies of the names and the body, so it needs neither this object nor the
    // response.
    pelk::platform().packReader.run(
        [=] {
            if (!isArchive(target)) return pelk::files::write(place, body);
            const bool isUnpacked = pelk::files::write(archive, body) && pelk::files::unzip(archive, place);
            pelk::files::remove(archive);
            return isUnpacked;
        },
        _whileAlive([this](bool isInstalled) { finish(isInstalled); }));
}

// The front is blanked before the callback, so one that asks again for a failed download isn't
// taken for a duplicate. The new request waits behind the blank item, and `downloadNext` can reach
// it after the pop.
void BackgroundDownloader::finish(bool success) {
    // Its place stays taken until the callback has ended: what that one asks for waits like everything else.
    const Item item = std::exchange(_queue.front(), {});
    // Looks on the disk again, which also adds the new folder to the paths before the callback
    // runs.
    const bool isThere = success && hasTarget(item.target);
    pelk::guarded([&] {
        if (item.callback)
            item.callback(isThere, isThere ? filesOf(item.target) : std::vector<std::string>());
    });
    _queue.pop_front();
    downloadNext();
}

}  // namespace quarlo
