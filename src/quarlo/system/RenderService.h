#pragma once

#include "quarlo/system/FrameBuffer.h"
#include "quarlo/system/LoadingScreen.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

using LayerList = std::vector<std::shared_ptr<pelk::Layer>>;

/// Decides what the screen shows: layers without a name are the world and are drawn into the main frame
/// buffer; named ones are the interface and stand above it, in the order of their names. Above all that come
/// the loading screen and the system layer.
class RenderService {
public:
    static constexpr const char* kClassName = "quarlo.system.RenderService";
    struct EVENTS {
        static constexpr const char* StartLoading = "start_loading";
        static constexpr const char* FinishLoading = "finish_loading";
    };

    explicit RenderService(std::vector<std::string> hudOrder = {"HUD", "WINDOW", "DIALOG", "DEBUG"});
    ~RenderService();
    RenderService(const RenderService&) = delete;
    RenderService& operator=(const RenderService&) = delete;

    /// From here until the first `hideLoadingScreen` the game counts as loading.
    void createWindow(pelk::Size size);
    [[nodiscard]] pelk::Size getWindowSize() const { return _windowSize; }
    /// A layer unit is a window pixel; the origin is the window's middle, y grows upwards.
    [[nodiscard]] const std::shared_ptr<const pelk::Viewport>& getViewport() const { return _viewport; }
    [[nodiscard]] std::shared_ptr<pelk::Layer> createLayer(std::string name = {}) const;

    void initializeMainFrameBuffer();
    [[nodiscard]] const std::shared_ptr<FrameBuffer>& getMainFrameBuffer() const { return _mainFrameBuffer; }
    /// The last buffer of the list that is shown; nullptr when there is none.
    [[nodiscard]] std::shared_ptr<FrameBuffer> getTopFrameBuffer() const;
    /// false when it is in the list already.
    bool addFrameBuffer(const std::shared_ptr<FrameBuffer>& buffer);
    /// Whether it was in the list.
    bool removeFrameBuffer(const std::shared_ptr<FrameBuffer>& buffer);

    /// The world's buffers keep their last pictures, which stay on the screen and cost nothing. Those of the
    /// interface are drawn as usual.
    void setWorldStill(bool still);

    void setLayers(LayerList layers);
    void addLayers(const LayerList& layers);
    /// Removes every layer whose name one of the given ones has.
    void removeLayers(const LayerList& layers);
    /// These two show with the next change of the tables.
    void addLayer(std::shared_ptr<pelk::Layer> layer) { _layers.push_back(std::move(layer)); }
    /// Whether it was in the list.
    bool removeLayer(const std::shared_ptr<pelk::Layer>& layer);
    /// The first layer of that name; nullptr when there is none.
    [[nodiscard]] std::shared_ptr<pelk::Layer> getLayer(const std::string& name) const;
    [[nodiscard]] const LayerList& getLayers() const { return _layers; }
    /// What the main frame buffer captures: the world.
    [[nodiscard]] const LayerList& getRenderTable() const { return _mainFrameBuffer->getRenderTable(); }
    /// Stands above everything, for messages of the system and tools; whatever is on it may always be
    /// touched.
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getSystemLayer() const { return _systemLayer; }

    void showLoadingScreen(const std::string& texture, const std::optional<Spinner>& spinner = {});
    void hideLoadingScreen();
    [[nodiscard]] bool isLoading() const { return _loading.has_value(); }
    /// nullptr while nothing loads.
    [[nodiscard]] std::shared_ptr<pelk::Layer> getLoadingLayer() const;

private:
    [[nodiscard]] std::optional<std::size_t> bandOf(const pelk::Layer& layer) const;
    void buildTables();

    std::vector<std::string> _hudOrder;
    pelk::Size _windowSize;
    std::shared_ptr<const pelk::Viewport> _viewport;
    std::shared_ptr<FrameBuffer> _mainFrameBuffer;
    std::vector<std::shared_ptr<FrameBuffer>> _buffers;
    bool _worldIsStill = false;
    LayerList _layers;
    std::shared_ptr<pelk::Layer> _systemLayer;
    std::optional<LoadingScreen> _loading;
    LayerList _shown;  // what the renderer's tables point to
};

[[nodiscard]] RenderService& renderService();

}  // namespace quarlo
