/*
 * Finds pictures by name and draws them into boxes. Numbers lead into the chapters, other names
 * into furtherScenes, and sceneOf throws if neither knows the name. storySheets builds one sheet
 * with all pictures and one for each, and all of them draw through drawStory.
 */
#include "atelier/stories/Stories.h"

#include "atelier/stories/light.h"
#include "atelier/stories/scenes.h"

#include <stdexcept>
#include <string>

namespace atelier::stories {

namespace {

// Must match the scenes that the chapters hold together, since storyOf does not check its number.
constexpr int storyCount = 40;
constexpr const Scenes* chapters[] = {&scenes01To08, &scenes09To16, &scenes17To24, &scenes25To32,
                                      &scenes33To40};

Scene storyOf(int number) {
    // With eight scenes to a chapter, story 9 has index 8: chapter 1, scene 0.
    const auto index = static_cast<size_t>(number - 1), size = std::tuple_size_v<Scenes>;
    return (*chapters[index / size])[index % size];
}

Scene sceneOf(const std::string& name) {
    for (int number = 1; number <= storyCount; ++number) {
        // Compares the text, so "07" is not story 7.
        if (name == std::to_string(number)) return storyOf(number);
    }
    for (const NamedScene& scene : furtherScenes) {
        if (name == scene.name) return scene.draw;
    }
    throw std::runtime_error("There is no story \"" + name + "\"");
}

}  // namespace

void drawStory(Pen& pen, const Rect& box, const std::string& name) {
    const Scene scene = sceneOf(name);
    pen.rect(box.x, box.y, box.width, box.height, 14).inside([&] {
        // Only the width sets the scale; a box of other proportions than the frame cuts the
        // picture or leaves a strip empty.
        pen.at(box.x, box.y, box.width / frame.width, 0, [&] {
            Brush brush(pen);
            scene(brush);
        });
    });
    // Drawn last, over the edge of the picture, and moved in by half its width of 3.
    pen.rect(box.x + 1.5, box.y + 1.5, box.width - 3, box.height - 3, 14).stroke(outlineOf(grape), 3);
}

std::vector<std::string> storyNames() {
    std::vector<std::string> names;
    for (int number = 1; number <= storyCount; ++number) names.push_back(std::to_string(number));
    for (const NamedScene& scene : furtherScenes) names.emplace_back(scene.name);
    return names;
}

std::vector<Sheet> storySheets() {
    constexpr int columns = 8;
    constexpr double gap = 10, width = 188, height = width * frame.height / frame.width;
    const std::vector<std::string> names = storyNames();
    // Rounds up: 41 names need (41 + 7) / 8 = 6 rows.
    const size_t rows = (names.size() + columns - 1) / columns;
    std::vector<Sheet> sheets{
        {"stories", gap + columns * (width + gap), gap + static_cast<double>(rows) * (height + gap),
         [names](Pen& pen) {
             pen.rect(0, 0, 2000, 2000).fill(cream);
             for (size_t i = 0; i < names.size(); ++i) {
                 const auto column = static_cast<double>(i % columns), row = static_cast<double>(i / columns);
                 drawStory(pen, {gap + column * (width + gap), gap + row * (height + gap), width, height},
                           names[i]);
             }
         }}};
    for (const std::string& name : names) {
        // The sheet is drawn after this function has returned, so it keeps its own copy of the
        // name.
        sheets.push_back({"stories/" + name, 2 * frame.width, 2 * frame.height, [name](Pen& pen) {
                              drawStory(pen, {0, 0, 2 * frame.width, 2 * frame.height}, name);
                          }});
    }
    return sheets;
}

}  // namespace atelier::stories
