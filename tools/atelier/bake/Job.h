#pragma once

#include "atelier/bake/BundleWriter.h"
#include "atelier/draw/Pen.h"

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace atelier {

/// Where the recipes lie.
struct Art {
    std::filesystem::path recipes;  // art/
    std::filesystem::path data;     // data/, the game's own tables
};

/// Makes some files of the bundle. It runs again only when its inputs or the program's part that draws it
/// change.
struct Job {
    std::string name;
    std::vector<std::filesystem::path> inputs;  // files, or folders with all that is in them
    std::function<void(BundleWriter&)> bake;
};

/// A picture for looking at: everything of one kind side by side.
struct Sheet {
    std::string name;
    double width, height;  // in pixels
    std::function<void(Pen&)> draw;
};

/// One part of the program: its folder, and what it makes.
struct Area {
    std::string folder;
    std::function<std::vector<Job>(const Art&)> jobs;
    std::function<std::vector<Sheet>(const Art&)> sheets;
    std::vector<std::string> shows =
        {};  // folders whose drawings it uses, besides people and the common ones
};

}  // namespace atelier
