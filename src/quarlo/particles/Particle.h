#pragma once

#include "pelk/particles/ParticleSystem.h"
#include "pelk/scene/Layer.h"

#include <memory>
#include <string>

namespace quarlo {

class Touch;

/// One particle effect on a layer. It follows `prop`, which its owner places, scales and gives a parent.
class Particle {
public:
    explicit Particle(std::shared_ptr<pelk::Layer> layer) : _layer(std::move(layer)) {}
    ~Particle() { stop(); }

    pelk::Prop prop;

    /// `file` is a bundle name. false, and an error, when it is missing or no effect; the effect then stays
    /// empty.
    bool load(const std::string& file);
    /// In degrees.
    void setEmitterAngle(double min, double max);
    /// In seconds, in place of the effect's own.
    void setDuration(double seconds);
    void setScl(double scale) { prop.setScl(scale); }
    void setPriority(double priority);

    void start();
    /// Ends by itself where there is a duration.
    void startEmitting();
    /// Particles that are out live to their end.
    void stopEmitting();
    /// Takes everything away at once.
    void stop();
    /// Effects never take a touch.
    [[nodiscard]] static bool handleTouch(const std::shared_ptr<Touch>& /*touch*/) { return false; }
    /// Showing begins anew.
    void setVisible(bool visible) { visible ? start() : stop(); }

private:
    std::shared_ptr<pelk::Layer> _layer;
    std::shared_ptr<pelk::ParticleSystem> _system;  // none until an effect is loaded
};

}  // namespace quarlo
