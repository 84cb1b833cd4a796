#include "atelier/parade/Toy.h"

#include "atelier/bake/Image.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

using namespace atelier;

TEST(Toy, APartWithTooFewOrTooManyNumbersIsRefused) {
    const char* faulty[] = {
        R"([{"box": [0, 0, 0, 1, 1]}])",
        R"([{"ball": [0, 0, 0.3, 0.2, 1]}])",
        R"([{"wheel": [0, "left", 0.2]}])",
        R"([{"tube": [[0, 0, 0], [1, 1]]}])",
        R"([{"ball": [0, 0, 0.3, 0.2], "copies": [[1, 0]]}])",
    };
    const auto draw = [](const char* parts) {
        return render({"toy",
                       {-100, -100, 200, 200},
                       [=](Pen& pen) { drawToy(pen, nlohmann::json::parse(parts), View::front); }},
                      1);
    };
    for (const char* parts : faulty) EXPECT_THROW((void)draw(parts), std::runtime_error) << parts;
    EXPECT_NO_THROW((void)draw(R"([{"ball": [0, 0, 0.3, 0.2], "copies": [[1, 0, 0]]}])"));
}
