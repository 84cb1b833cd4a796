#pragma once

#include "quarlo/localization/LocalizedString.h"
#include "quarlo/rig/SlotPicture.h"
#include "vandrel/ui/notifications/Notification.h"

#include <memory>

namespace vandrel {

/// News during a parade: one line at the lower edge, where it covers neither the streets nor the clock.
class LineNotification : public Notification {
public:
    /// It stays for these seconds, or a little shorter while others wait.
    LineNotification(const quarlo::SlotPicture& icon, const quarlo::LocalizedString& text, double seconds);

    void show(std::shared_ptr<pelk::Layer> layer) override;
    /// Takes it off, whether it shows or waits.
    void drop();

private:
    void leaveAfter(double seconds);

    double _seconds, _shown = 0;
};

}  // namespace vandrel
