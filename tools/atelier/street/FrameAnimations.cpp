#include "atelier/street/FrameAnimations.h"

#include <nlohmann/json.hpp>

namespace atelier {

std::string frameAnimationsJson(const std::vector<FrameCycle>& cycles) {
    using Json = nlohmann::ordered_json;
    Json file = Json::array();
    for (const FrameCycle& cycle : cycles) {
        Json usual = {{"length", cycle.secondsPerFrame}};
        if (cycle.isMirrored) usual["uv"] = {1, 1, 0, 0};
        if (cycle.takesExtraOffset) usual["extraOffset"] = true;
        file.push_back({{"animation",
                         {{"default", usual},
                          {"frame_data",
                           {{"first", cycle.firstFrame},
                            {"last", cycle.frames},
                            {"increment", 1},
                            {"digits", 2},
                            {"texture", cycle.texture}}}}},
                        {"meta", {{"name", cycle.name}, {"direction", cycle.direction}}}});
    }
    return file.dump(1) + "\n";
}

std::string frameName(std::string texture, const std::string& part, int frame) {
    const auto fill = [&](const std::string& mark, const std::string& value) {
        texture.replace(texture.find(mark), mark.size(), value);
    };
    fill("${part}", part);
    fill("${index}", (frame < 10 ? "0" : "") + std::to_string(frame));
    return texture;
}

}  // namespace atelier
