#pragma once

#include "quarlo/ui/elements/Rig.h"

#include <functional>
#include <memory>
#include <string>

namespace vandrel {

/// A button in the row of a selected building. It pops in when it shows.
class BottomButton {
public:
    struct Icon {
        std::string picture;
        std::string slot = "icon";
    };
    BottomButton(const char* id, const quarlo::LocalizedString& text, const Icon& icon,
                 std::function<void()> onPress);
    /// A button with a skeleton of its own; `texts` by the tags of that skeleton.
    BottomButton(const char* id, const char* skeleton, std::map<std::string, quarlo::LocalizedString> texts,
                 std::function<void()> onPress);

    /// A disabled one is dim and does nothing.
    void disable() { *_enabled = false; }
    void enable() { *_enabled = true; }
    void show();
    /// It stays as it is until the whole row goes.
    void hide() {}
    [[nodiscard]] const std::shared_ptr<quarlo::Rig>& view() const { return _view; }

private:
    std::shared_ptr<quarlo::Rig> _view;
    std::shared_ptr<bool> _enabled = std::make_shared<bool>(true);
};

/// Plays an animation that swings open within its first second.
void swingOpen(quarlo::Rig& rig, const std::string& animation);

}  // namespace vandrel
