#include "atelier/ui/Interface.h"

#include "atelier/bake/Atlas.h"
#include "atelier/bake/Pack.h"
#include "atelier/recipes/readRecipe.h"
#include "atelier/ui/Fonts.h"
#include "atelier/ui/LayoutSkeleton.h"
#include "atelier/ui/ScreenCollection.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <optional>
#include <sstream>
#include <utility>

namespace atelier {

namespace fs = std::filesystem;

namespace {

fs::path screensOf(const Art& art) { return art.recipes / "ui"; }

Job skeletonJob(const ScreenCollection& screens, const fs::path& file) {
    const std::string name = screens.bundleNameOf(file);
    return {.name = name, .inputs = {file}, .bake = [file, name](BundleWriter& bundle) {
                bundle.write(name, buildSkeleton(readLayout(file, name)).skeleton.toJson());
            }};
}

// Names with their pictures, each once however many screens show it.
using Orders = std::map<std::string, PieceOrder>;

struct PagePictures {
    std::map<std::string, Orders> frames, regions;  // by their atlas
    Orders alone;                                   // files of their own
};

double areaOf(const PieceOrder& order) {
    return order.width * order.height * standardPixels * standardPixels;
}

bool isA(const char* recipe, const PieceOrder& order) { return order.recipe.starts_with(recipe); }

// A page holds little more than their corners, however large they are.
bool isPlainPaper(const PieceOrder& order) {
    const bool isPaper = isA("window", order) || isA("paper", order) || isA("page", order);
    return isPaper && order.recipe.find("rays") == std::string::npos;
}

// Windows full of rays, the magazine's cover and the helper's moods are large and seldom shown: each is
// loaded with its screen and leaves memory with it.
bool liesAlone(const PieceOrder& order) {
    if (isPlainPaper(order)) return false;
    return isA("window", order) || isA("helper", order) || areaOf(order) > 200000;
}

// The page that the game loads with a screen. What several screens show goes to the first of these pages.
std::string pageFor(const Layout& layout, const PieceOrder& order) {
    if (!layout.page.empty()) return layout.page;
    if (areaOf(order) > 60000) return "ui/ui_large.atlas";
    const auto isFor = [&](const char* folder) { return layout.bundleName.starts_with(folder); };
    if (isFor("ui/market/") || isFor("ui/parade/")) return "ui/ui_shop.atlas";
    if (isFor("ui/friends/") || isFor("ui/ftue/")) return "ui/ui_friends.atlas";
    return isFor("ui/popups/") ? "ui/ui_2.atlas" : "ui/ui_1.atlas";
}

// The pictures of two stories share a page: whoever reads one turns to the next.
std::optional<int> storyPageOf(const std::string& picture) {
    const std::string folder = "ui/magazine/pages/";
    if (!picture.starts_with(folder) || !picture.ends_with(".png")) return std::nullopt;
    return (std::stoi(picture.substr(folder.size())) + 1) / 2;
}

std::string storyAtlas(int page) {
    return "ui/magazine/pages/magazine_pages_" + std::string(page < 10 ? "0" : "") + std::to_string(page) +
           ".atlas";
}

// What the app comes without: "magazine_pages_04_05" in the game's table has the pages 4 and 5.
struct StoryPack {
    std::string archive;
    std::vector<int> pages;
};

std::vector<StoryPack> readStoryPacks(const fs::path& table) {
    std::vector<StoryPack> packs;
    if (!fs::exists(table)) return packs;
    const auto assets = readRecipe(table);
    for (const auto& [name, row] : assets.at("dlpacks").items()) {
        StoryPack& pack = packs.emplace_back(StoryPack{.archive = row.at("pack"), .pages = {}});
        std::istringstream words(name);
        for (std::string word; std::getline(words, word, '_');) {
            if (word.find_first_not_of("0123456789") == std::string::npos)
                pack.pages.push_back(std::stoi(word));
        }
    }
    return packs;
}

PagePictures picturesByPage(const ScreenCollection& screens) {
    PagePictures pages;
    std::map<std::string, std::pair<std::string, PieceOrder>>
        frames;  // a picture, its page and how to draw it
    for (const fs::path& file : screens.files()) {
        const Layout layout = screens.read(file);
        const LayoutSkeleton built = buildSkeleton(layout);
        if (!layout.regions.empty())
            pages.regions[layout.regions].emplace(emptyPicture, PieceOrder{"empty", 4, 4});
        for (const auto& [name, order] : built.pictures) {
            if (!layout.regions.empty()) pages.regions[layout.regions].emplace(name, order);
            if (liesAlone(order)) {
                pages.alone.emplace(name + ".png", order);
                continue;
            }
            const std::string page = pageFor(layout, order);
            const auto [place, isNew] = frames.try_emplace(name + ".png", page, order);
            place->second.first = std::min(place->second.first, page);
        }
    }
    for (const auto& [name, frame] : frames) pages.frames[frame.first].emplace(name, frame.second);
    for (const ListedPicture& picture : screens.listed()) {
        if (storyPageOf(picture.name)) continue;
        const char* page = picture.name.starts_with("ui/market/") ? "ui/ui_shop.atlas" : "ui/ui_1.atlas";
        (picture.isAlone ? pages.alone : pages.frames[page]).emplace(picture.name, picture.order);
    }
    return pages;
}

void bakePages(BundleWriter& bundle, const std::map<std::string, Orders>& pages, AtlasFormat format) {
    for (const auto& [page, orders] : pages) {
        std::vector<Picture> pictures;
        for (const auto& [name, order] : orders) pictures.push_back(drawPiece(name, order));
        bakeAtlas(bundle, page, format, pictures);
    }
}

Job pictureJob(const Art& art) {
    return {.name = "ui pictures",
            .inputs = {screensOf(art)},
            .bake = [folder = screensOf(art)](BundleWriter& bundle) {
                const PagePictures pages = picturesByPage(ScreenCollection(folder));
                bakePages(bundle, pages.frames, AtlasFormat::frames);
                bakePages(bundle, pages.regions, AtlasFormat::regions);
                for (const auto& [name, order] : pages.alone) bakePicture(bundle, drawPiece(name, order));
            }};
}

void bakeStories(BundleWriter& bundle, const ScreenCollection& screens, const std::vector<int>& pages) {
    std::map<std::string, Orders> atlases;
    for (const ListedPicture& picture : screens.listed()) {
        const std::optional<int> page = storyPageOf(picture.name);
        if (page && std::ranges::find(pages, *page) != pages.end())
            atlases[storyAtlas(*page)].emplace(picture.name, picture.order);
    }
    bakePages(bundle, atlases, AtlasFormat::frames);
}

std::vector<Job> storyJobs(const Art& art, const ScreenCollection& screens) {
    const fs::path table = art.data / "assets.json", list = screensOf(art) / "pictures.list";
    std::set<int> pages;
    for (const ListedPicture& picture : screens.listed()) {
        if (const std::optional<int> page = storyPageOf(picture.name)) pages.insert(*page);
    }
    std::vector<Job> jobs;
    for (const StoryPack& pack : readStoryPacks(table)) {
        for (const int page : pack.pages) pages.erase(page);
        jobs.push_back({.name = pack.archive, .inputs = {table, list}, .bake = [=](BundleWriter& bundle) {
                            Pack files(bundle.classes());
                            bakeStories(files, ScreenCollection(screensOf(art)), pack.pages);
                            files.writeTo(bundle, pack.archive);
                        }});
    }
    jobs.push_back({.name = "first stories",
                    .inputs = {table, list},
                    .bake = [art, shipped = std::vector(pages.begin(), pages.end())](BundleWriter& bundle) {
                        bakeStories(bundle, ScreenCollection(screensOf(art)), shipped);
                    }});
    return jobs;
}

}  // namespace

std::vector<Job> interfaceJobs(const Art& art) {
    const ScreenCollection screens(screensOf(art));
    std::vector<Job> jobs = storyJobs(art, screens);
    jobs.push_back(pictureJob(art));
    jobs.push_back(fontJob(art));
    for (const fs::path& file : screens.files()) jobs.push_back(skeletonJob(screens, file));
    return jobs;
}

}  // namespace atelier
