#pragma once

#include "quarlo/ui/elements/ListDataAdapter.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/config/book.h"

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// The row below the magazine: a tile for each chapter, with its number and stars. A tap leads there.
class BookChapterScrollAdapter : public quarlo::ListDataAdapter {
public:
    explicit BookChapterScrollAdapter(std::function<void(int chapter)> open) : _open(std::move(open)) {}

    /// The row begins anew, with one tile for each of these.
    void setElements(const std::vector<Chapter>& chapters);
    /// After another chapter was won, opened or brought on the pages.
    void updateChapterStates() { refreshElements(); }
    void updateChapterState(quarlo::Rig& tile, int chapter) const;

    [[nodiscard]] double getElementLength(std::size_t) const override;

private:
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& kind) override;
    void fillElement(quarlo::UIElement& element, std::size_t index) override;

    std::function<void(int chapter)> _open;
};

}  // namespace vandrel
