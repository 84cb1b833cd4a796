#pragma once

#include "pelk/text/TextBox.h"

namespace quarlo {

/// The text of a skeleton's slot.
class SlotTextBox : public pelk::TextBox {
public:
    /// Raises it above other slots of its skeleton.
    double extraPriority = 0;
};

}  // namespace quarlo
