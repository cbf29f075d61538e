#include "engine/view/Ground.h"

#include <cmath>
#include <map>

#include "engine/base/Files.h"
#include "engine/base/MarkupFields.h"
#include "engine/pictures/Bitmap.h"

COMPONENT(Ground)

namespace {
struct Themes : Shelf<GroundTheme> {
    Themes() {
        for (auto& line : LoadMarkup("assets/grounds.txt", Faults)) {
            GroundTheme& theme = Things[line.Name];
            theme.Name = line.Name;
            for (auto& word : line.Words) FillFields(theme, word, line, "a ground", Faults);
            for (auto& part : line.Parts) {
                GroundTheme::Bit& bit = theme.Bits.emplace_back();
                for (auto& word : part.Words) {
                    if (!FillFields(bit, word, part, "a bit of ground", Faults) && !FromText(word.Text, bit.Pic))
                        Faults.push_back(part.Wrong("there is no picture " + word.Text));
                }
            }
        }
        LogFaults();
    }
};
Themes& All() {
    static Themes all;
    return all;
}

// The same number from 0 to 1 whenever one asks about a field of the ground.
float Drawn(int x, int y, int purpose) {
    unsigned n = unsigned(x) * 73856093u ^ unsigned(y) * 19349663u ^ unsigned(purpose + 7) * 83492791u;
    n = (n ^ (n >> 13)) * 1274126177u;
    return float((n ^ (n >> 16)) & 0xFFFF) / 0x10000;
}

float Soft(float t) { return t * t * (3 - 2 * t); }

// Hills that rise and fall softly, one for each whole number.
float Hills(float x, float y, int kind) {
    int column = int(std::floor(x)), row = int(std::floor(y));
    float right = Soft(x - column), down = Soft(y - row);
    return Lerp(Lerp(Drawn(column, row, kind), Drawn(column + 1, row, kind), right),
                Lerp(Drawn(column, row + 1, kind), Drawn(column + 1, row + 1, kind), right), down);
}

// A patch of other earth: its outline wanders, and its border is soft.
const Patch& Spot(int kind) {
    static Patch spots[5];
    Patch& spot = spots[kind];
    if (Draw::Has(spot)) return spot;
    constexpr int side = 256;
    Bitmap bitmap(side, side);
    for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++) {
            Vec from{(x + .5f) / side * 2 - 1, (y + .5f) / side * 2 - 1};
            float hills = Hills(x / 56.f, y / 56.f, kind) * .7f + Hills(x / 22.f, y / 22.f, kind + 9) * .3f;
            float high = 1 - from.Length() - hills * .62f;
            bitmap.At(x, y) = Soft(std::clamp(high * 6, 0.f, 1.f));
        }
    return spot = Draw::Keep(bitmap);
}
}  // namespace

const GroundTheme* GroundTheme::Find(std::string_view name) { return All().Find(name); }
const std::vector<Fault>& GroundTheme::Faults() { return All().Faults; }

void Ground::Draw(const Rect& area, bool) {
    Rect seen = Draw::Seen().Common(area);
    if (!ground || seen.IsEmpty()) return;
    Draw::Clip clip(area);
    Draw::Fill(seen, ground->Base);

    Point middle = Owner().WorldPosition();
    // Calls back for all fields of that width that can be seen, and for those beside them.
    auto eachField = [&](int wide, auto visit) {
        int left = int(std::floor((middle.X + seen.X / 100) / wide)),
            right = int(std::floor((middle.X + seen.Right() / 100) / wide));
        int top = int(std::floor((middle.Y - seen.Y / 100) / wide)),
            bottom = int(std::floor((middle.Y - seen.Bottom() / 100) / wide));
        for (int row = top + 1; row >= bottom - 1; row--)
            for (int column = left - 1; column <= right + 1; column++) visit(column, row);
    };
    auto place = [&](float x, float y) { return Point{(x - middle.X) * 100, (middle.Y - y) * 100}; };

    for (int layer = 0; layer < 2; layer++) {
        int k = layer * 8;
        eachField(5, [&](int x, int y) {
            if (Drawn(x, y, k + 1) > .55f) return;
            float size = (layer ? 360 : 560) * (.7f + .8f * Drawn(x, y, k + 2));
            Point at = place((x + Drawn(x, y, k + 3)) * 5, (y + Drawn(x, y, k + 4)) * 5);
            Draw::Within within(Space::At(at, {1.25f, .8f}) * Space::At({}, {1, 1}, 360 * Drawn(x, y, k + 5)));
            Draw::Image(Spot(int(Drawn(x, y, k + 6) * 4.99f)), Rect::Around({}, {size, size}),
                        layer ? ground->Light : ground->Patch);
        });
    }
    for (size_t kind = 0; kind < ground->Bits.size(); kind++) {
        const GroundTheme::Bit& bit = ground->Bits[kind];
        int k = int(kind) * 8 + 20;
        eachField(1, [&](int x, int y) {
            float crowd = 2 * Soft(Hills(x / 3.f, y / 3.f, int(kind)));  // they keep together
            if (Drawn(x, y, k) >= bit.Often * crowd) return;
            float size = bit.Size * (1 + bit.Vary * (Drawn(x, y, k + 1) * 2 - 1));
            Vec shape = bit.Pic.Size() * size;
            if (Drawn(x, y, k + 2) < .5f) shape.X = -shape.X;
            Draw::Within within(
                Space::At(place(x + Drawn(x, y, k + 3), y + Drawn(x, y, k + 4)), {shape.X < 0 ? -1.f : 1.f, 1}));
            bit.Pic.Draw(Rect::Around({}, {std::fabs(shape.X), shape.Y}), bit.Tint);
        });
    }
}

void Ground::DrawShade() const {
    if (!ground) return;
    Vec size = Draw::ScreenSize();
    float deep = size.X * .14f;
    Color dark = ground->Shade, none = dark.WithAlpha(0);
    Point a{}, b{size.X, 0}, c{size.X, size.Y}, d{0, size.Y};
    auto strip = [&](Point from, Point to, Vec inwards) {
        Draw::Corner corners[] = {
            {from, {}, dark}, {to, {}, dark}, {to + inwards, {}, none}, {from + inwards, {}, none}};
        Draw::Polygon(Draw::White(), corners);
    };
    strip(a, b, {0, deep});
    strip(b, c, {-deep, 0});
    strip(c, d, {0, -deep});
    strip(d, a, {deep, 0});
}
