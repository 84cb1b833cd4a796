#include "artContract.h"

#include "atelier/check/Contract.h"
#include "atelier/recipes/readRecipe.h"
#include "vandrel/config/GameTables.h"

#include <functional>
#include <map>
#include <set>
#include <string>

namespace townhall {
namespace {

using nlohmann::json;
using namespace vandrel;
using atelier::readRecipe;

std::map<std::string, json> entriesOf(const json& section) {
    std::map<std::string, json> entries;
    atelier::forEachEntry(section,
                          [&](const std::string& name, const json& entry) { entries[name] = entry; });
    return entries;
}

/// Who shows it: a file, and a row's name.
struct Owner {
    std::string file, id;
};
using Visit = std::function<void(const Owner& owner, const quarlo::DrawableDescription&)>;

void visitObject(const Owner& owner, const quarlo::MapObjectDescription& object, const Visit& visit) {
    for (const auto& rotations : object.variations) {
        for (const quarlo::MapObjectRotation& rotation : rotations) visit(owner, rotation.look);
    }
}

void visitDrawables(const GameTables& tables, const Visit& visit) {
    for (const StructureRecord& structure : tables.structures)
        visitObject({"structures", structure.id}, structure, visit);
    for (const FloatRecord& record : tables.floats) visit({"floats.json", record.id}, record.look);
    for (const PowerupRecord& powerup : tables.powerups)
        visitObject({"powerups.json", powerup.id}, powerup, visit);
    for (const KeyRecord& key : tables.keys) visitObject({"keys.json", key.id}, key, visit);
    visitObject({"roadworks.json"}, tables.roadworks.rig, visit);
    visitObject({"protesters.json"}, tables.protesters, visit);
    visit({"moving_protesters.json"}, tables.movingProtesters.look);

    const MissionObjects& objects = tables.missionObjects;
    for (const auto* look : {&objects.star, &objects.colorKey, &objects.structureMarker})
        visit({"mission_objects.json"}, *look);
    visitObject({"mission_objects.json", "roadblock"}, objects.roadblock, visit);
    visitObject({"mission_objects.json", "color_block"}, objects.colorBlock, visit);

    const MapOverlays& o = tables.overlays;
    for (const auto* look :
         {&o.funCircle, &o.ftueFinger, &o.decayBubble, &o.buildingComplete, &o.upgradeBubble,
          &o.paradeMissionBubble, &o.chatBubble, &o.friendBubble, &o.friendParadeBubble, &o.funBombFxBelow,
          &o.funBombFxAbove, &o.collectionText}) {
        visit({"overlays.json"}, *look);
    }
    visit({"overlays.json", "coin_bubble"}, o.coinBubble);
    for (const auto& [name, look] : o.arrowPointer) visit({"overlays.json", name}, look);
    for (const auto& look : o.buildingArrows) visit({"overlays.json", "building_arrows"}, look);
    for (const auto& [name, look] : o.particles) visit({"particles.json", name}, look);
    for (const auto& [sides, look] : tables.map.designIndicators.arrows)
        visit({"map.json", "design_indicators"}, look);
    visit({"map.json", "design_indicators"}, tables.map.designIndicators.start);
    visit({"residents.json"}, tables.residents.look);
    visit({"cars.json"}, tables.cars.look);
}

class Comparison {
public:
    Comparison(const std::filesystem::path& contract, TableReport& report)
        : _files(readRecipe(contract / "files.json")),
          _skeletons(entriesOf(readRecipe(contract / "skeletons.json"))),
          _report(report) {}

    void expectIn(const char* kind, const std::string& name, const Owner& owner) {
        if (!entries(kind).contains(name)) refuse(owner, name);
    }
    void check(const Owner& owner, const quarlo::LayerDescription& layer) {
        if (const auto* skeleton = std::get_if<quarlo::SkeletonLayer>(&layer.kind)) {
            checkSkeleton(owner, *skeleton);
        } else if (const auto* image = std::get_if<quarlo::ImageLayer>(&layer.kind)) {
            expectIn("images", image->texture, owner);
        } else if (const auto* animation = std::get_if<quarlo::FrameAnimationLayer>(&layer.kind)) {
            expectIn("frame_animations", animation->file, owner);
        } else if (const auto* particle = std::get_if<quarlo::ParticleLayer>(&layer.kind)) {
            expectIn("particles", particle->file, owner);
        }
    }

private:
    using Entries = std::map<std::string, json>;

    const Entries& entries(const std::string& kind) {
        const auto known = _sections.find(kind);
        return known != _sections.end() ? known->second
                                        : _sections.emplace(kind, entriesOf(_files.at(kind))).first->second;
    }
    void refuse(const Owner& owner, const std::string& name) {
        _report.push_back({owner.file, owner.id, "", "art/contract doesn't name " + name});
    }
    void checkSkeleton(const Owner& owner, const quarlo::SkeletonLayer& skeleton) {
        const auto found = _skeletons.find(skeleton.file);
        if (found == _skeletons.end()) return refuse(owner, skeleton.file);
        const json& wanted = found->second;
        const std::string within = " in " + skeleton.file;

        if (skeleton.atlas && wanted.value("atlas", "") != *skeleton.atlas)
            refuse(owner, "the atlas " + *skeleton.atlas + within);
        for (const auto& [name, animation] : skeleton.animations) {
            if (!wanted.at("animations").contains(animation))
                refuse(owner, "the animation " + animation + within);
        }
        const auto skins = wanted.value("skins", std::set<std::string>());
        if (!skeleton.skin.empty() && !skins.contains(skeleton.skin))
            refuse(owner, "the skin " + skeleton.skin + within);
    }

    json _files;
    Entries _skeletons;
    std::map<std::string, Entries> _sections;
    TableReport& _report;
};

}  // namespace

void compareWithArt(const GameTables& tables, const std::filesystem::path& contract, TableReport& report) {
    Comparison art(contract, report);
    visitDrawables(tables, [&](const Owner& owner, const quarlo::DrawableDescription& look) {
        for (const quarlo::LayerDescription& layer : look.layers) art.check(owner, layer);
    });
    for (const auto& [key, music] : tables.audio.music)
        art.expectIn("sounds", music.filename, {"audio.json", key});
    for (const auto& [key, sound] : tables.audio.sounds)
        art.expectIn("sounds", sound.filename, {"audio.json", key});
    for (const auto& [key, font] : tables.assets.fonts) art.expectIn("fonts", font, {"assets.json", key});
    const BillboardStyles& billboards = tables.social.billboards;
    for (const std::string& font : billboards.fonts)
        art.expectIn("fonts", billboards.fontDir + font, {"social.json", "billboards"});
    for (const auto& [mood, picture] : tables.social.mood.textures)
        art.expectIn("images", picture, {"social.json", mood});
    for (const QuestRow& quest : tables.quests.quests)
        art.expectIn("images", quest.icon, {quest.file, quest.id});
    for (const Chapter& chapter : tables.book.chapters)
        art.expectIn("images", chapter.image, {"book/chapters.json", chapter.id});
}

}  // namespace townhall
