#pragma once

#include "quarlo/map/Cell.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

#include <optional>

namespace vandrel {

class FunCircle;

/// Points at a structure or a cell that the player shall find.
class ArrowPointer : public BubbleBase {
public:
    static constexpr const char* ID = "arrow_pointer";
    static constexpr double SCALE_COEFFICIENT = 1.4, MOVE_COEFFICIENT = 100;

    /// Structures get their colours back while an arrow points at them.
    enum class Target { structure, other };
    /// `look`: an arrow of the tables, by its name; an unknown name gives the one that points south.
    ArrowPointer(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& target,
                 const std::string& look = "ftue_arrow_s", std::optional<quarlo::Cell> cell = {},
                 Target kind = Target::structure);
    ~ArrowPointer() override;

    /// For one that points at a sign: those come down further as the camera leaves.
    void sinkWithSigns() { motion().sinking = BubbleMotion::MOVE_COEFFICIENT; }

    void show() override;
    void hide() override;
    void destroy() override;

private:
    Target _kind;
    std::unique_ptr<FunCircle> _funCircle;
};

}  // namespace vandrel
