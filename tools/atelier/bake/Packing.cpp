#include "atelier/bake/Packing.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <numeric>

namespace atelier {
namespace {

// The upper edge of what is packed so far, as steps from left to right; pieces grow it downwards.
class Skyline {
public:
    explicit Skyline(int width) : _width(width), _steps{{0, 0}} {}

    PixelPlace add(PixelSize piece) {
        PixelPlace best{0, INT_MAX};
        for (const Step& step : _steps) {
            if (step.x + piece.width > _width) break;
            const int y = levelUnder(step.x, piece.width);
            if (y < best.y) best = {step.x, y};
        }
        raise(best, piece);
        return best;
    }

private:
    struct Step {
        int x, y;
    };

    int levelUnder(int x, int width) const {
        int level = 0;
        for (size_t i = 0; i < _steps.size() && _steps[i].x < x + width; ++i) {
            const int end = i + 1 < _steps.size() ? _steps[i + 1].x : _width;
            if (end > x) level = std::max(level, _steps[i].y);
        }
        return level;
    }

    void raise(PixelPlace place, PixelSize piece) {
        const int end = place.x + piece.width;
        std::vector<Step> steps;
        int levelAtEnd = 0;
        for (const Step& step : _steps) {
            if (step.x <= end) levelAtEnd = step.y;
            if (step.x < place.x) steps.push_back(step);
        }
        steps.push_back({place.x, place.y + piece.height});
        if (end < _width) steps.push_back({end, levelAtEnd});
        for (const Step& step : _steps) {
            if (step.x > end) steps.push_back(step);
        }
        _steps = std::move(steps);
    }

    int _width;
    std::vector<Step> _steps;
};

}  // namespace

std::optional<Packing> pack(const std::vector<PixelSize>& pieces, int longestSide, int gap) {
    long area = 0;
    int widest = 1;
    for (const PixelSize piece : pieces) {
        area += long(piece.width + gap) * (piece.height + gap);
        widest = std::max(widest, piece.width);
    }
    std::vector<size_t> order(pieces.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) {
        return std::pair(pieces[a].height, pieces[a].width) > std::pair(pieces[b].height, pieces[b].width);
    });

    std::optional<Packing> best;
    const int narrowest = std::max(widest + 2 * gap, static_cast<int>(std::sqrt(area) * 0.7));
    for (int width = (narrowest + 3) / 4 * 4; width <= longestSide; width += 16) {
        // The skyline carries the gap to the right of and below each piece; the page adds the other half.
        Skyline skyline(width - gap);
        Packing packing{{width, 0}, std::vector<PixelPlace>(pieces.size())};
        for (const size_t i : order) {
            const PixelPlace place = skyline.add({pieces[i].width + gap, pieces[i].height + gap});
            packing.places[i] = {place.x + gap, place.y + gap};
            packing.page.height = std::max(packing.page.height, place.y + pieces[i].height + 2 * gap);
        }
        packing.page.height = (packing.page.height + 3) / 4 * 4;
        if (packing.page.height > longestSide) continue;
        const auto size = [](const Packing& p) { return long(p.page.width) * p.page.height; };
        if (!best || size(packing) < size(*best)) best = std::move(packing);
        if (width > 2 * std::sqrt(area)) break;
    }
    return best;
}

}  // namespace atelier
