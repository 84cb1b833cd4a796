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

    /// Puts a picture on a slot. The slot's bone stands at the given place, seen from the picture's own
    /// origin (y up), and is neither turned nor scaled. Pictures of one name are drawn once, also when
    /// several puppets of an atlas wear them.
    Puppet& wear(const std::string& slot, const std::string& key, Picture picture, Point bone = {0, 0},
                 const std::string& skin = "default");

private:
    friend std::vector<Picture> dressPuppets(std::map<std::string, Puppet>&);

    struct Garment {
        std::string slot, key, skin;
        Picture picture;
        Point bone;
    };
    std::vector<Garment> _garments;
};

/// Cuts the pictures of several puppets to what they fill and dresses the skeletons with them.
/// Gives back the pictures, each once.
std::vector<Picture> dressPuppets(std::map<std::string, Puppet>& puppets);

/// Writes the skeleton files and the atlas with all their pictures, and with others that go along.
void bakePuppets(BundleWriter& bundle, const std::string& atlas, AtlasFormat format,
                 std::map<std::string, Puppet> puppets, std::vector<Picture> others = {});

}  // namespace atelier
