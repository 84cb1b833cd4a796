/*
 * Checks the local settings with which a desktop stands in for a phone. Setting up the
 * configuration fills in a simulated screen, and a "devices" file can change it later, by a direct
 * reload or by the z key. What was set before the setup wins, and a phone gets no such file.
 */
#include "quarlo/startup/LocalConfig.h"

#include "pelk/files/files.h"
#include "quarlo/FrameworkTest.h"

namespace quarlo {
namespace {

/// Runs in a folder of its own, beside which the local files lie.
class LocalConfigTest : public FrameworkTest {
protected:
    LocalConfigTest() {
        std::filesystem::create_directories(folder + "script");
        // The "localconfig" folder is a sibling of this one, and the code under test finds it from
        // the working directory.
        std::filesystem::current_path(folder + "script");
    }
    // The working directory belongs to the whole process, so it is put back before the base class
    // and later tests go on.
    ~LocalConfigTest() override { std::filesystem::current_path(_before); }

    const std::string devices = folder + "localconfig/devices";

private:
    // Initialised before the constructor's body runs, so it still holds the directory from before
    // the change.
    std::filesystem::path _before = std::filesystem::current_path();
};

TEST_F(LocalConfigTest, TheDesktopPretendsToBeADevice) {
    config().setupLocalConfiguration();
    EXPECT_EQ(quarlo::system().getScreenSize(), (pelk::Size{1136, 640}));
    EXPECT_EQ(quarlo::system().getDensityFactor(), 2);
    EXPECT_EQ(host().simulated.resolutionClass, "DEVICE_MEDIUM");

    int reloads = 0;
    events().listen({LocalConfig::reloaded}, [&](const Event&) {
        ++reloads;
        return Events::Then::listenOn;
    });
    // The trailing comment is not JSON and must not keep the file from being read.
    ASSERT_TRUE(pelk::files::write(devices, R"({"screenWidth": 480, "retina": false} // tiny)"));
    localConfig().reloadLocalConfig("devices");
    EXPECT_EQ(quarlo::system().getDensityFactor(), 1);
    ASSERT_TRUE(pelk::files::write(devices, R"({"retina": true})"));
    platform.input.key("z", true);
    runFrames(3);
    // The file was read twice since the listener was added, yet only one event was counted.
    EXPECT_EQ(reloads, 1);
    EXPECT_EQ(quarlo::system().getDensityFactor(), 2);
    EXPECT_EQ(quarlo::system().getScreenSize().width, 1136) << "the window keeps its size";
}

TEST_F(LocalConfigTest, TheCommandLineAndPhonesAreLeftAlone) {
    host().simulated.screenHeight = 1536;
    config().setupLocalConfiguration();
    EXPECT_EQ(host().simulated.screenHeight, 1536);
    EXPECT_EQ(host().simulated.screenWidth, 1136);
    EXPECT_FALSE(host().simulated.resolutionClass) << "a large window shows large pictures";

    // Removed first, so that a file found at the end could only come from the setup on the phone.
    pelk::files::remove(devices);
    platform.device.osBrand = "iOS";
    config().setupLocalConfiguration();
    EXPECT_FALSE(pelk::files::exists(devices));
}

}  // namespace
}  // namespace quarlo
