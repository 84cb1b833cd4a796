#include "vandrel/game/map/bubbles/DecayBubble.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"

namespace vandrel {

using quarlo::tr;

DecayBubble::DecayBubble(std::shared_ptr<pelk::Layer> layer,
                         const std::shared_ptr<quarlo::GameObject>& building)
    : BubbleBase(std::move(layer), building, ID, tables().overlays.decayBubble) {}

void DecayBubble::showPopup() {
    screens().showMessage(
        {.title = tr("POPUP_DECAY_BUBBLE_TITLE", "Sad Building"),
         .text =
             tr("POPUP_DECAY_BUBBLE_DESC",
                "The occupants of this building are sad! Run a parade or build some decorations near it to "
                "revitalize them!"),
         .buttons = {{.title = tr("POPUP_DECAY_BUBBLE_OK", "OK"), .skin = Message::Style::red}}});
}

}  // namespace vandrel
