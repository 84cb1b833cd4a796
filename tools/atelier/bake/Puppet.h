#pragma once

#include "atelier/bake/Atlas.h"
#include "atelier/bake/Skeleton.h"

#include <map>
#include <string>
#include <vector>

namespace atelier {

/// A skeleton together with the pictures it wears. Every picture is drawn around the skeleton's own origin,
/// so that it falls into its place by itself; its size and offset come from what the drawing really fills.
class Puppet {
public:
    Skeleton skeleton;

    /// Puts a picture on a slot whose bone stands at the given place (y up) and is neither turned nor scaled.
    /// Pictures of one name are drawn once, also when several puppets of an atlas wear them.
    Puppet& wear(const std::string& slot, const std::string& key, Picture picture, Point bone = {0, 0},
                 const std::string& skin = "default");

private:
    friend void bakePuppets(BundleWriter&, const std::string&, AtlasFormat, std::map<std::string, Puppet>,
                            std::vector<Picture>);

    struct Garment {
        std::string slot, key, skin;
        Picture picture;
        Point bone;
    };
    std::vector<Garment> _garments;
};

/// Writes the skeleton files and the atlas with all their pictures, and with others that go along.
void bakePuppets(BundleWriter& bundle, const std::string& atlas, AtlasFormat format,
                 std::map<std::string, Puppet> puppets, std::vector<Picture> others = {});

}  // namespace atelier
