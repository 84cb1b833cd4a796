#include "pelk/skeleton/AnimationState.h"
#include "pelk/skeleton/SkeletonReader.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <new>
#include <vector>

namespace {
std::size_t allocations = 0;
}
void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

constexpr int kBones = 20;

pelk::Json animatedSkeleton() {
    using pelk::Json;
    const Json ease = {0.4, 0, 0.6, 1};
    Json bones, slots, skin, boneMoves, slotMoves;
    for (int i = 0; i < kBones; ++i) {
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

struct Puppet {
    pelk::SkeletonPose pose;
    pelk::AnimationState state;
};

}  // namespace

int main() {
    const auto data = pelk::readSkeleton("measured", animatedSkeleton());
    std::vector<Puppet> puppets;
    for (int i = 0; i < 1000; ++i) {
        puppets.push_back({pelk::SkeletonPose(data), pelk::AnimationState(data)});
        puppets.back().state.play("idle", pelk::Playing::inLoop);
        puppets.back().state.setTime(i * 0.01);
    }
    const std::size_t before = allocations;
    const auto begin = std::chrono::steady_clock::now();
    constexpr int frames = 300;
    for (int frame = 0; frame < frames; ++frame) {
        for (Puppet& puppet : puppets) {
            puppet.state.advance(1.0 / 60);
            puppet.state.apply(puppet.pose);
            puppet.pose.placeBones();
        }
    }
    const std::chrono::duration<double, std::milli> spent = std::chrono::steady_clock::now() - begin;
    std::printf("pose_1000_skeletons %.3f ms\n", spent.count() / frames);
    std::printf("pose_allocations %zu count\n", allocations - before);
}
