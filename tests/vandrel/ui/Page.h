#pragma once

#include "quarlo/ui/Window.h"

#include <string>

namespace vandrel {

/// A window that writes down when it comes and goes.
class Page : public quarlo::Window {
public:
    Page(const std::string& name, std::string& log) : _log(log) { analyticsScreen = name; }
    void show(std::shared_ptr<pelk::Layer>) override { _log += "+" + analyticsScreen; }
    void hide() override { _log += "-" + analyticsScreen; }
    bool handleTouch(const std::shared_ptr<quarlo::Touch>&) override { return false; }

private:
    std::string& _log;
};

}  // namespace vandrel
