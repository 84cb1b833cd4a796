#pragma once

#include <filesystem>

/// The game's configured paths count from this folder. For programs that lie in a folder of their build
/// folder.
inline void enterRunFolder() {
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
    std::filesystem::current_path(program.parent_path().parent_path().parent_path() / "run/script");
}
