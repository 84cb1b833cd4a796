#pragma once

#include "quarlo/map/GameObject.h"

#include <memory>

namespace vandrel {

/// A bar over something on the map that fills from the left.
class ProgressOverlay : public quarlo::GameObject, public std::enable_shared_from_this<ProgressOverlay> {
public:
    static constexpr pelk::Size FILLER_SIZE{240, 50};

    struct Look {
        const char* id;
        const char* background;
        const char* filler;
        double backgroundHeight, fillerHeight;  ///< of their middles, above the owner
        const char* icon = nullptr;             ///< left of the bar
    };
    ProgressOverlay(std::shared_ptr<pelk::Layer> layer, const Look& look);

    /// From 0 to 1.
    virtual void setProgress(double progress);
    [[nodiscard]] double getProgress() const { return _progress; }

private:
    double _fillerHeight;
    double _progress = 0;
    std::shared_ptr<pelk::ScissorRect> _filled = std::make_shared<pelk::ScissorRect>();
};

}  // namespace vandrel
