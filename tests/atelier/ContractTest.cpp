#include "atelier/check/Contract.h"

#include "atelier/bake/Atlas.h"
#include "atelier/bake/Skeleton.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

namespace atelier {
namespace {

using testing::UnorderedElementsAre;

constexpr const char* noFiles =
    R"({"images": {}, "atlases": {}, "particles": {}, "sounds": {}, "fonts": {}, "frame_animations": {}})";

class ContractTest : public testing::Test {
protected:
    ContractTest() : _folder(std::filesystem::path(testing::TempDir()) / "contract_test") {
        std::filesystem::remove_all(_folder);
    }
    ~ContractTest() override { std::filesystem::remove_all(_folder); }

    std::vector<std::string> missing(const std::string& skeletons, const std::string& files = noFiles) const {
        writeWhole(_folder / "contract/skeletons.json", skeletons);
        writeWhole(_folder / "contract/files.json", files);
        return findMissing(_folder / "contract", _folder / "bundle");
    }

    std::filesystem::path _folder;
    BundleWriter _bundle{_folder / "bundle", {standardClass}};
};

TEST_F(ContractTest, NamesMustAgreeLetterForLetter) {
    Skeleton house;
    house.add(Slot{.name = "roof", .attachment = "red"})
        .add(Slot{.name = "_text-TITLE[fs_20]-c"})
        .dress("roof", "red", {.width = 10, .height = 10});
    house.animation("Idle");
    _bundle.write("house.json", house.toJson());
    bakeAtlas(_bundle, "page.atlas", AtlasFormat::regions, {{"red", {0, 0, 10, 10}, [](Pen&) {}}});
    const std::string layout = _folder / "ui/menu.layout";
    writeWhole(layout, "");
    EXPECT_THAT(missing(R"({"ui/menu.json": {}})"), UnorderedElementsAre("ui/menu.json (" + layout + ")"));

    EXPECT_THAT(
        missing(R"({"house.json": {"atlas": "page.atlas", "animations": {"idle": "", "Idle": ""},
                            "skins": ["default", "winter"],
                            "slots": {"roof": "image", "Roof": "image", "TITLE": "text: name", "TIT": "text: no"},
                            "attachments": {"roof": "blue"}}})"),
        UnorderedElementsAre("house.json: animation idle", "house.json: skin winter", "house.json: slot Roof",
                             "house.json: slot TIT", "house.json: attachment blue on slot roof"));
}

TEST_F(ContractTest, FamiliesStandForAllTheirFiles) {
    Skeleton duck;
    duck.animation("drive");
    _bundle.write("floats/duck.json", duck.toJson());
    _bundle.write("icons/icon_a.png", "a picture");

    EXPECT_THAT(
        missing(
            R"({"floats": {"animations": {"drive": ""},
                            "each": {"floats/duck.json": {}, "floats/cake.json": {},
                                     "floats/../floats/duck.json": {"animations": {"quack": ""}}}}})",
            R"({"images": {"icons/icon_{}.png": {"each": ["a", "b"]}}, "atlases": {}, "particles": {}, "sounds": {},
                            "fonts": {"fonts/round.ttf": {}}, "frame_animations": {}})"),
        UnorderedElementsAre("floats/cake.json", "floats/../floats/duck.json: animation quack",
                             "icons/icon_b.png", "fonts/round.ttf"));
}

TEST_F(ContractTest, PicturesOfASkeletonMustBeBakedToo) {
    Skeleton house;
    house.add(Slot{.name = "roof"}).dress("roof", "red", {.width = 10, .height = 10});
    _bundle.write("house.json", house.toJson());
    EXPECT_THAT(missing(R"({"house.json": {"animations": {}}})"),
                UnorderedElementsAre("house.json: picture red"));
}

}  // namespace
}  // namespace atelier
