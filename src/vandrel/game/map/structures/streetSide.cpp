#include "vandrel/game/map/structures/streetSide.h"

#include <algorithm>
#include <vector>

namespace vandrel {

using quarlo::Cell;

std::optional<StreetSide> turnToStreet(Kind kind, Cell cell, const std::function<bool(Cell)>& isStreet) {
    constexpr Cell top{0, 1}, bottom{0, -1}, right{1, 0}, left{-1, 0};
    struct Rule {
        bool decorationsOnly;
        std::vector<Cell> streets;
        StreetSide side;
    };
    constexpr StreetSide inner{3, "inner corner"};
    static const std::vector<Rule> rules = {{true, {top, right}, {3, "corner >"}},
                                            {true, {top, left}, {3, "corner ^"}},
                                            {true, {bottom, right}, {3, "corner v"}},
                                            {true, {bottom, left}, {3, "corner <"}},
                                            {false, {top}, {2, "top"}},
                                            {false, {bottom}, {2, "bottom"}},
                                            {false, {right}, {1, "right"}},
                                            {false, {left}, {1, "left"}},
                                            {true, {top + right}, inner},
                                            {true, {top + left}, inner},
                                            {true, {bottom + right}, inner},
                                            {true, {bottom + left}, inner}};
    for (const Rule& rule : rules) {
        if (rule.decorationsOnly && kind == Kind::stand) continue;
        if (std::all_of(rule.streets.begin(), rule.streets.end(),
                        [&](Cell side) { return isStreet(cell + side); }))
            return rule.side;
    }
    return std::nullopt;
}

}  // namespace vandrel
