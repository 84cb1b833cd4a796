#pragma once

#include "pelk/particles/ParticleRecipe.h"
#include "pelk/scene/Prop.h"

#include <memory>

namespace pelk {

/// Sends out particles and draws each with its deck, stretched to the particle's size. They fly in the
/// system's own frame, so what a moving emitter has sent out stays behind.
class ParticleSystem : public Prop {
public:
    explicit ParticleSystem(const ParticleRecipe& recipe);
    ~ParticleSystem() override;

    /// Where particles come from. Give it a parent and it follows; they grow and speed up with its scale.
    Node emitter;

    /// Angles in degrees that take the place of the recipe's.
    void setAngleRange(double min, double max);
    /// Seconds that take the place of the recipe's.
    void setDuration(double seconds);
    /// Ends by itself where there is a duration.
    void startEmitting();
    /// Particles that are out live to their end.
    void stopEmitting();
    /// Takes away those that are out.
    void clear();

    /// Fingers reach through.
    [[nodiscard]] std::optional<Rect> getBounds() const override { return std::nullopt; }
    void draw(Painter& painter) const override;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace pelk
