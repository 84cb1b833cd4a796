#include "atelier/draw/Pen.h"

#include <cairo-ft.h>
#include <fontconfig/fontconfig.h>

#include <cmath>

namespace atelier {

Pen::Pen(cairo_t* context) : _context(context) {
    cairo_set_line_join(_context, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(_context, CAIRO_LINE_CAP_ROUND);
    font("Dosis:extrabold");
}

void Pen::beginShape() {
    if (_painted) cairo_new_path(_context);
    _painted = false;
    cairo_new_sub_path(_context);
}

Pen& Pen::rect(double x, double y, double width, double height, double radius) {
    beginShape();
    const double r = std::min({radius, width / 2, height / 2});
    if (r <= 0) {
        cairo_rectangle(_context, x, y, width, height);
        return *this;
    }
    cairo_arc(_context, x + width - r, y + r, r, -pi / 2, 0);
    cairo_arc(_context, x + width - r, y + height - r, r, 0, pi / 2);
    cairo_arc(_context, x + r, y + height - r, r, pi / 2, pi);
    cairo_arc(_context, x + r, y + r, r, pi, pi * 1.5);
    return close();
}

Pen& Pen::oval(double x, double y, double radiusX, double radiusY) {
    beginShape();
    cairo_save(_context);
    cairo_translate(_context, x, y);
    cairo_scale(_context, radiusX, radiusY);
    cairo_arc(_context, 0, 0, 1, 0, 2 * pi);
    cairo_restore(_context);
    return close();
}

Pen& Pen::poly(const Points& corners, double radius) {
    beginShape();
    const size_t count = corners.size();
    for (size_t i = 0; i < count; ++i) {
        const Point corner = corners[i];
        if (radius <= 0) {
            cairo_line_to(_context, corner.x, corner.y);
            continue;
        }
        const Point before = corners[(i + count - 1) % count], after = corners[(i + 1) % count];
        const auto towards = [&](Point neighbour, double share) {
            const double length = std::hypot(neighbour.x - corner.x, neighbour.y - corner.y);
            const double way = length > 0 ? std::min(radius, length / 2) / length * share : 0;
            return corner + (neighbour - corner) * way;
        };
        const Point from = towards(before, 1), to = towards(after, 1);
        const Point in = towards(before, 0.4), out = towards(after, 0.4);
        cairo_line_to(_context, from.x, from.y);
        cairo_curve_to(_context, in.x, in.y, out.x, out.y, to.x, to.y);
    }
    return close();
}

Pen& Pen::star(double x, double y, double outer, double inner, int tips, double radius) {
    Points corners;
    for (int i = 0; i < 2 * tips; ++i) {
        const double angle = pi * i / tips - pi / 2, reach = i % 2 ? inner : outer;
        corners.push_back({x + reach * std::cos(angle), y + reach * std::sin(angle)});
    }
    return poly(corners, radius);
}

Pen& Pen::lines(const Points& points) {
    beginShape();
    for (const Point point : points) cairo_line_to(_context, point.x, point.y);
    return *this;
}

Pen& Pen::arc(double x, double y, double radius, double from, double to) {
    beginShape();
    cairo_arc(_context, x, y, radius, from * pi / 180, to * pi / 180);
    return *this;
}

Pen& Pen::curve(Point start, Point control1, Point control2, Point end) {
    return moveTo(start).curveTo(control1, control2, end);
}

Pen& Pen::moveTo(Point to) {
    beginShape();
    cairo_move_to(_context, to.x, to.y);
    return *this;
}

Pen& Pen::lineTo(Point to) {
    cairo_line_to(_context, to.x, to.y);
    return *this;
}

Pen& Pen::curveTo(Point control1, Point control2, Point end) {
    cairo_curve_to(_context, control1.x, control1.y, control2.x, control2.y, end.x, end.y);
    return *this;
}

Pen& Pen::close() {
    cairo_close_path(_context);
    return *this;
}

void Pen::setColour(Colour colour) {
    _painted = true;
    cairo_set_source_rgba(_context, colour.r, colour.g, colour.b, colour.a);
}

Pen& Pen::fill(Colour colour) {
    setColour(colour);
    cairo_fill_preserve(_context);
    return *this;
}

Pen& Pen::stroke(Colour colour, double width) {
    setColour(colour);
    cairo_set_line_width(_context, width);
    cairo_stroke_preserve(_context);
    return *this;
}

Pen& Pen::blend(Colour top, Colour foot, bool sideways) {
    double left, upper, right, lower;
    cairo_path_extents(_context, &left, &upper, &right, &lower);
    return gradient({left, upper}, sideways ? Point{right, upper} : Point{left, lower}, top, foot);
}

Pen& Pen::gradient(Point from, Point to, Colour first, Colour last) {
    _painted = true;
    cairo_pattern_t* pattern = cairo_pattern_create_linear(from.x, from.y, to.x, to.y);
    cairo_pattern_add_color_stop_rgba(pattern, 0, first.r, first.g, first.b, first.a);
    cairo_pattern_add_color_stop_rgba(pattern, 1, last.r, last.g, last.b, last.a);
    cairo_set_source(_context, pattern);
    cairo_fill_preserve(_context);
    cairo_pattern_destroy(pattern);
    return *this;
}

Pen& Pen::solid(Colour colour, double line, double rim) {
    const auto flood = [&](const cairo_path_t* path, double dx, double dy, Colour tone) {
        translatedPath(path, dx, dy);
        blend(mix(tone, lit(tone), 0.5), tone);
        cairo_clip(_context);
    };
    keepingPath([&](const cairo_path_t* path) {
        flood(path, 0, 0, lit(lit(colour)));
        flood(path, rim * 0.6, rim * 0.8, dark(colour));
        flood(path, -rim * 1.3, -rim * 1.8, colour);
    });
    return line > 0 ? stroke(outlineOf(colour), line) : *this;
}

Pen& Pen::tube(Colour colour, double width, double line) {
    stroke(outlineOf(colour), width + line * 1.6).stroke(colour, width);
    return keepingPath([&](const cairo_path_t* path) {
        translatedPath(path, -width * 0.16, -width * 0.2);
        stroke(lit(lit(colour)), width * 0.28);
    });
}

Pen& Pen::shadow(double down, double blur, double opacity) {
    return keepingPath([&](const cairo_path_t* path) {
        translatedPath(path, 0, down);
        fill(fade(ink, opacity * 0.5));
        for (int i = 1; i <= 6; ++i) stroke(fade(ink, opacity / 9), 2 * blur * i / 6);
    });
}

Pen& Pen::inside(const Drawing& draw) {
    return keepingPath([&](const cairo_path_t*) {
        cairo_clip(_context);
        draw();
    });
}

void Pen::at(double x, double y, double scale, double degrees, const Drawing& draw) {
    cairo_save(_context);
    cairo_translate(_context, x, y);
    cairo_rotate(_context, degrees * pi / 180);
    cairo_scale(_context, scale, scale);
    draw();
    cairo_restore(_context);
    _painted = true;
}

void Pen::scaled(double x, double y, const Drawing& draw) {
    cairo_save(_context);
    cairo_scale(_context, x, y);
    draw();
    cairo_restore(_context);
    _painted = true;
}

namespace {

// The drawing library's own way to take colour out spills over what is half transparent.
void drain(cairo_surface_t* surface, double share) {
    cairo_surface_flush(surface);
    unsigned char* row = cairo_image_surface_get_data(surface);
    if (!row) return;
    const int width = cairo_image_surface_get_width(surface),
              height = cairo_image_surface_get_height(surface),
              stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < height; ++y, row += stride) {
        for (unsigned char* pixel = row; pixel < row + 4 * width; pixel += 4) {
            const double grey = 0.11 * pixel[0] + 0.59 * pixel[1] + 0.30 * pixel[2];
            for (int channel = 0; channel < 3; ++channel)
                pixel[channel] = static_cast<unsigned char>(pixel[channel] + (grey - pixel[channel]) * share);
        }
    }
    cairo_surface_mark_dirty(surface);
}

// Lays copies of a picture's shape around it, in one colour.
void maskAround(cairo_t* context, cairo_pattern_t* picture, double width, int steps) {
    for (int i = 0; i < steps; ++i) {
        const double angle = i * 2 * pi / steps;
        cairo_save(context);
        cairo_translate(context, width * std::cos(angle), width * std::sin(angle));
        cairo_mask(context, picture);
        cairo_restore(context);
    }
}

}  // namespace

void Pen::outlined(double width, const Drawing& draw, Colour colour, double reach) {
    cairo_save(_context);
    if (reach > 0) {
        cairo_new_path(_context);
        cairo_rectangle(_context, -reach, -reach, 2 * reach, 2 * reach);
        cairo_clip(_context);
    }
    cairo_push_group(_context);
    draw();
    cairo_pattern_t* picture = cairo_pop_group(_context);

    cairo_push_group(_context);
    setColour(fade(colour, 1 / colour.a));
    maskAround(_context, picture, width, 12);
    cairo_pop_group_to_source(_context);
    cairo_paint_with_alpha(_context, colour.a);

    cairo_set_source(_context, picture);
    cairo_paint(_context);
    cairo_pattern_destroy(picture);
    cairo_restore(_context);
    _painted = true;
}

void Pen::sticker(double edge, double reach, Colour paper, const Drawing& draw) {
    rect(-reach, -reach, 2 * reach, 2 * reach).inside([&] {
        cairo_push_group(_context);
        draw();
        cairo_pattern_t* picture = cairo_pop_group(_context);
        setColour(paper);
        maskAround(_context, picture, edge, 24);
        cairo_set_source(_context, picture);
        cairo_paint(_context);
        cairo_pattern_destroy(picture);
    });
}

void Pen::faded(double opacity, const Drawing& draw) {
    cairo_push_group(_context);
    draw();
    cairo_pop_group_to_source(_context);
    cairo_paint_with_alpha(_context, opacity);
    _painted = true;
}

void Pen::drained(double share, const Drawing& draw) {
    cairo_push_group(_context);
    draw();
    drain(cairo_get_group_target(_context), share);
    cairo_pop_group_to_source(_context);
    cairo_paint(_context);
    _painted = true;
}

void Pen::font(const std::string& pattern) {
    FcInit();  // once in all, however often it is called
    FcPattern* wanted = FcNameParse(reinterpret_cast<const FcChar8*>(pattern.c_str()));
    cairo_font_face_t* face = cairo_ft_font_face_create_for_pattern(wanted);
    FcPatternDestroy(wanted);
    cairo_set_font_face(_context, face);
    cairo_font_face_destroy(face);
}

void Pen::text(const std::string& words, double x, double y, double size, Colour colour, Align align,
               double edge, Colour edgeColour) {
    cairo_set_font_size(_context, size);
    for (size_t from = 0; from <= words.size();) {
        const size_t to = std::min(words.find('\n', from), words.size());
        const std::string line = words.substr(from, to - from);
        cairo_text_extents_t extents;
        cairo_text_extents(_context, line.c_str(), &extents);
        const double shift = align == Align::left ? 0 : extents.x_advance / (align == Align::centre ? 2 : 1);

        moveTo({x - shift, y + size * 0.35});
        cairo_text_path(_context, line.c_str());
        if (edge > 0) stroke(edgeColour, edge * 2);
        fill(colour);
        from = to + 1;
        y += size * 1.22;
    }
}

Pen& Pen::keepingPath(const std::function<void(const cairo_path_t*)>& draw) {
    cairo_path_t* path = cairo_copy_path(_context);
    cairo_save(_context);
    _painted = true;
    draw(path);
    cairo_restore(_context);
    translatedPath(path, 0, 0);
    cairo_path_destroy(path);
    _painted = true;
    return *this;
}

void Pen::translatedPath(const cairo_path_t* path, double dx, double dy) {
    cairo_translate(_context, dx, dy);
    cairo_new_path(_context);
    cairo_append_path(_context, path);
}

}  // namespace atelier
