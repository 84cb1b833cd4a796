/*
 * Gives tests of rigs a small world: a stage to draw on, a framework that reads its bundle from a
 * temporary folder, and one layer. A test writes skeletons and pictures into the folder, puts
 * something on the layer, lets time pass with play() and looks at what draw() returns. The folder
 * is named after the process and removed after each test, so the next one in the same process
 * starts without files.
 */
#pragma once

#include "pelk/files/files.h"
#include "quarlo/startup/Framework.h"
#include "quarlo/system/DeckService.h"
#include "support/Stage.h"
#include "support/pixels.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <memory>
#include <string>
#include <thread>
#include <vector>

namespace quarlo {

/// A small stage, and a bundle that each test fills.
class RigTest : public testing::Test {
protected:
    explicit RigTest(pelk::Size window = {100, 100}) : stage(window) {
        std::filesystem::create_directories(folder);
        framework.config.all.defaultTexture = "";
        framework.config.environments["test"] = {.bundlePath = folder,
                                                 .cachePath = folder + "/cache",
                                                 .resourcesPath = folder + "/resources",
                                                 .documentsPath = folder + "/documents"};
        framework.config.loadConfiguration("test");
        framework.deckService.initService();
    }
    ~RigTest() override { std::filesystem::remove_all(folder); }

    void write(const std::string& name, const std::string& content) {
        const std::filesystem::path path = folder + "/" + name;
        std::filesystem::create_directories(path.parent_path());
        // ASSERT_TRUE leaves only this function, so the caller goes on after a failed write.
        ASSERT_TRUE(pelk::files::write(path, content));
    }
    void writePicture(const std::string& name, const std::vector<std::vector<Pixel>>& rows) {
        // The first row gives the width, so there must be at least one row and the others must be
        // as long.
        pelk::Image image{static_cast<int>(rows[0].size()), static_cast<int>(rows.size()), {}};
        for (const auto& row : rows) {
            for (const Pixel& pixel : row)
                image.pixels.insert(image.pixels.end(), pixel.begin(), pixel.end());
        }
        ASSERT_TRUE(pelk::writePng(image, folder + "/" + name));
    }

    /// Once all pictures have been read.
    pelk::Image draw() {
        while (deckService().isLoading()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            stage.platform.gameThread.run();
        }
        return stage.draw({layer.get()});
    }
    void play(double seconds) {
        // The steps are added up as doubles: play(0.5) makes five of them, but play(1) makes
        // eleven, because ten added tenths stay just below 1.
        for (double t = 0; t < seconds; t += 0.1) stage.platform.step(0.1);
    }

    const std::string folder =
        std::filesystem::temp_directory_path() / ("puppets" + std::to_string(::getpid()));
    Stage stage;
    Framework framework;
    std::shared_ptr<pelk::Layer> layer = std::make_shared<pelk::Layer>(stage.viewport());
};

}  // namespace quarlo
