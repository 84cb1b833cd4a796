/*
 * Destroys the framework while a file is still being written and a picture is being fetched, then
 * lets input and both results arrive. The platform is declared first and outlives the services, so
 * its steps can still deliver what was under way.
 */
#include "pelk/Platform.h"
#include "pelk/files/files.h"
#include "quarlo/startup/Framework.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace quarlo {
namespace {

TEST(Shutdown, WhatArrivesAfterTheServicesAreGoneHarmsNothing) {
    const std::string folder = testing::TempDir() + "shutdown/";
    pelk::Platform platform;
    std::shared_ptr<pelk::Texture> picture;
    // Lives outside the inner block because the callback writes to it by reference after the
    // framework is gone.
    bool saved = false;
    {
        Framework framework;
        framework.config.loadConfiguration("development");
        framework.config.game.documentsPath = framework.config.game.cachePath = folder;
        framework.deckService.initService();
        framework.renderService.createWindow({100, 100});
        framework.touchInputService.start();
        framework.fileHandler.writeFileLater(
            "city", "{}", PathType::documents, {},
            [&saved](const std::optional<StoredFile>& stored) { saved = stored.has_value(); });
        picture = framework.deckService.getTextureData("http://127.0.0.1:1/nobody").texture;
    }
    platform.input.touch({});
    platform.input.pointerMoved({1, 1});
    // Waits for both results, with a limit so that a lost one fails the checks below and doesn't
    // hang the test.
    for (int i = 0; i < 500 && !(saved && picture->failed()); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        platform.step(0.1);
    }
    EXPECT_TRUE(saved);
    EXPECT_TRUE(picture->failed());
    pelk::files::removeDirectory(folder);
}

}  // namespace
}  // namespace quarlo
