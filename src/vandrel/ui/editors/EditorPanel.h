#pragma once

#include "pelk/base/geometry.h"
#include "pelk/text/TextBox.h"
#include "quarlo/base/GameLoop.h"
#include "quarlo/map/Cell.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

class Structure;

/// What the editors of missions share: keys that do something to the cell under the pointer, and a text that
/// tells of them.
class EditorPanel {
public:
    struct Key {
        std::string key;
        std::function<void()> press;
    };
    /// `describe` is asked every frame. A key that is listed twice does both things.
    EditorPanel(pelk::Color color, std::vector<Key> keys, std::function<std::string()> describe);

    [[nodiscard]] static quarlo::Cell cellUnderPointer();
    /// nullptr where no building stands.
    [[nodiscard]] static std::shared_ptr<Structure> buildingUnderPointer();

private:
    void update();

    std::vector<Key> _keys;
    std::function<std::string()> _describe;
    pelk::TextBox _text;
    quarlo::GameLoop _loop;
};

}  // namespace vandrel
