#include "vandrel/config/overlays.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"

namespace vandrel {

static void readFields(TableRow& row, CoinBubbleDescription& bubble) {
    readFields(row, static_cast<quarlo::DrawableDescription&>(bubble));
    row.require("show_percentage", bubble.showPercentage);
}

static void readFields(TableRow& row, MapOverlays& overlays) {
    row.require({{"fun_circle", overlays.funCircle},
                 {"ftue_finger", overlays.ftueFinger},
                 {"coin_bubble", overlays.coinBubble},
                 {"decay_bubble", overlays.decayBubble},
                 {"building_complete", overlays.buildingComplete},
                 {"upgrade_bubble", overlays.upgradeBubble},
                 {"parade_mission_bubble", overlays.paradeMissionBubble},
                 {"chat_bubble", overlays.chatBubble},
                 {"friend_bubble", overlays.friendBubble},
                 {"friend_parade_bubble", overlays.friendParadeBubble},
                 {"fun_bomb_fx_below", overlays.funBombFxBelow},
                 {"fun_bomb_fx_above", overlays.funBombFxAbove},
                 {"collection_text", overlays.collectionText},
                 {"arrow_pointer", overlays.arrowPointer},
                 {"arrow_pointer_fun_circle_scale", overlays.arrowPointerFunCircleScale},
                 {"building_arrows", overlays.buildingArrows}});
}

MapOverlays loadOverlays(TableFolder& tables) { return tables.readSettings<MapOverlays>("overlays.json"); }

}  // namespace vandrel
