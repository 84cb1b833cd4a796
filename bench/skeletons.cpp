#include "allocations.h"
#include "pelk/Platform.h"
#include "pelk/scene/Painter.h"
#include "pelk/skeleton/SkeletonProp.h"
#include "pelk/skeleton/SkeletonReader.h"

#include <chrono>
#include <cstdio>
#include <memory>
#include <vector>

namespace {

constexpr int boneCount = 20;

pelk::Json animatedSkeleton() {
    using pelk::Json;
    const Json ease = {0.4, 0, 0.6, 1};
    Json bones, slots, skin, boneMoves, slotMoves;
    for (int i = 0; i < boneCount; ++i) {
        const std::string bone = "bone" + std::to_string(i), slot = "slot" + std::to_string(i);
        bones.push_back({{"name", bone}, {"x", 10 * i}, {"rotation", 5}});
        if (i > 0) bones.back()["parent"] = "bone" + std::to_string((i - 1) / 3);
        slots.push_back({{"name", slot}, {"bone", bone}, {"attachment", "part"}});
        skin[slot]["part"] = {{"width", 40}, {"height", 30}, {"x", 5}};

        Json rotate, translate;
        for (const double time : {0.0, 0.5, 1.0, 1.5, 2.0}) {
            rotate.push_back({{"time", time}, {"angle", i * time}, {"curve", ease}});
            translate.push_back({{"time", time}, {"x", i * time}, {"y", time}});
        }
        boneMoves[bone] = {{"rotate", rotate}, {"translate", translate}};
        if (i % 4 != 0) continue;
        slotMoves[slot]["color"] = {{{"time", 0}, {"color", "ffffffff"}},
                                    {{"time", 2}, {"color", "ffffff80"}}};
    }
    return {{"bones", bones},
            {"slots", slots},
            {"skins", {{"default", skin}}},
            {"animations", {{"idle", {{"bones", boneMoves}, {"slots", slotMoves}}}}}};
}

using Clock = std::chrono::steady_clock;

/// Milliseconds for a frame, and how often it asks for memory once it has warmed up.
template <class Frame>
void measure(const char* name, Frame frame) {
    constexpr int frames = 300;
    for (int i = 0; i < 10; ++i) frame();
    const std::size_t before = allocations;
    const auto begin = Clock::now();
    for (int i = 0; i < frames; ++i) frame();
    const std::chrono::duration<double, std::milli> spent = Clock::now() - begin;
    std::printf("%s %.3f ms\n", name, spent.count() / frames);
    std::printf("%s_allocations %zu count\n", name, allocations.load() - before);
}

}  // namespace

int main() {
    pelk::Platform platform;
    const pelk::Size window{1136, 640};
    pelk::Layer layer(std::make_shared<pelk::Viewport>(pelk::Viewport{window, window}));
    const auto model = std::make_shared<pelk::SkeletonModel>(
        pelk::readSkeletonData("measured", animatedSkeleton()),
        pelk::Atlas::read("page.png\npart\n xy: 0, 0\n size: 40, 30\n"), std::make_shared<pelk::Texture>());

    std::vector<std::unique_ptr<pelk::SkeletonProp>> skeletons;
    for (int i = 0; i < 1000; ++i) {
        pelk::SkeletonProp& skeleton = *skeletons.emplace_back(std::make_unique<pelk::SkeletonProp>());
        skeleton.init(model);
        skeleton.setAnimation("idle", pelk::Playing::inLoop);
        skeleton.setStartTime(i * 0.01);
        skeleton.start();
        layer.insert(skeleton);
    }
    measure("pose_1000_skeletons", [&] {
        platform.clock.advance(1.0 / 60);
        for (const auto& skeleton : skeletons) skeleton->forceUpdate();
    });

    // The graphics device's part is not counted here.
    pelk::Painter painter;
    const auto draw = [&] {
        platform.clock.advance(1.0 / 60);
        painter.begin(window);
        painter.drawLayer(layer);
    };
    measure("pose_and_draw_1000_skeletons", draw);
    for (const auto& skeleton : skeletons) skeleton->setLoc(5000, 0);
    measure("pass_1000_skeletons_out_of_view", draw);
}
