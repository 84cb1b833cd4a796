#include "pelk/particles/ParticleSystem.h"

#include "pelk/scene/Painter.h"
#include "pelk/time/Clock.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <numbers>
#include <random>
#include <vector>

namespace pelk {

namespace {

constexpr double radians = std::numbers::pi / 180;
// Seconds. A damaged recipe may ask for less, and so for more particles than anybody could count.
constexpr double shortestLife = 0.01;

/// Everything about a particle's flight is settled when it starts: where it is follows from its age alone,
/// however many frames were drawn meanwhile.
struct Particle {
    double born = 0, lifespan = 0;
    Vec2 start, velocity, gravity;
    double startSize = 0, finishSize = 0;
    double startRotation = 0, finishRotation = 0;
    std::array<float, 4> startColor{}, finishColor{};

    [[nodiscard]] Transform place(double age) const {
        const double part = age / lifespan;
        const Vec2 loc = start + velocity * age + gravity * (age * age / 2);
        const double size = std::lerp(startSize, finishSize, part);
        const double angle = std::lerp(startRotation, finishRotation, part) * radians;
        const double x = std::cos(angle) * size, y = std::sin(angle) * size;
        return {x, y, -y, x, loc.x, loc.y};
    }

    [[nodiscard]] Color color(double age) const {
        const auto part = static_cast<float>(age / lifespan);
        const auto channel = [&](std::size_t i) { return std::lerp(startColor[i], finishColor[i], part); };
        const float alpha = channel(3);
        return {channel(0) * alpha, channel(1) * alpha, channel(2) * alpha, alpha};
    }
};

std::uint32_t nextSeed() {
    static std::uint32_t seed = 0;
    return ++seed;
}

}  // namespace

struct ParticleSystem::State {
    ParticleRecipe recipe;
    std::vector<Particle> particles;  // the eldest first
    std::minstd_rand random{nextSeed()};

    double end = 0;       // of the sending
    double lastTime = 0;  // up to which particles were sent out
    double untilNext = 0;
    Vec2 lastLoc;

    [[nodiscard]] double pick(Spread spread) {
        return spread.middle + spread.variance * std::uniform_real_distribution(-1.0, 1.0)(random);
    }

    [[nodiscard]] std::array<float, 4> pickColor(const std::array<Spread, 4>& color) {
        std::array<float, 4> picked{};
        for (std::size_t i = 0; i < picked.size(); ++i) {
            picked[i] = std::clamp(static_cast<float>(pick(color[i])), 0.0f, 1.0f);
        }
        return picked;
    }

    void send(double time, const Transform& emitter) {
        const double scale = std::hypot(emitter.a, emitter.b);
        const double angle = pick(recipe.angle) * radians, speed = pick(recipe.speed);
        const Vec2 offset{pick({0, recipe.area.x}), pick({0, recipe.area.y})};
        const Vec2 ahead = emitter(Vec2{std::cos(angle), std::sin(angle)} * speed) - emitter({});
        const double rotation = pick(recipe.startRotation);
        particles.push_back({.born = time,
                             .lifespan = std::max(pick(recipe.lifespan), shortestLife),
                             .start = emitter(offset),
                             .velocity = ahead,
                             .gravity = recipe.gravity * scale,
                             .startSize = std::max(pick(recipe.startSize), 0.0) * scale,
                             .finishSize = std::max(pick(recipe.finishSize), 0.0) * scale,
                             .startRotation = rotation,
                             .finishRotation = pick(recipe.finishRotation),
                             .startColor = pickColor(recipe.startColor),
                             .finishColor = pickColor(recipe.finishColor)});
    }

    /// Sends out what was due since the last picture, from the places that the emitter has passed.
    void sendUntil(double now, Transform emitter) {
        const Vec2 loc{emitter.tx, emitter.ty};
        const double interval = std::max(recipe.lifespan.middle, shortestLife) / recipe.mostParticles;
        const double longest = recipe.lifespan.middle + recipe.lifespan.variance;
        // After a long time out of sight, only those matter that can still be seen.
        if (now - lastTime > longest) {
            lastTime = now - longest;
            untilNext = 0;
        }
        const double due = std::min(now, end), span = due - lastTime;
        if (span <= 0) return;
        while (untilNext < span) {
            const double part = untilNext / span;
            emitter.tx = std::lerp(lastLoc.x, loc.x, part);
            emitter.ty = std::lerp(lastLoc.y, loc.y, part);
            if (particles.size() < particles.capacity()) send(lastTime + untilNext, emitter);
            untilNext += interval;
        }
        untilNext -= span;
        lastTime = due;
        lastLoc = loc;
    }

    void bury(double now) {
        std::erase_if(particles, [now](const Particle& p) { return now - p.born >= p.lifespan; });
    }
};

ParticleSystem::ParticleSystem(const ParticleRecipe& recipe) : _state(std::make_unique<State>()) {
    _inheritsColor = false;
    setBlend(recipe.blend);
    _state->recipe = recipe;
    _state->particles.reserve(recipe.mostParticles);
}

ParticleSystem::~ParticleSystem() = default;

void ParticleSystem::setAngleRange(double min, double max) {
    _state->recipe.angle = {(min + max) / 2, std::abs(max - min) / 2};
}

void ParticleSystem::setDuration(double seconds) { _state->recipe.duration = seconds; }

void ParticleSystem::startEmitting() {
    const double now = clock().elapsed(), duration = _state->recipe.duration;
    if (now >= _state->end) {
        _state->lastTime = now;
        _state->untilNext = 0;
        _state->lastLoc = worldToModel(emitter.getWorldLoc());
    }
    _state->end = duration > 0 ? now + duration : std::numeric_limits<double>::infinity();
}

void ParticleSystem::stopEmitting() { _state->end = std::min(_state->end, clock().elapsed()); }
void ParticleSystem::clear() { _state->particles.clear(); }

void ParticleSystem::draw(Painter& painter) const {
    const double now = clock().elapsed();
    _state->bury(now);
    _state->sendUntil(now, getWorldTransform().inverse() * emitter.getWorldTransform());
    if (!getDeck()) return;
    for (const Particle& particle : _state->particles) {
        const double age = now - particle.born;
        if (age >= particle.lifespan) continue;
        painter.push(particle.place(age), particle.color(age));
        getDeck()->draw(painter, 0);
        painter.pop();
    }
}

}  // namespace pelk
