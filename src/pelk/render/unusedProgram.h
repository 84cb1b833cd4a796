#pragma once

namespace pelk {

class ShaderProgram;

/// A program that was made and never drawn with; nullptr when there is none. Each is handed out once.
/// Devices take many milliseconds for the first time, so the renderer draws nothing with one a frame, before
/// a screen needs them all at once.
[[nodiscard]] const ShaderProgram* takeUnusedProgram();

}  // namespace pelk
