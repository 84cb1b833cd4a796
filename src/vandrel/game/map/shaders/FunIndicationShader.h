#pragma once

#include "quarlo/system/FrameBuffer.h"

#include <memory>

namespace vandrel {

class StructureMap;

/// Where the city has no fun it is grey, under clouds that drift by. The lights of the map's coloring layer
/// bring its colours back, with soft edges.
class FunIndicationShader {
public:
    /// Needs the main frame buffer.
    explicit FunIndicationShader(const StructureMap& map);
    ~FunIndicationShader();
    FunIndicationShader(const FunIndicationShader&) = delete;
    FunIndicationShader& operator=(const FunIndicationShader&) = delete;

    /// Shows the main frame buffer, once. It ends with this object.
    void start();
    /// The last picture of the city stays on the screen and costs nothing, while something covers it.
    void disableShader();
    void enableShader();

private:
    void followCamera();

    /// The lights; how they mix with the city and the clouds; and the picture of that, for the screen.
    std::shared_ptr<quarlo::FrameBuffer> _mask, _mix, _city;
    std::shared_ptr<pelk::Shader> _shader;
};

}  // namespace vandrel
