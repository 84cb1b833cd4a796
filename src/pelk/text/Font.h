#pragma once

#include <memory>
#include <string>

namespace pelk {

class Typefaces;

/// One font file. With a `stroke` above 0 its letters are thicker by that much on every side, measured at
/// `size`: put behind plain ones they are an outline.
/// Letters are drawn when they are first needed. Those the file lacks come from a font of the device.
class Font {
public:
    /// A missing or broken file gives a log line and a font of the device.
    Font(const std::string& path, double size, double stroke = 0);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    [[nodiscard]] double size() const { return _size; }
    [[nodiscard]] double stroke() const { return _stroke; }
    /// Draws these letters now, so that the first frame with them does not wait.
    void preload(const std::string& text);

    /// The font's typefaces, for whoever lays text out.
    [[nodiscard]] const Typefaces& typefaces() const { return *_typefaces; }

private:
    std::unique_ptr<Typefaces> _typefaces;
    double _size, _stroke;
};

}  // namespace pelk
