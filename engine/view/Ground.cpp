#include "engine/view/Ground.h"

#include <cmath>

#include "engine/base/MarkupFields.h"
#include "engine/pictures/Bitmap.h"
#include "engine/view/GroundLight.h"

COMPONENT(Ground)

namespace {
struct Themes : AssetLibrary<GroundTheme> {
    Themes() {
        for (auto& line : LoadMarkup("assets/grounds.txt", Errors)) {
            GroundTheme& theme = Items[line.Name];
            theme.Name = line.Name;
            for (MarkupWord word : line.Words) {
                if (const GroundTheme* base = Find(word.Text)) {
                    theme = *base;
                    theme.Name = line.Name;
                    word.Text.clear();
                }
                if (!FillFields(theme, word, line, "a ground", Errors))
                    Errors.push_back(line.MakeError("there is no ground " + word.Text));
            }
            for (auto& part : line.Children) {
                bool isBand = !part.Words.empty() && part.Words.front().Text == "Band";
                if (isBand) theme.Layers.emplace_back(ReadBand(part));
                else theme.Layers.emplace_back(ReadBit(part));
            }
        }
        LogErrors();
    }

    GroundTheme::Bit ReadBit(const MarkupLine& line) {
        GroundTheme::Bit bit;
        for (auto& word : line.Words) {
            if (!FillFields(bit, word, line, "a bit of ground", Errors) && !FromText(word.Text, bit.Pic))
                Errors.push_back(line.MakeError("there is no picture " + word.Text));
        }
        return bit;
    }

    GroundTheme::Band ReadBand(const MarkupLine& line) {
        GroundTheme::Band band;
        for (auto& word : line.Words) FillFields(band, word, line, "a band", Errors);
        return band;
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

// Hills that rise and fall softly, one for each whole number.
float Hills(float x, float y, int kind) {
    int column = int(std::floor(x)), row = int(std::floor(y));
    float right = SmoothStep(x - column), down = SmoothStep(y - row);
    return Lerp(Lerp(Drawn(column, row, kind), Drawn(column + 1, row, kind), right),
                Lerp(Drawn(column, row + 1, kind), Drawn(column + 1, row + 1, kind), right), down);
}

// How much of a patch of other earth lies at a place, from 0 to 1. Patches are some units wide; each `kind` has its
// own.
float PatchAt(Point place, int kind) {
    constexpr float width = 3.2f, border = .16f;  // of the hills' height
    float height = Hills(place.X / width, place.Y / width, kind) * .75f +
                   Hills(place.X / width * 2.3f, place.Y / width * 2.3f, kind + 9) * .25f;
    constexpr float shore = .56f;
    return SmoothStep(std::clamp((height - shore) / border, 0.f, 1.f));
}

// Draws the layers of a ground, as far as they are seen.
class Painter {
public:
    // `seen` is in pixels around `middle`, a place in the world.
    Painter(Point middle, const Rect& seen, Color shade)
        : middle(middle),
          world{middle.X + seen.X / PixelsPerUnit, middle.Y - seen.MaxY() / PixelsPerUnit, seen.W / PixelsPerUnit,
                seen.H / PixelsPerUnit},
          illumination(world, shade) {}

    // Paints the earth with its patches. They are part of its colors, since transparent pictures would cost more time.
    void PaintEarth(const GroundTheme& theme) const {
        constexpr float side = .75f;  // of the squares between whose corners the colors change, in world units
        int left = int(std::floor(world.X / side)), right = int(std::ceil(world.MaxX() / side));
        int lowest = int(std::floor(world.Y / side)), highest = int(std::ceil(world.MaxY() / side));
        std::vector<Renderer::Vertex> above, below;
        for (int row = lowest; row <= highest; row++) {
            for (int column = left; column <= right; column++) {
                Point place{column * side, row * side};
                Color earth = Lerp(theme.Base, theme.Patch, PatchAt(place, 0));
                earth = Lerp(earth, theme.Light, PatchAt(place, 1));
                above.push_back({Pixel(place), {}, illumination.Shine(earth, place)});
            }
            for (size_t i = 1; i < below.size(); i++) {
                Renderer::Vertex square[] = {above[i - 1], above[i], below[i], below[i - 1]};
                Renderer::DrawPolygon(Renderer::GetWhiteRegion(), square);
            }
            below = std::exchange(above, {});
        }
    }

    void Paint(const GroundTheme::Bit& bit, int kind) const {
        int k = kind * 8 + 20;
        ForEachField(bit.Field, [&](int x, int y) {
            float crowd = bit.Laid ? 1 : 2 * SmoothStep(Hills(x / 3.f, y / 3.f, kind));  // they keep together
            if (Drawn(x, y, k) >= bit.Often * crowd) return;
            auto eitherWay = [&](int purpose) { return bit.Laid ? 0 : Drawn(x, y, k + purpose) * 2 - 1; };
            Vec onField{x + .5f + eitherWay(3) / 2, y + .5f + eitherWay(4) / 2};
            Vec mirror{eitherWay(2) < 0 ? -1.f : 1.f, 1};
            float size = bit.Size * (1 + bit.Vary * eitherWay(1));
            Point place = Point() + onField.ScaledBy(bit.Field);
            Renderer::TransformScope within(Transform::Create(Pixel(place), mirror, bit.Turn * eitherWay(5)));
            bit.Pic.Draw(Rect::FromCenter({}, bit.Pic.Size() * size), illumination.Shine(bit.Tint, place));
        });
    }

    void Paint(const GroundTheme::Band& band, int) const {
        Rect seen = band.Across ? Rect{world.Y, world.X, world.H, world.W} : world;  // as if it led up and down
        float reach = band.Bend + band.Width / 2 + band.Soft;
        float length = band.Dash.X > 0 ? band.Dash.X : 1, step = length + band.Dash.Y;
        int first = int(std::ceil((seen.X - reach - band.Shift) / band.Apart));
        int last = int(std::floor((seen.MaxX() + reach - band.Shift) / band.Apart));
        for (int stripe = first; stripe <= last; stripe++)
            for (float piece = std::floor(seen.Y / step); piece * step < seen.MaxY(); piece++)
                PaintPiece(band, stripe, piece * step, piece * step + length);
    }

private:
    Point Pixel(Point place) const {
        return {(place.X - middle.X) * PixelsPerUnit, (middle.Y - place.Y) * PixelsPerUnit};
    }

    // Calls back for all fields of that size that can be seen, and for those beside them.
    void ForEachField(Vec size, auto visit) const {
        int left = int(std::floor(world.X / size.X)), right = int(std::floor(world.MaxX() / size.X));
        int lowest = int(std::floor(world.Y / size.Y)), highest = int(std::floor(world.MaxY() / size.Y));
        for (int row = highest + 1; row >= lowest - 1; row--)
            for (int column = left - 1; column <= right + 1; column++) visit(column, row);
    }

    // A straight piece of a stripe, with its two fading borders.
    void PaintPiece(const GroundTheme::Band& band, int stripe, float from, float to) const {
        constexpr float bendLength = 11;
        auto corner = [&](float along, float aside, Color color) {
            float winding = Hills(along / bendLength, float(stripe), band.Across) * 2 - 1;
            float across = band.Shift + stripe * band.Apart + band.Bend * winding + aside;
            Point place = band.Across ? Point{along, across} : Point{across, along};
            return Renderer::Vertex{Pixel(place), {}, illumination.Shine(color, place)};
        };
        auto strip = [&](float left, Color leftColor, float right, Color rightColor) {
            Renderer::Vertex corners[] = {corner(from, left, leftColor), corner(from, right, rightColor),
                                          corner(to, right, rightColor), corner(to, left, leftColor)};
            Renderer::DrawPolygon(Renderer::GetWhiteRegion(), corners);
        };
        float half = band.Width / 2;
        Color none = band.Color.WithAlpha(0);
        strip(-half - band.Soft, none, -half, band.Color);
        constexpr float litWidth = 1.3f;  // light changes evenly over this width
        int pieces = std::max(1, int(std::ceil(band.Width / litWidth)));
        for (int i = 0; i < pieces; i++)
            strip(-half + band.Width * i / pieces, band.Color, -half + band.Width * (i + 1) / pieces, band.Color);
        strip(half, band.Color, half + band.Soft, none);
    }

    Point middle;
    Rect world;  // what is seen of it; its "bottom" is above
    Illumination illumination;
};
}  // namespace

const GroundTheme* GroundTheme::Find(std::string_view name) { return All().Find(name); }
const std::vector<FileError>& GroundTheme::GetErrors() { return All().Errors; }

void Ground::Draw(const Rect& area, bool) {
    Rect seen = Renderer::GetVisibleArea().Intersection(area);
    if (!ground || seen.IsEmpty()) return;
    Renderer::ClipScope clip(area);

    Painter painter(Owner().WorldPosition(), seen, ground->Shade);
    if (ground->Base.A > 0) painter.PaintEarth(*ground);
    int kind = 0;
    for (auto& layer : ground->Layers) std::visit([&](auto& what) { painter.Paint(what, kind++); }, layer);
}
