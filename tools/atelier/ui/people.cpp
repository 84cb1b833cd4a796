#include "atelier/ui/people.h"

namespace atelier {

void drawHead(Pen& p, Point middle, double radius, const Looks& looks) {
    p.at(middle.x, middle.y, radius / 40, 0, [&] {
        if (looks.longHair) p.rect(-44, -42, 88, 72, 30).solid(looks.hair, 5, 6);
        for (const double s : {-1.0, 1.0}) p.disc(s * 35, 6, 8).solid(looks.skin, 5, 2);
        p.oval(0, 2, 36, 35).solid(looks.skin, 5, 4);
        const Points fringe{{-40, 2}, {-42, -34}, {-14, -48}, {30, -46}, {43, -26},
                            {40, 2},  {31, -14},  {6, -17},   {-30, -12}};
        p.poly(fringe, 15).solid(looks.hair, 5, 5);
        for (const double s : {-1.0, 1.0}) {
            p.oval(s * 13, 4, 4.8, 6.4).fill(ink);
            p.disc(s * 13 - 1.5, 1.6, 1.9).fill(snow);
            p.oval(s * 23, 14, 6, 4).fill(fade(coral, 0.5));
        }
        if (looks.mood == Mood::merry)
            p.poly({{-11, 14}, {11, 14}, {6, 27}, {-6, 27}}, 7).fill(outlineOf(cherry));
        if (looks.mood == Mood::content) p.arc(0, 12, 9, 30, 150).stroke(ink, 4);
        if (looks.mood == Mood::sad) p.arc(0, 27, 9, 215, 325).stroke(ink, 4);
    });
}

void drawCitizen(Pen& p, Point head, double scale, const Looks& looks) {
    p.at(head.x, head.y, scale, 0, [&] {
        p.oval(0, 106, 36, 8).fill(fade(ink, 0.22));
        for (const double leg : {-15.0, 15.0})
            p.lines({{leg, 70}, {leg, 100}}).tube(mix(looks.hair, ink, 0.5), 15, 4);
        p.poly({{-38, 82}, {-34, 40}, {-14, 28}, {14, 28}, {34, 40}, {38, 82}}, 14).solid(looks.shirt, 4, 4);
        drawHead(p, {0, 0}, 37, looks);
    });
}

void drawMayor(Pen& p, Point head, double scale) {
    drawCitizen(p, head, scale, {});
    p.at(head.x, head.y, scale, 0, [&] {
        p.poly({{-33, 47}, {-25, 37}, {32, 66}, {34, 78}, {22, 78}}, 3).solid(sun, 3, 2);
        p.at(4, -33, 1, 7, [&] {
            p.poly({{-22, 0}, {-25, -40}, {25, -40}, {22, 0}}, 5).solid(grape, 4, 5);
            p.rect(-23, -13, 46, 11).fill(sun).stroke(outlineOf(grape), 3);
            p.rect(-36, -5, 72, 10, 5).solid(grape, 4, 3);
        });
    });
}

}  // namespace atelier
