#include "atelier/people/tones.h"

#include "support/source.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <fstream>

namespace atelier::people {
namespace {

TEST(Wardrobe, ColourButtonsShowWhatTheirTintMakes) {
    const auto table = nlohmann::json::parse(std::ifstream(test::source("data/avatar.json")));
    struct Case {
        const char* category;
        Colour painted;
    };
    const Case cases[] = {{"physique", skinBase}, {"hair", hairBase},   {"shirt", clothBase},
                          {"pants", clothBase},   {"shoes", clothBase}, {"eyes", irisBase},
                          {"lips", lipBase}};
    for (const Case& c : cases) {
        for (const auto& swatch : table["colors"][c.category]) {
            const std::string button = swatch[0];
            const Colour wanted = hex(static_cast<unsigned>(std::stoul(button, nullptr, 16)));
            // The game adds 200ths of the range.
            const Tint tint{swatch[1][0], swatch[1][1].get<double>() / 200, swatch[1][2].get<double>() / 200};
            const Colour made = tinted(c.painted, tint);
            for (const double difference : {made.r - wanted.r, made.g - wanted.g, made.b - wanted.b}) {
                EXPECT_NEAR(difference, 0, 0.06) << c.category << " " << button;
            }
        }
    }
}

}  // namespace
}  // namespace atelier::people
