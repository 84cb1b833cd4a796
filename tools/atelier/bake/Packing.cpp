#include "atelier/bake/Packing.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <numeric>

namespace atelier {
namespace {

// What is free of a page, as the largest rectangles that fit; they overlap each other.
class FreeRooms {
public:
    explicit FreeRooms(PixelSize page) : _rooms{{0, 0, page.width, page.height}} {}

    /// As far up as it goes, there in the narrowest room.
    std::optional<PixelPlace> add(PixelSize piece) {
        const Room* best = nullptr;
        for (const Room& room : _rooms) {
            const bool fits = room.right - room.left >= piece.width && room.bottom - room.top >= piece.height;
            const auto rank = [](const Room& r) { return std::pair(r.top, r.right - r.left); };
            if (fits && (!best || rank(room) < rank(*best))) best = &room;
        }
        if (!best) return std::nullopt;
        const PixelPlace place{best->left, best->top};
        take({place.x, place.y, place.x + piece.width, place.y + piece.height});
        return place;
    }

private:
    struct Room {
        int left, top, right, bottom;

        [[nodiscard]] bool meets(const Room& r) const {
            return left < r.right && r.left < right && top < r.bottom && r.top < bottom;
        }
        [[nodiscard]] bool holds(const Room& r) const {
            return left <= r.left && top <= r.top && right >= r.right && bottom >= r.bottom;
        }
    };

    void take(const Room& taken) {
        std::vector<Room> rests;
        for (const Room& room : _rooms) {
            if (!room.meets(taken)) continue;
            const Room around[] = {{room.left, room.top, taken.left, room.bottom},
                                   {taken.right, room.top, room.right, room.bottom},
                                   {room.left, room.top, room.right, taken.top},
                                   {room.left, taken.bottom, room.right, room.bottom}};
            std::ranges::copy_if(around, std::back_inserter(rests),
                                 [](const Room& r) { return r.left < r.right && r.top < r.bottom; });
        }
        std::erase_if(_rooms, [&](const Room& room) { return room.meets(taken); });
        for (const Room& rest : rests) {
            const auto holdsIt = [&](const Room& room) { return room.holds(rest); };
            if (std::ranges::any_of(_rooms, holdsIt)) continue;
            std::erase_if(_rooms, [&](const Room& room) { return rest.holds(room); });
            _rooms.push_back(rest);
        }
    }

    std::vector<Room> _rooms;
};

long areaOf(PixelSize size) { return long(size.width) * size.height; }

/// The page is as high as the pieces need, at most as high as given.
std::optional<Packing> packInto(PixelSize largest, const std::vector<PixelSize>& pieces,
                                const std::vector<size_t>& order, int gap) {
    // Each piece carries the gap to its right and below; the page adds the other half.
    FreeRooms rooms({largest.width - gap, largest.height - gap});
    Packing packing{{largest.width, 0}, std::vector<PixelPlace>(pieces.size())};
    for (const size_t i : order) {
        const auto place = rooms.add({pieces[i].width + gap, pieces[i].height + gap});
        if (!place) return std::nullopt;
        packing.places[i] = {place->x + gap, place->y + gap};
        packing.page.height = std::max(packing.page.height, place->y + pieces[i].height + 2 * gap);
    }
    packing.page.height = (packing.page.height + 3) / 4 * 4;
    return packing;
}

}  // namespace

std::optional<Packing> pack(const std::vector<PixelSize>& pieces, int longestSide, int gap) {
    long area = 0;
    int widest = 1;
    for (const PixelSize piece : pieces) {
        area += areaOf({piece.width + gap, piece.height + gap});
        widest = std::max(widest, piece.width);
    }
    std::vector<size_t> order(pieces.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, std::greater(), [&](size_t i) {
        return std::pair(std::max(pieces[i].width, pieces[i].height), areaOf(pieces[i]));
    });

    std::optional<Packing> best;
    const int narrowest = std::max(widest + 2 * gap, static_cast<int>(std::sqrt(area) * 0.7));
    for (int width = (narrowest + 3) / 4 * 4; width <= longestSide; width += 16) {
        if (best && width > 2 * std::sqrt(area)) break;
        auto packing = packInto({width, longestSide / 4 * 4}, pieces, order, gap);
        if (packing && (!best || areaOf(packing->page) < areaOf(best->page))) best = std::move(packing);
    }
    return best;
}

}  // namespace atelier
