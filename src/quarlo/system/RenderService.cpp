/*
 * Keeps the lists of layers and frame buffers and turns them into the two tables that the renderer
 * works from. The setters change a list or a flag and then call `buildTables`, which works out
 * both tables anew. The renderer gets raw pointers, so `_shown` and `_buffers` must own what the
 * tables name. `createWindow` comes first, as it empties both lists and makes the viewport for new
 * layers; `initializeMainFrameBuffer` follows, since the world is drawn only through that buffer.
 */
#include "quarlo/system/RenderService.h"

#include "pelk/Platform.h"
#include "pelk/base/contains.h"
#include "quarlo/base/strings.h"
#include "quarlo/device/System.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "quarlo/touches/TouchInputService.h"

#include <algorithm>

namespace quarlo {
namespace {

constinit const Logger renderServiceLog(RenderService::kClassName);

}  // namespace

RenderService::RenderService(std::vector<std::string> hudOrder) : _hudOrder(std::move(hudOrder)) {}

RenderService::~RenderService() {
    if (!_viewport) return;
    // The renderer's tables hold raw pointers to layers and buffers that this object owns, so they
    // are emptied before the members go.
    pelk::platform().renderer.setBufferTable({});
    pelk::platform().renderer.setScreenTable({});
}

void RenderService::createWindow(pelk::Size size) {
    _layers.clear();
    _buffers.clear();
    _worldIsStill = false;
    if (!_viewport) {
        _windowSize = size;
        renderServiceLog.info("Created Window", size.width, size.height);
    }
    const pelk::Size system = quarlo::system().getScreenSize();
    renderServiceLog.debug("System size", system.width, system.height);
    renderServiceLog.debug("Viewport size", _windowSize.width, _windowSize.height);
    // Layers take `_viewport` when they are made, so it must be replaced before the two
    // `createLayer` calls below.
    _viewport = std::make_shared<const pelk::Viewport>(pelk::Viewport{_windowSize, _windowSize});
    _loading.emplace(createLayer());
    _systemLayer = createLayer();
    _systemLayer->allTouches = true;
    buildTables();
}

std::shared_ptr<pelk::Layer> RenderService::createLayer(std::string name) const {
    return std::make_shared<pelk::Layer>(_viewport, std::move(name));
}

void RenderService::initializeMainFrameBuffer() {
    _mainFrameBuffer = std::make_shared<FrameBuffer>(_windowSize);
    // `_mainFrameBuffer` is set already, so the rebuild in here gives it the world's layers at
    // once.
    addFrameBuffer(_mainFrameBuffer);
}

std::shared_ptr<FrameBuffer> RenderService::getTopFrameBuffer() const {
    const auto top = std::find_if(_buffers.rbegin(), _buffers.rend(),
                                  [](const auto& buffer) { return !buffer->isOffscreen(); });
    return top == _buffers.rend() ? nullptr : *top;
}

bool RenderService::addFrameBuffer(const std::shared_ptr<FrameBuffer>& buffer) {
    if (pelk::contains(_buffers, buffer)) return false;
    _buffers.push_back(buffer);
    buildTables();
    return true;
}

bool RenderService::removeFrameBuffer(const std::shared_ptr<FrameBuffer>& buffer) {
    const bool found = std::erase(_buffers, buffer) > 0;
    buildTables();
    return found;
}

void RenderService::setWorldStill(bool still) {
    _worldIsStill = still;
    buildTables();
}

void RenderService::setLayers(LayerList layers) {
    _layers = std::move(layers);
    buildTables();
}

void RenderService::addLayers(const LayerList& layers) {
    _layers.insert(_layers.end(), layers.begin(), layers.end());
    buildTables();
}

void RenderService::removeLayers(const LayerList& layers) {
    // Names are compared, not pointers: one unnamed layer among the given ones takes out the whole
    // world.
    std::erase_if(_layers, [&](const auto& stored) {
        return std::any_of(layers.begin(), layers.end(),
                           [&](const auto& given) { return given->name == stored->name; });
    });
    buildTables();
}

bool RenderService::removeLayer(const std::shared_ptr<pelk::Layer>& layer) {
    const auto found = std::find(_layers.begin(), _layers.end(), layer);
    if (found == _layers.end()) return false;
    // The renderer may still hold this layer until the next rebuild. Until then `_shown` keeps a
    // named one alive, and the main frame buffer's table an unnamed one.
    _layers.erase(found);
    return true;
}

std::shared_ptr<pelk::Layer> RenderService::getLayer(const std::string& name) const {
    const auto found = std::find_if(_layers.begin(), _layers.end(),
                                    [&name](const auto& layer) { return layer->name == name; });
    return found == _layers.end() ? nullptr : *found;
}

/// Where a named layer stands, lowest first. A name that differs in case only comes before all others.
std::optional<std::size_t> RenderService::bandOf(const pelk::Layer& layer) const {
    const auto exact = std::find(_hudOrder.begin(), _hudOrder.end(), layer.name);
    // The added 1 leaves 0 free for names that differ in case. With the default order "HUD" gives
    // 1, "DEBUG" 4, "hud" 0 and "MAP" nothing.
    if (exact != _hudOrder.end()) return 1 + static_cast<std::size_t>(exact - _hudOrder.begin());
    const bool similar = std::any_of(_hudOrder.begin(), _hudOrder.end(), [&](const std::string& name) {
        return toLower(name) == toLower(layer.name);
    });
    return similar ? std::optional<std::size_t>(0) : std::nullopt;
}

void RenderService::buildTables() {
    LayerList world;
    std::vector<std::pair<std::size_t, std::shared_ptr<pelk::Layer>>> interface;
    for (const auto& layer : _layers) {
        if (layer->name.empty()) {
            world.push_back(layer);
        } else if (const auto band = bandOf(*layer)) {
            interface.emplace_back(*band, layer);
        } else {
            // The layer stays in `_layers` without being drawn, and the warning returns with each
            // rebuild.
            renderServiceLog.warn("No layer category available with name \"" + layer->name + "\"");
        }
    }
    // Only the bands are compared and the sort is stable, so layers of one band keep their order
    // in `_layers`.
    std::stable_sort(interface.begin(), interface.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    // Without a main frame buffer the unnamed layers go nowhere until a later rebuild finds one.
    if (_mainFrameBuffer) _mainFrameBuffer->setRenderTable(std::move(world));

    _shown.clear();
    std::vector<pelk::FrameBuffer*> buffers;
    for (const auto& buffer : _buffers) {
        buffer->getBuffer()->setStill(_worldIsStill && buffer->isPartOfWorld());
        // Offscreen buffers belong in this table too; only their layers are kept out of `_shown`.
        buffers.push_back(buffer->getBuffer().get());
        if (!buffer->isOffscreen()) _shown.push_back(buffer->getLayer());
    }
    for (const auto& entry : interface) _shown.push_back(entry.second);
    if (_loading) _shown.push_back(_loading->layer());
    if (_systemLayer) _shown.push_back(_systemLayer);

    std::vector<pelk::Layer*> screen;
    for (const auto& layer : _shown) screen.push_back(layer.get());
    pelk::platform().renderer.setBufferTable(std::move(buffers));
    pelk::platform().renderer.setScreenTable(std::move(screen));
}

void RenderService::showLoadingScreen(const std::string& texture, const std::optional<Spinner>& spinner) {
    events().fire(EVENTS::StartLoading);
    // `emplace` destroys an earlier loading screen, whose layer lives on in `_shown` until the
    // rebuild.
    _loading.emplace(createLayer(), _windowSize, texture, spinner);
    buildTables();
    touchInputService().disableForLoading(true);
}

void RenderService::hideLoadingScreen() {
    _loading.reset();
    buildTables();
    touchInputService().disableForLoading(false);
    // Fired last, so that listeners find `isLoading()` false and the tables rebuilt.
    // `StartLoading` is the opposite: it is fired before anything changes.
    events().fire(EVENTS::FinishLoading);
}

std::shared_ptr<pelk::Layer> RenderService::getLoadingLayer() const {
    return _loading ? _loading->layer() : nullptr;
}

}  // namespace quarlo
