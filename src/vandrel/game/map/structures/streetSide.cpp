#include "vandrel/game/map/structures/streetSide.h"

#include <algorithm>
#include <vector>

namespace vandrel {

using quarlo::Cell;

std::optional<int> turnToStreet(Kind kind, Cell cell, const std::function<bool(Cell)>& isStreet) {
    constexpr Cell top{0, 1}, bottom{0, -1}, right{1, 0}, left{-1, 0};
    struct Rule {
        bool decorationsOnly;
        std::vector<Cell> streets;
        int turn;
    };
    static const std::vector<Rule> rules = {
        {true, {top, right}, 3},   {true, {top, left}, 3},      {true, {bottom, right}, 3},
        {true, {bottom, left}, 3}, {false, {top}, 2},           {false, {bottom}, 2},
        {false, {right}, 1},       {false, {left}, 1},          {true, {top + right}, 3},
        {true, {top + left}, 3},   {true, {bottom + right}, 3}, {true, {bottom + left}, 3}};
    for (const Rule& rule : rules) {
        if (rule.decorationsOnly && kind == Kind::stand) continue;
        if (std::all_of(rule.streets.begin(), rule.streets.end(),
                        [&](Cell side) { return isStreet(cell + side); }))
            return rule.turn;
    }
    return std::nullopt;
}

}  // namespace vandrel
