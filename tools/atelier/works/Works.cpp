/*
 * Turns the sites, presents and opening pictures into two bake jobs and three sheets to look at.
 * Jobs and sheets call the same makers, so a sheet shows the same drawings that are baked. Sites
 * are shown as posed skeletons, the rest as plain pictures in rows.
 */
#include "atelier/works/Works.h"

#include "atelier/ui/SkeletonView.h"
#include "atelier/works/Celebration.h"
#include "atelier/works/Present.h"
#include "atelier/works/Site.h"

#include <algorithm>

namespace atelier {
namespace {

void bakeSites(BundleWriter& bundle) {
    bakePuppets(bundle, "buildings/works.atlas", AtlasFormat::regions, sitePuppets());
}

void bakePictures(BundleWriter& bundle) {
    for (const Picture& picture : presentPictures()) bakePicture(bundle, picture);
    for (const Picture& picture : celebrationPictures()) bakePicture(bundle, picture);
}

void drawSites(Pen& pen) {
    pen.rect(0, 0, 1800, 700).fill(grass);
    auto puppets = sitePuppets();
    std::map<std::string, Picture> pictures;
    // Pictures are kept by name, because the skeleton view asks for them that way; a name that is
    // not found yields no picture.
    for (const Picture& picture : dressPuppets(puppets)) pictures.emplace(picture.name, picture);
    double x = 160;
    // The map is sorted by file name, so the crane comes first at 160 and the four sites follow,
    // the last at 160 + 4 * 370 = 1640 on a sheet of 1800.
    for (const auto& [name, puppet] : puppets) {
        const SkeletonView view(puppet.skeleton.toJson(), [&](const std::string& picture) {
            const auto found = pictures.find(picture);
            return found == pictures.end() ? std::nullopt : std::optional(found->second);
        });
        pen.at(x, 480, 0.7, 0, [&] { view.draw(pen, "idle", "default", 0.3); });
        x += 370;
    }
}

void drawPictures(Pen& pen, const std::vector<Picture>& pictures, double width) {
    double x = 20, y = 20, rowHeight = 0;
    for (const Picture& picture : pictures) {
        // No picture is shown wider than 500: the rays, 1120 wide, shrink to about 0.45 instead of
        // 0.6.
        const double scale = std::min(0.6, 500 / picture.room.width);
        // Starts a new row, below the tallest picture of the last one, when the next would pass
        // the sheet's edge.
        if (x + picture.room.width * scale > width) {
            x = 20;
            y += rowHeight + 20;
            rowHeight = 0;
        }
        // A room may start at negative coordinates; taking them off puts its upper left corner at
        // x, y.
        pen.at(x - picture.room.x * scale, y - picture.room.y * scale, scale, 0, [&] {
            pen.rect(picture.room.x, picture.room.y, picture.room.width, picture.room.height).inside([&] {
                picture.draw(pen);
            });
        });
        x += picture.room.width * scale + 20;
        rowHeight = std::max(rowHeight, picture.room.height * scale);
    }
}

}  // namespace

std::vector<Job> worksJobs(const Art&) {
    return {{.name = "works/sites", .bake = bakeSites}, {.name = "works/openings", .bake = bakePictures}};
}

std::vector<Sheet> worksSheets(const Art&) {
    constexpr double width = 1800, height = 1700;
    return {{"building work", width, 700, drawSites},
            {"presents", width, height,
             [](Pen& pen) {
                 pen.rect(0, 0, width, height).fill(grass);
                 drawPictures(pen, presentPictures(), width);
             }},
            {"opening", width, height, [](Pen& pen) {
                 pen.rect(0, 0, width, height).fill(mix(drab, road, 0.5));
                 drawPictures(pen, celebrationPictures(), width);
             }}};
}

}  // namespace atelier
