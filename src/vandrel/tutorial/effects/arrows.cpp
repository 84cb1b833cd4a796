#include "vandrel/tutorial/effects/arrows.h"

#include "pelk/time/Timer.h"
#include "vandrel/config/reading/TableRow.h"
#include "vandrel/game/base/inThisCity.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/bubbles/ArrowPointer.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/structures/Building.h"

#include <list>
#include <memory>

namespace vandrel {
namespace {

class ScreenArrows : public StepEffect {
public:
    ScreenArrows(const ArrowSettings& settings, StepStage& stage) : _settings(settings), _stage(stage) {
        if (settings.reminder)
            _reminding = pelk::every(settings.reminder->seconds, [this] { remind(*_settings.reminder); });
        if (settings.arrow) point(*settings.arrow, settings.delay);
    }
    ScreenArrows(const ScreenArrows&) = delete;
    ScreenArrows& operator=(const ScreenArrows&) = delete;

    void follow() override {
        for (ScreenArrow& arrow : _arrows) _stage.givesWay ? arrow.hide() : arrow.follow();
    }

private:
    void point(const ScreenArrowSettings& arrow, double delay) {
        if (delay <= 0) return void(_arrows.emplace_back(arrow));
        _pointing = pelk::performAfterDelay(delay, [this, arrow] { _arrows.emplace_back(arrow); });
    }
    void remind(const ReminderSettings& reminder) {
        if (_stage.isDone()) return _reminding.stop();
        if (_stage.givesWay) return;
        HelperLady& helper = *_stage.helper;
        if (reminder.bubble && !helper.isElementVisible() && helper.canShow()) show(*reminder.bubble, helper);
        if (reminder.arrow && _arrows.empty()) point(*reminder.arrow, reminder.arrowDelay);
    }

    ArrowSettings _settings;
    StepStage& _stage;
    std::list<ScreenArrow> _arrows;
    pelk::Timer _pointing, _reminding;
};

class MapArrow : public StepEffect {
public:
    explicit MapArrow(std::shared_ptr<ArrowPointer> arrow) : _arrow(std::move(arrow)) { _arrow->show(); }
    ~MapArrow() override {
        _arrow->hide();
        constexpr double farewell = 0.5;  // longer than it takes to leave
        pelk::performAfterDelay(farewell, inThisCity([arrow = _arrow] { arrow->destroy(); }));
    }
    MapArrow(const MapArrow&) = delete;
    MapArrow& operator=(const MapArrow&) = delete;

private:
    std::shared_ptr<ArrowPointer> _arrow;
};

}  // namespace

static void readFields(TableRow& row, ScreenArrowSettings& arrow) {
    row.require("rig", arrow.layout);
    row.read({{"offset", arrow.offset}, {"method", arrow.method}, {"ui_link", arrow.link}});
    if (!arrow.link.empty() && arrow.link.size() != 2) row.refuse("ui_link", "names no element and its slot");
}

static void readFields(TableRow& row, ReminderSettings& reminder) {
    row.require("timer", reminder.seconds);
    row.read({{"popup", reminder.bubble}, {"arrow", reminder.arrow}, {"arrow_timer", reminder.arrowDelay}});
    if (reminder.seconds <= 0) row.refuse("timer", "must be above 0");
}

void readFields(TableRow& row, ArrowSettings& settings) {
    row.read({{"arrow", settings.arrow}, {"arrow_timer", settings.delay}, {"reminder", settings.reminder}});
}

void readFields(TableRow& row, MapArrowSettings& settings) {
    row.read({{"map_object_arrow_position", settings.cell},
              {"map_object_arrow_rig", settings.look},
              {"arrow_pointer_priority", settings.priority},
              {"map_object_arrow_offset", settings.offset},
              {"map_object_arrow_at_sign", settings.pointsAtSign},
              {"force_fun_on_structure", settings.fillsFun}});
}

StepEffectPointer pointOnScreen(const ArrowSettings& settings, StepStage& stage) {
    if (!settings.arrow && !settings.reminder) return nullptr;
    return std::make_unique<ScreenArrows>(settings, stage);
}

StepEffectPointer pointOnMap(const MapArrowSettings& settings, const StepStage& stage) {
    if (!stage.mapArrow) return nullptr;
    constexpr double aboveGround = 1000, unknownGround = 1000000;
    const quarlo::Cell cell = *stage.mapArrow;
    StructureMap& map = getMapController().getMap();
    const std::shared_ptr<quarlo::MapObject> object = map.getObjectOnCell(cell);
    const auto arrow = std::make_shared<ArrowPointer>(
        object ? object->getLayer() : map.getObjectLayer(), object, settings.look, cell,
        dynamic_cast<const Structure*>(object.get()) ? ArrowPointer::Target::structure
                                                     : ArrowPointer::Target::other);
    const double ground = settings.priority.value_or(map.getCellPriority(cell).value_or(unknownGround));
    arrow->setPriority(object ? object->getPriority() + InFront::arrow : ground + aboveGround);
    arrow->setOffset(settings.offset);
    if (settings.pointsAtSign) arrow->sinkWithSigns();
    const auto building = std::dynamic_pointer_cast<Building>(object);
    if (building && settings.fillsFun) building->addFun(building->getFun().maximum);
    return std::make_unique<MapArrow>(arrow);
}

}  // namespace vandrel
