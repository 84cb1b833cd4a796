#pragma once

#include "pelk/Platform.h"
#include "quarlo/startup/Framework.h"

#include <gtest/gtest.h>

#include <unistd.h>

#include <filesystem>
#include <string>
#include <vector>

namespace quarlo {

/// Fresh services on a platform without window. Files go to a folder that is gone afterwards, log lines to
/// `logLines`.
class FrameworkTest : public testing::Test {
protected:
    FrameworkTest() {
        std::filesystem::create_directories(folder);
        framework.config.loadConfiguration("development");
        framework.config.game.documentsPath = folder + "documents";
        framework.config.game.cachePath = folder + "cache";
        framework.config.game.resourcesPath = folder + "resources";
        framework.logging.setOutput([this](const std::string& line) { logLines.push_back(line); });
    }
    ~FrameworkTest() override { std::filesystem::remove_all(folder); }

    void runFrames(int count, double seconds = 1.0 / 60) {
        for (int i = 0; i < count; ++i) platform.step(seconds);
    }
    /// Whether a line with this text was logged.
    [[nodiscard]] bool logged(const std::string& text) const {
        for (const std::string& line : logLines) {
            if (line.find(text) != std::string::npos) return true;
        }
        return false;
    }

    /// In memory where there is such a folder: every save waits for its disk.
    const std::string folder = (std::filesystem::exists("/dev/shm") ? "/dev/shm/" : testing::TempDir()) +
                               "vandrel_" + std::to_string(getpid()) + "/";
    std::vector<std::string> logLines;
    pelk::Platform platform;
    Framework framework;
};

}  // namespace quarlo
