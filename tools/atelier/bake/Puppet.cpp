#include "atelier/bake/Puppet.h"

#include "atelier/bake/Parallel.h"

namespace atelier {

Puppet& Puppet::wear(const std::string& slot, const std::string& key, Picture picture, Point bone,
                     const std::string& skin) {
    _garments.push_back({slot, key, skin, std::move(picture), bone});
    return *this;
}

std::vector<Picture> dressPuppets(std::map<std::string, Puppet>& puppets) {
    std::map<std::string, size_t> places;
    std::vector<Picture> pictures;
    for (const auto& [file, puppet] : puppets) {
        for (const Puppet::Garment& garment : puppet._garments) {
            if (places.emplace(garment.picture.name, pictures.size()).second)
                pictures.push_back(garment.picture);
        }
    }
    inParallel(pictures.size(), [&](size_t i) { pictures[i] = fitted(pictures[i], standardPixels); });

    for (auto& [file, puppet] : puppets) {
        for (const Puppet::Garment& garment : puppet._garments) {
            const Picture& picture = pictures[places.at(garment.picture.name)];
            const Point centre = picture.room.centre();
            puppet.skeleton.dress(garment.slot, garment.key,
                                  {.width = picture.room.width,
                                   .height = picture.room.height,
                                   .x = centre.x - garment.bone.x,
                                   .y = -centre.y - garment.bone.y,
                                   .picture = picture.name == garment.key ? "" : picture.name},
                                  garment.skin);
        }
    }
    return pictures;
}

void bakePuppets(BundleWriter& bundle, const std::string& atlas, AtlasFormat format,
                 std::map<std::string, Puppet> puppets, std::vector<Picture> others) {
    for (Picture& picture : dressPuppets(puppets)) {
        // An attachment names its picture as the player looks it up: regions plainly, frames without ".png".
        if (format == AtlasFormat::frames) picture.name += ".png";
        others.push_back(std::move(picture));
    }
    for (const auto& [file, puppet] : puppets) bundle.write(file, puppet.skeleton.toJson());
    bakeAtlas(bundle, atlas, format, others);
}

}  // namespace atelier
