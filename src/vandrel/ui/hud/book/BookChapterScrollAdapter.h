#pragma once

#include "quarlo/ui/elements/ListDataAdapter.h"

#include <functional>
#include <memory>
#include <string>

namespace vandrel {

/// The row below the magazine: a tile for each chapter, with its number and stars. A tap leads there.
class BookChapterScrollAdapter : public quarlo::ListDataAdapter {
public:
    explicit BookChapterScrollAdapter(std::function<void(int chapter)> open) : _open(std::move(open)) {}

    [[nodiscard]] static double tileWidth();
    [[nodiscard]] std::size_t getElementCount() const override;
    [[nodiscard]] double getElementLength(std::size_t) const override { return tileWidth(); }

private:
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& kind) override;
    void fillElement(quarlo::UIElement& element, std::size_t index) override;

    std::function<void(int chapter)> _open;
};

}  // namespace vandrel
