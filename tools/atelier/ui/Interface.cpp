#include "atelier/ui/Interface.h"

#include "atelier/bake/Atlas.h"
#include "atelier/ui/LayoutSkeleton.h"
#include "atelier/ui/ScreenCollection.h"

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

// The pictures of all screens, each once, on the page that the game loads them with.
std::map<std::string, std::vector<Picture>> picturesByPage(const ScreenCollection& screens) {
    std::map<std::string, PieceOrder> orders;
    for (const fs::path& file : screens.files()) orders.merge(buildSkeleton(screens.read(file)).pictures);

    std::map<std::string, std::vector<Picture>> pages;
    for (const auto& [name, order] : orders) {
        const double area = order.width * order.height * standardPixels * standardPixels;
        pages[area > 60000 ? "ui/ui_large.atlas" : "ui/ui_1.atlas"].push_back(
            drawPiece(name + ".png", order));
    }
    for (const ListedPicture& picture : screens.listed()) {
        if (!picture.isAlone) pages["ui/ui_2.atlas"].push_back(drawPiece(picture.name, picture.order));
    }
    return pages;
}

Job atlasJob(const Art& art) {
    return {.name = "ui atlases",
            .inputs = {screensOf(art)},
            .bake = [folder = screensOf(art)](BundleWriter& bundle) {
                for (const auto& [page, pictures] : picturesByPage(ScreenCollection(folder))) {
                    bakeAtlas(bundle, page, AtlasFormat::frames, pictures);
                }
            }};
}

Job listedPicturesJob(const Art& art) {
    const fs::path folder = screensOf(art);
    return {
        .name = "ui pictures", .inputs = {folder / "pictures.list"}, .bake = [folder](BundleWriter& bundle) {
            const ScreenCollection screens(folder);
            for (const ListedPicture& picture : screens.listed()) {
                if (picture.isAlone) bakePicture(bundle, drawPiece(picture.name, picture.order));
            }
        }};
}

}  // namespace

std::vector<Job> interfaceJobs(const Art& art) {
    const ScreenCollection screens(screensOf(art));
    std::vector<Job> jobs{atlasJob(art), listedPicturesJob(art)};
    for (const fs::path& file : screens.files()) jobs.push_back(skeletonJob(screens, file));
    return jobs;
}

}  // namespace atelier
