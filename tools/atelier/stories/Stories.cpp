#include "atelier/stories/Stories.h"

#include "atelier/stories/light.h"
#include "atelier/stories/scenes.h"

#include <stdexcept>
#include <string>

namespace atelier::stories {

namespace {

constexpr const Scenes* chapters[] = {&scenes01To08, &scenes09To16, &scenes17To24, &scenes25To32,
                                      &scenes33To40};

Scene sceneOf(int number) {
    if (number < 1 || number > storyCount)
        throw std::runtime_error("There is no story " + std::to_string(number));
    const auto index = static_cast<size_t>(number - 1), size = std::tuple_size_v<Scenes>;
    return (*chapters[index / size])[index % size];
}

}  // namespace

void drawStory(Pen& pen, const Rect& box, int number) {
    const Scene scene = sceneOf(number);
    pen.rect(box.x, box.y, box.width, box.height, 14).inside([&] {
        pen.at(box.x, box.y, box.width / frame.width, 0, [&] {
            Brush brush(pen);
            scene(brush);
        });
    });
    pen.rect(box.x + 1.5, box.y + 1.5, box.width - 3, box.height - 3, 14).stroke(outlineOf(grape), 3);
}

std::vector<Sheet> storySheets() {
    constexpr int columns = 8, rows = storyCount / columns;
    constexpr double gap = 10, width = 188, height = width * frame.height / frame.width;
    std::vector<Sheet> sheets{
        {"stories", gap + columns * (width + gap), gap + rows * (height + gap), [](Pen& pen) {
             pen.rect(0, 0, 2000, 2000).fill(cream);
             for (int i = 0; i < storyCount; ++i) {
                 const double x = gap + i % columns * (width + gap), y = gap + i / columns * (height + gap);
                 drawStory(pen, {x, y, width, height}, i + 1);
             }
         }}};
    for (int number = 1; number <= storyCount; ++number) {
        sheets.push_back(
            {"stories/" + std::to_string(number), 2 * frame.width, 2 * frame.height, [number](Pen& pen) {
                 drawStory(pen, {0, 0, 2 * frame.width, 2 * frame.height}, number);
             }});
    }
    return sheets;
}

}  // namespace atelier::stories
