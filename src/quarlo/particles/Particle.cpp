/*
 * Runs one particle system at a time under `prop`, which serves as the emitter's parent and
 * decides visibility. load() prepares a system but does not start it; start() puts it and the prop
 * on the layer, and stop() takes both off. Until a load succeeds, the other calls do nothing to
 * the system.
 */
#include "quarlo/particles/Particle.h"

#include "quarlo/particles/ParticleFiles.h"
#include "quarlo/system/DeckService.h"

namespace quarlo {

bool Particle::load(const std::string& file) {
    const std::shared_ptr<const pelk::ParticleRecipe> recipe = particleFiles().load(file);
    if (!recipe) return false;
    const std::shared_ptr<ImageDeck> deck = deckService().deckForImage(recipe->texture);
    deck->setRect(pelk::Rect::centered({1, 1}));

    // The old system must leave the layer before its pointer is replaced. A failed load returns
    // earlier and leaves the current effect running.
    stop();
    _system = std::make_shared<pelk::ParticleSystem>(*recipe);
    _system->setDeck(deck);
    _system->setPriority(prop.getPriority());
    _system->setVisibilityParent(&prop);
    _system->emitter.setParent(&prop);
    return true;
}

void Particle::setEmitterAngle(double min, double max) {
    if (_system) _system->setAngleRange(min, max);
}

void Particle::setDuration(double seconds) {
    if (_system) _system->setDuration(seconds);
}

void Particle::setPriority(double priority) {
    prop.setPriority(priority);
    if (_system) _system->setPriority(priority);
}

void Particle::start() {
    if (!_system) return;
    _layer->insert(*_system);
    _layer->insert(prop);
    startEmitting();
}

void Particle::startEmitting() {
    if (_system) _system->startEmitting();
}

void Particle::stopEmitting() {
    if (_system) _system->stopEmitting();
}

void Particle::stop() {
    if (!_system) return;
    stopEmitting();
    _system->clear();
    _layer->remove(*_system);
    _layer->remove(prop);
}

}  // namespace quarlo
