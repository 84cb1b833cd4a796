#include "atelier/bake/Puppet.h"

#include "atelier/bake/Parallel.h"

namespace atelier {

Puppet& Puppet::wear(const std::string& slot, const std::string& key, Picture picture, Point bone,
                     const std::string& skin) {
    _garments.push_back({slot, key, skin, std::move(picture), bone});
    return *this;
}

void bakePuppets(BundleWriter& bundle, const std::string& atlas, AtlasFormat format,
                 std::map<std::string, Puppet> puppets, std::vector<Picture> others) {
    std::map<std::string, Picture*> byName;
    std::vector<Picture*> drawings;
    for (auto& [file, puppet] : puppets) {
        for (Puppet::Garment& garment : puppet._garments) {
            if (byName.emplace(garment.picture.name, &garment.picture).second)
                drawings.push_back(&garment.picture);
        }
    }
    inParallel(drawings.size(), [&](size_t i) { *drawings[i] = fitted(*drawings[i], standardPixels); });

    // An attachment names its picture as the player looks it up: regions plainly, frames without ".png".
    const std::string ending = format == AtlasFormat::frames ? ".png" : "";
    for (auto& [file, puppet] : puppets) {
        for (const Puppet::Garment& garment : puppet._garments) {
            const Picture& picture = *byName.at(garment.picture.name);
            const Point centre = picture.room.centre();
            puppet.skeleton.dress(garment.slot, garment.key,
                                  {.width = picture.room.width,
                                   .height = picture.room.height,
                                   .x = centre.x - garment.bone.x,
                                   .y = -centre.y - garment.bone.y,
                                   .picture = picture.name == garment.key ? "" : picture.name},
                                  garment.skin);
        }
        bundle.write(file, puppet.skeleton.toJson());
    }
    for (const Picture* drawing : drawings) {
        others.push_back(*drawing);
        others.back().name += ending;
    }
    bakeAtlas(bundle, atlas, format, others);
}

}  // namespace atelier
