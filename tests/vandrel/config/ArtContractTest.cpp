#include "pelk/base/Json.h"
#include "support/source.h"
#include "vandrel/config/readTables.h"

#include <gtest/gtest.h>

#include <fstream>
#include <functional>
#include <iterator>
#include <map>
#include <set>
#include <string>

namespace vandrel {
namespace {

using pelk::Json;

Json readContract(const char* file) {
    std::ifstream stream(test::source("art/contract/" + std::string(file)));
    return pelk::parseJson(std::string{std::istreambuf_iterator<char>(stream), {}}).value_or(Json::object());
}

/// The entries by file name. One with "each" stands for many files: by a word in its name, or by their own
/// names.
std::map<std::string, Json> entriesOf(const Json& section) {
    std::map<std::string, Json> entries;
    for (const auto& [name, entry] : section.items()) {
        const Json* each = pelk::findMember(entry, "each");
        if (!each) {
            entries[name] = entry;
        } else if (each->is_array()) {
            for (const Json& word : *each) {
                std::string member = name;
                entries[member.replace(member.find("{}"), 2, word.get<std::string>())] = entry;
            }
        } else {
            for (const auto& [member, own] : each->items()) {
                entries[member] = entry;
                entries[member].update(own);
            }
        }
    }
    return entries;
}

using Visit = std::function<void(const std::string& owner, const quarlo::DrawableDescription&)>;

void visitObject(const std::string& owner, const quarlo::MapObjectDescription& object, const Visit& visit) {
    for (const auto& rotations : object.variations) {
        for (const quarlo::MapObjectRotation& rotation : rotations) visit(owner, rotation.look);
    }
}

void visitDrawables(const GameTables& tables, const Visit& visit) {
    for (const StructureRecord& structure : tables.structures) visitObject(structure.id, structure, visit);
    for (const FloatRecord& record : tables.floats) visit(record.id, record.look);
    for (const PowerupRecord& powerup : tables.powerups) visitObject(powerup.id, powerup, visit);
    for (const KeyRecord& key : tables.keys) visitObject(key.id, key, visit);
    visitObject("roadworks", tables.roadworks.rig, visit);
    visitObject("protesters", tables.protesters, visit);
    visit("moving_protesters", tables.movingProtesters.look);

    const MissionObjects& objects = tables.missionObjects;
    for (const auto* look : {&objects.star, &objects.colorKey, &objects.structureMarker})
        visit("mission", *look);
    visitObject("roadblock", objects.roadblock, visit);
    visitObject("color_block", objects.colorBlock, visit);

    const MapOverlays& o = tables.overlays;
    for (const auto* look :
         {&o.funCircle, &o.ftueFinger, &o.decayBubble, &o.buildingComplete, &o.upgradeBubble,
          &o.paradeMissionBubble, &o.chatBubble, &o.friendBubble, &o.friendParadeBubble, &o.funBombFxBelow,
          &o.funBombFxAbove, &o.collectionText}) {
        visit("overlay", *look);
    }
    visit("coin_bubble", o.coinBubble);
    for (const auto& [name, look] : o.arrowPointer) visit(name, look);
    for (const auto& look : o.buildingArrows) visit("building_arrows", look);
    for (const auto& [name, look] : o.particles) visit(name, look);
    for (const auto& [sides, look] : tables.map.designIndicators.arrows) visit("design_indicators", look);
    visit("design_indicators", tables.map.designIndicators.start);
    visit("residents", tables.residents.look);
    visit("cars", tables.cars.look);
}

class ArtContract : public testing::Test {
protected:
    using Entries = std::map<std::string, Json>;

    /// `./check` looks in the bundle for what the contract names.
    static void expectIn(const Entries& entries, const std::string& name, const std::string& owner) {
        if (entries.contains(name)) return;
        ADD_FAILURE() << owner << " needs " << name << ", which art/contract doesn't name yet.\n"
                      << "Write it down there like its neighbours: skeletons in skeletons.json, the rest in "
                         "files.json.";
    }
    void check(const std::string& owner, const quarlo::LayerDescription& layer) const {
        if (const auto* skeleton = std::get_if<quarlo::SkeletonLayer>(&layer.kind)) {
            checkSkeleton(owner, *skeleton);
        } else if (const auto* image = std::get_if<quarlo::ImageLayer>(&layer.kind)) {
            expectIn(images, image->texture, owner);
        } else if (const auto* animation = std::get_if<quarlo::FrameAnimationLayer>(&layer.kind)) {
            expectIn(frameAnimations, animation->file, owner);
        } else if (const auto* particle = std::get_if<quarlo::ParticleLayer>(&layer.kind)) {
            expectIn(particles, particle->file, owner);
        }
    }

    const Json files = readContract("files.json");
    const Entries skeletons = entriesOf(readContract("skeletons.json"));
    const Entries images = entriesOf(files["images"]);
    const Entries particles = entriesOf(files["particles"]);
    const Entries sounds = entriesOf(files["sounds"]);
    const Entries fonts = entriesOf(files["fonts"]);
    const Entries frameAnimations = entriesOf(files["frame_animations"]);

private:
    void checkSkeleton(const std::string& owner, const quarlo::SkeletonLayer& skeleton) const {
        const auto entry = skeletons.find(skeleton.file);
        if (entry == skeletons.end()) return expectIn(skeletons, skeleton.file, owner);
        const Json& wanted = entry->second;

        if (skeleton.atlas) {
            EXPECT_EQ(pelk::readText(wanted, "atlas"), skeleton.atlas) << owner;
        }
        for (const auto& [name, animation] : skeleton.animations) {
            EXPECT_TRUE(wanted["animations"].contains(animation)) << owner << " plays " << animation;
        }
        const std::set<std::string> skins = wanted.value("skins", std::set<std::string>{});
        EXPECT_TRUE(skeleton.skin.empty() || skins.contains(skeleton.skin))
            << owner << " wears " << skeleton.skin;
    }
};

TEST_F(ArtContract, HoldsEverythingThatTheTablesShowAndPlay) {
    const GameTables tables = readTables();

    visitDrawables(tables, [&](const std::string& owner, const quarlo::DrawableDescription& look) {
        for (const quarlo::LayerDescription& layer : look.layers) check(owner, layer);
    });
    for (const auto& [key, music] : tables.audio.music) expectIn(sounds, music.filename, key);
    for (const auto& [key, sound] : tables.audio.sounds) expectIn(sounds, sound.filename, key);
    for (const auto& [key, font] : tables.assets.fonts) expectIn(fonts, font, key);
    for (const std::string& font : tables.social.billboards.fonts)
        expectIn(fonts, tables.social.billboards.fontDir + font, "a billboard");
    for (const auto& [mood, picture] : tables.social.mood.textures) expectIn(images, picture, mood);
    for (const Chapter& chapter : tables.book.chapters) expectIn(images, chapter.image, chapter.id);
}

}  // namespace
}  // namespace vandrel
