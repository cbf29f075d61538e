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

// A patch of other earth: its outline wanders, and its border is soft.
const AtlasRegion& Spot(int kind) {
    static AtlasRegion spots[5];
    AtlasRegion& spot = spots[kind];
    if (Renderer::IsInAtlas(spot)) return spot;
    constexpr int side = 256;
    Bitmap bitmap(side, side);
    for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++) {
            Vec from{(x + .5f) / side * 2 - 1, (y + .5f) / side * 2 - 1};
            float hills = Hills(x / 56.f, y / 56.f, kind) * .7f + Hills(x / 22.f, y / 22.f, kind + 9) * .3f;
            float high = 1 - from.Length() - hills * .62f;
            bitmap.At(x, y) = SmoothStep(std::clamp(high * 6, 0.f, 1.f));
        }
    return spot = Renderer::AddToAtlas(bitmap);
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

    void PaintBase(Color color, const Rect& seen) const {
        PaintLit(Renderer::GetWhiteRegion(), seen, Transform(), color);
    }

    // Patches of one colour and about that many pixels; each `kind` has its own places.
    void PaintSpots(Color color, float pixels, int kind) const {
        constexpr float field = 5, often = .55f;
        int k = kind * 8;
        ForEachField({field, field}, [&](int x, int y) {
            if (Drawn(x, y, k + 1) > often) return;
            float size = pixels * (.7f + .8f * Drawn(x, y, k + 2));
            Point at = Pixel({(x + Drawn(x, y, k + 3)) * field, (y + Drawn(x, y, k + 4)) * field});
            Transform place =
                Transform::Create(at, {1.25f, .8f}) * Transform::Create({}, {1, 1}, 360 * Drawn(x, y, k + 5));
            PaintLit(Spot(int(Drawn(x, y, k + 6) * 4.99f)), Rect::FromCenter({}, {size, size}), place, color);
        });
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
    // Length of the pieces in which surfaces are lit, in world units. Colors change evenly inside a piece.
    static constexpr float litPiece = 1.3f;

    Point Pixel(Point place) const {
        return {(place.X - middle.X) * PixelsPerUnit, (middle.Y - place.Y) * PixelsPerUnit};
    }
    Point PlaceOf(Point pixel) const {
        return {middle.X + pixel.X / PixelsPerUnit, middle.Y - pixel.Y / PixelsPerUnit};
    }

    // Draws a patch over `area`, a rectangle in `space`. Each corner of its pieces has the light of its place.
    void PaintLit(const AtlasRegion& patch, const Rect& area, const Transform& space, Color color) const {
        auto countPieces = [](float pixels) { return std::max(1, int(std::ceil(pixels / PixelsPerUnit / litPiece))); };
        int columns = countPieces(area.W), rows = countPieces(area.H);
        std::vector<Renderer::Vertex> corners;
        for (int row = 0; row <= rows; row++)
            for (int column = 0; column <= columns; column++) {
                Point on{float(column) / columns, float(row) / rows};
                Point at = space.Apply(area.MinCorner() + area.Size().ScaledBy(on.ToVec()));
                corners.push_back({at, on, illumination.Shine(color, PlaceOf(at))});
            }
        for (int row = 0; row < rows; row++)
            for (int column = 0; column < columns; column++) {
                const Renderer::Vertex* upper = &corners[row * (columns + 1) + column];
                const Renderer::Vertex* lower = upper + columns + 1;
                Renderer::Vertex piece[] = {upper[0], upper[1], lower[1], lower[0]};
                Renderer::DrawPolygon(patch, piece);
            }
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
        int pieces = std::max(1, int(std::ceil(band.Width / litPiece)));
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
    constexpr float darkSpot = 560, lightSpot = 360;
    Rect seen = Renderer::GetVisibleArea().Intersection(area);
    if (!ground || seen.IsEmpty()) return;
    Renderer::ClipScope clip(area);

    Painter painter(Owner().WorldPosition(), seen, ground->Shade);
    if (ground->Base.A > 0) painter.PaintBase(ground->Base, seen);
    if (ground->Patch != ground->Base) painter.PaintSpots(ground->Patch, darkSpot, 0);
    if (ground->Light != ground->Base) painter.PaintSpots(ground->Light, lightSpot, 1);
    int kind = 0;
    for (auto& layer : ground->Layers) std::visit([&](auto& what) { painter.Paint(what, kind++); }, layer);
}
