#include "atelier/bake/Pack.h"

#include "pelk/files/files.h"

#include <gtest/gtest.h>

namespace atelier {
namespace {

TEST(Pack, BringsItsFilesUnderTheirNamesInTheBundle) {
    const std::string folder = testing::TempDir() + "atelier_pack/", inside = "ui/magazine/pages/7.png";
    const std::string content = std::string("PNG\0\n", 5) + std::string(100'000, 'x');
    BundleWriter bundle(folder + "Bundle", {standardClass});
    Pack pack(bundle.classes());
    pack.write(inside, content);
    pack.writeTo(bundle, "pages_v4.zip");

    ASSERT_TRUE(pelk::files::unzip(folder + "packs/pages_v4.zip", folder + "unpacked"));
    EXPECT_EQ(pelk::files::read(folder + "unpacked/" + inside), content);
    EXPECT_FALSE(pelk::files::exists(folder + "Bundle/" + inside)) << "the app comes without it";
    pelk::files::removeDirectory(folder);
}

}  // namespace
}  // namespace atelier
