#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/localization/LocalizedString.h"
#include "quarlo/ui/elements/List.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/base/Updated.h"

#include <list>
#include <memory>
#include <string>

namespace vandrel {

/// Says what a parade has picked up: a row for each thing, below the counter of the fun. Its picture flies
/// there from the street.
class PowerupInfoDisplay : public quarlo::EventHandler, public Updated {
public:
    /// Skins of a row.
    struct COLORS {
        static constexpr const char* FUN = "fun";
        static constexpr const char* GREEN = "green";
        static constexpr const char* NO_FUN = "no_fun";
        static constexpr const char* RED = "red";
    };

    struct Info {
        std::string icon;
        quarlo::LocalizedString text;  ///< `${time}` becomes what is left
        std::string color = COLORS::GREEN;
        double seconds = 3;
    };

    PowerupInfoDisplay();

    void show(const std::shared_ptr<pelk::Layer>& layer);
    /// Rows go with it, also those whose pictures still fly.
    void hide();

    /// Below the rows of before.
    void addInfo(const Info& info);
    /// `from`: where it lies on the map's layer.
    void flyFrom(pelk::Vec2 from, const Info& info);

    void update(double seconds) override;
    void handleEvent(const quarlo::Event& event) override;

private:
    struct Row {
        std::shared_ptr<quarlo::Rig> element;
        Info info;
        double secondsLeft;
        int shownSeconds = -1;
    };
    struct Flight {
        std::shared_ptr<quarlo::UIElement> picture;
        Info info;
        double seconds;
    };
    void dismiss(const Row& row);
    /// Where the next row comes.
    [[nodiscard]] pelk::Vec2 getListPos() const;
    static void showTimeLeft(Row& row);

    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::List> _list;
    std::list<Row> _rows;
    std::list<Flight> _flights;
};

}  // namespace vandrel
