#pragma once

#include "quarlo/serialization/Saved.h"

namespace vandrel {

/// Whether the player wants to hear sounds and music.
class Settings : public quarlo::Saved {
public:
    static constexpr const char* kClassName = "vandrel.game.player.Settings";

    void enableSound(bool on);
    void enableMusic(bool on);
    [[nodiscard]] bool isSoundEnabled() const { return _sound; }
    [[nodiscard]] bool isMusicEnabled() const { return _music; }

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    bool _sound = true, _music = true;
};

}  // namespace vandrel
