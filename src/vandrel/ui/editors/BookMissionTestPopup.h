#pragma once

#include "vandrel/ui/popups/Popup.h"

#include <string>
#include <vector>

namespace vandrel {

/// Starts any mission of the book without the book. For developers.
class BookMissionTestPopup : public Popup {
public:
    static constexpr const char* kClassName = "vandrel.ui.popups.BookMissionTestPopup";

    BookMissionTestPopup();

private:
    void move(int steps);
    void play();

    std::vector<std::string> _files;
    std::size_t _shown = 0;
};

}  // namespace vandrel
