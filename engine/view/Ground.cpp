#include "engine/view/Ground.h"

#include <array>
#include <cmath>
#include <span>
#include <utility>

#include "engine/base/MarkupFields.h"
#include "engine/view/GroundLight.h"

COMPONENT(Ground);

namespace {
struct ThemeLibrary : AssetLibrary<GroundTheme> {
    ThemeLibrary() {
        for (auto& line : LoadMarkup("assets/grounds.txt", Errors)) AddTheme(line);
        LogErrors();
    }

private:
    void AddTheme(const MarkupLine& line) {
        GroundTheme& theme = Items[line.Name];
        theme.Name = line.Name;
        for (auto& word : line.Words) ApplyWord(word, line, theme);
        for (auto& layerLine : line.Children) {
            bool isBand = !layerLine.Words.empty() && layerLine.Words.front().Text == "Band";
            if (isBand) theme.Layers.emplace_back(ReadBand(layerLine));
            else theme.Layers.emplace_back(ReadDecoration(layerLine));
        }
    }

    // If the word is the name of another theme, copies that theme. The arguments of the word are fields of the new
    // theme.
    void ApplyWord(MarkupWord word, const MarkupLine& line, GroundTheme& theme) {
        if (const GroundTheme* baseTheme = Find(word.Text)) {
            theme = *baseTheme;
            theme.Name = line.Name;
            word.Text.clear();
        }
        bool isValid = SetFieldsFromMarkup(theme, word, line, "a ground", Errors);
        if (!isValid) Errors.push_back(line.MakeError("there is no ground " + word.Text));
    }

    GroundTheme::Decoration ReadDecoration(const MarkupLine& line) {
        GroundTheme::Decoration decoration;
        for (auto& word : line.Words) {
            bool isField = SetFieldsFromMarkup(decoration, word, line, "a ground decoration", Errors);
            bool isValid = isField || FromText(word.Text, decoration.Pic);
            if (!isValid) Errors.push_back(line.MakeError("there is no picture " + word.Text));
        }
        return decoration;
    }

    GroundTheme::Band ReadBand(const MarkupLine& line) {
        GroundTheme::Band band;
        for (auto& word : line.Words) SetFieldsFromMarkup(band, word, line, "a band", Errors);
        return band;
    }
};
ThemeLibrary& GetThemes() {
    static ThemeLibrary themes;
    return themes;
}

// Returns a pseudo-random number from 0 to 1 that is always the same for these arguments.
float GetNoise(int x, int y, int seed) {
    unsigned hash = unsigned(x) * 73856093u ^ unsigned(y) * 19349663u ^ unsigned(seed + 7) * 83492791u;
    hash = (hash ^ (hash >> 13)) * 1274126177u;
    return float((hash ^ (hash >> 16)) & 0xFFFF) / 0x10000;
}

// Interpolates GetNoise() between whole coordinates.
float GetSmoothNoise(float x, float y, int seed) {
    int column = int(std::floor(x)), row = int(std::floor(y));
    float fractionX = SmoothStep(x - column), fractionY = SmoothStep(y - row);
    float top = Lerp(GetNoise(column, row, seed), GetNoise(column + 1, row, seed), fractionX);
    float bottom = Lerp(GetNoise(column, row + 1, seed), GetNoise(column + 1, row + 1, seed), fractionX);
    return Lerp(top, bottom, fractionY);
}

// Returns the noise whose highest areas are patches. Each `seed` has its own patches.
float GetPatchNoise(Point position, int seed) {
    constexpr float patchSize = 3.6f;        // world units
    constexpr float detailFrequency = 2.3f;  // frequency of small details, as a multiple of the frequency of patches
    constexpr int detailSeedOffset = 9;
    float x = position.X / patchSize, y = position.Y / patchSize;
    float largeNoise = GetSmoothNoise(x, y, seed);
    float detailNoise = GetSmoothNoise(x * detailFrequency, y * detailFrequency, seed + detailSeedOffset);
    constexpr float largeNoiseShare = .8f;
    return largeNoise * largeNoiseShare + detailNoise * (1 - largeNoiseShare);
}

// Draws the visible part of a Ground component.
class GroundPainter {
public:
    // `visibleArea` is in pixels, relative to the world position `center`.
    GroundPainter(Point center, const Rect& visibleArea, Color shade)
        : center(center),
          worldArea{center.X + visibleArea.X / PixelsPerUnit, center.Y - visibleArea.MaxY() / PixelsPerUnit,
                    visibleArea.W / PixelsPerUnit, visibleArea.H / PixelsPerUnit},
          illumination(worldArea, shade) {}

    // Draws the base color and its patches. The patches are polygons, because transparent pictures are slower.
    void PaintSurface(const GroundTheme& theme) const {
        int bottom = int(std::floor(worldArea.Y / SurfaceCellSize));
        int top = int(std::ceil(worldArea.MaxY() / SurfaceCellSize));
        std::vector<SurfaceCorner> lowerCorners = CreateSurfaceCorners(bottom);
        for (int row = bottom + 1; row <= top; row++) {
            std::vector<SurfaceCorner> upperCorners = CreateSurfaceCorners(row);
            const auto getCell = [&](size_t left, size_t right) {
                return SurfaceCell{upperCorners[left], upperCorners[right], lowerCorners[right], lowerCorners[left]};
            };
            const size_t lastCorner = upperCorners.size() - 1;
            for (size_t left = 0, right; left < lastCorner; left = right) {
                right = left + 1;
                // Two cells of the same color are painted as a single one, which is faster.
                const Surface surface = GetSurface(getCell(left, right));
                const bool hasSameNeighbor =
                    surface != Surface::Mixed && right < lastCorner && GetSurface(getCell(right, right + 1)) == surface;
                if (hasSameNeighbor) right++;
                PaintSurfaceCell(theme, getCell(left, right));
            }
            lowerCorners = std::move(upperCorners);
        }
    }

    // Draws one layer. Layers with different seeds have different random patterns.
    void PaintLayer(const std::variant<GroundTheme::Decoration, GroundTheme::Band>& layer, int seed) const {
        if (auto* decoration = std::get_if<GroundTheme::Decoration>(&layer)) PaintDecoration(*decoration, seed);
        if (auto* band = std::get_if<GroundTheme::Band>(&layer)) PaintBand(*band);
    }

private:
    // A cell in the grid of a decoration.
    struct Cell {
        int Column, Row;
        int LayerSeed;
    };
    // A range of positions in world units.
    struct Interval {
        float Start, End;
    };
    struct DashPattern {
        float DashLength, GapLength;
    };
    // A piece of a stripe. `Start` and `End` are positions along the stripe.
    struct Dash {
        const GroundTheme::Band& Band;
        int StripeIndex;
        float Start, End;
    };
    // A thin line that runs along a stripe. Polygons are filled between two of these lines.
    struct ColoredLine {
        float CenterOffset;  // distance from the center line of the stripe
        ::Color Color;
    };
    // A corner of a surface cell. `Noise` determines where the dark and the light patches are.
    struct SurfaceCorner {
        Point Position;
        float Noise[2];
    };
    using SurfaceCell = std::array<SurfaceCorner, 4>;
    static constexpr float PatchBorderStart = .6f, PatchStart = .615f;  // noise values
    static constexpr float SurfaceCellSize = .75f;  // world units; the edges of patches are straight inside a cell

    Point ToPixel(Point position) const {
        return {(position.X - center.X) * PixelsPerUnit, (center.Y - position.Y) * PixelsPerUnit};
    }

    // Returns the corners of the surface cells in one row, from left to right.
    std::vector<SurfaceCorner> CreateSurfaceCorners(int row) const {
        int left = int(std::floor(worldArea.X / SurfaceCellSize));
        int right = int(std::ceil(worldArea.MaxX() / SurfaceCellSize));
        std::vector<SurfaceCorner> corners;
        for (int column = left; column <= right; column++) {
            Point position{column * SurfaceCellSize, row * SurfaceCellSize};
            corners.push_back({position, {GetPatchNoise(position, 0), GetPatchNoise(position, 1)}});
        }
        return corners;
    }

    // What a cell shows: only the base color, only a dark or a light patch, or several of them.
    enum class Surface { Base, Dark, Light, Mixed };
    static Surface GetSurface(const SurfaceCell& cell) {
        enum Kind { Dark, Light };
        const auto isInPatch = [&](Kind kind) {
            return std::ranges::all_of(cell, [=](auto& corner) { return corner.Noise[kind] >= PatchStart; });
        };
        const auto isOutside = [&](Kind kind) {
            return std::ranges::all_of(cell, [=](auto& corner) { return corner.Noise[kind] < PatchBorderStart; });
        };
        if (isInPatch(Light)) return Surface::Light;
        if (!isOutside(Light)) return Surface::Mixed;
        if (isInPatch(Dark)) return Surface::Dark;
        return isOutside(Dark) ? Surface::Base : Surface::Mixed;
    }

    // Draws the light patches over the dark ones. A narrow border in a mixed color smooths their edges. Skips
    // everything below a layer that covers the whole cell.
    void PaintSurfaceCell(const GroundTheme& theme, const SurfaceCell& cell) const {
        enum Kind { Dark, Light };
        const struct {
            int Kind;
            float Start;
            ::Color Color;
        } layers[] = {{Dark, 0, theme.Base},
                      {Dark, PatchBorderStart, Lerp(theme.Base, theme.Patch, .5f)},
                      {Dark, PatchStart, theme.Patch},
                      {Light, PatchBorderStart, Lerp(theme.Base, theme.Light, .5f)},
                      {Light, PatchStart, theme.Light}};
        size_t lowestVisible = std::size(layers) - 1;
        auto coversCell = [&](const auto& layer) {
            return std::ranges::all_of(cell, [&](auto& corner) { return corner.Noise[layer.Kind] >= layer.Start; });
        };
        while (!coversCell(layers[lowestVisible])) lowestVisible--;
        for (const auto& layer : std::span(layers).subspan(lowestVisible))
            FillWhereNoiseExceeds(layer.Start, cell, layer.Kind, layer.Color);
    }

    void FillWhereNoiseExceeds(float threshold, const SurfaceCell& cell, int kind, Color color) const {
        Renderer::Vertex polygon[2 * std::tuple_size_v<SurfaceCell>];
        size_t cornerCount = 0;
        auto addCorner = [&](Point position) {
            polygon[cornerCount++] = {ToPixel(position), {}, illumination.GetLitColor(color, position)};
        };
        for (size_t i = 0; i < cell.size(); i++) {
            const SurfaceCorner &corner = cell[i], &next = cell[(i + 1) % cell.size()];
            const float height = corner.Noise[kind] - threshold, nextHeight = next.Noise[kind] - threshold;
            if (height >= 0) addCorner(corner.Position);
            const bool crossesEdge = (height >= 0) != (nextHeight >= 0);
            if (crossesEdge) addCorner(Lerp(corner.Position, next.Position, height / (height - nextHeight)));
        }
        if (cornerCount > 0) Renderer::DrawPolygon(Renderer::GetWhiteRegion(), std::span(polygon, cornerCount));
    }

    // Draws the decoration in all visible cells and their neighbors, from top to bottom.
    void PaintDecoration(const GroundTheme::Decoration& decoration, int seed) const {
        Vec cellSize = decoration.Field;
        int left = int(std::floor(worldArea.X / cellSize.X)), right = int(std::floor(worldArea.MaxX() / cellSize.X));
        int bottom = int(std::floor(worldArea.Y / cellSize.Y)), top = int(std::floor(worldArea.MaxY() / cellSize.Y));
        for (int row = top + 1; row >= bottom - 1; row--)
            for (int column = left - 1; column <= right + 1; column++) {
                const Cell cell{.Column = column, .Row = row, .LayerSeed = seed};
                if (HasDecoration(decoration, cell)) DrawDecoration(decoration, cell);
            }
    }

    // The purposes of the random numbers of a cell.
    enum class CellRandom { Existence, Size, Mirroring, OffsetX, OffsetY, Rotation };
    static float GetCellRandom(const Cell& cell, CellRandom purpose) {
        return GetNoise(cell.Column, cell.Row, cell.LayerSeed * 8 + 20 + int(purpose));
    }

    // Returns a factor for the number of decorations around a cell, so that they form clusters.
    static float GetClusterDensity(const Cell& cell) {
        constexpr float clusterSize = 3;  // in cells
        return 2 * SmoothStep(GetSmoothNoise(cell.Column / clusterSize, cell.Row / clusterSize, cell.LayerSeed));
    }

    static bool HasDecoration(const GroundTheme::Decoration& decoration, const Cell& cell) {
        float density = decoration.Laid ? 1 : GetClusterDensity(cell);
        return GetCellRandom(cell, CellRandom::Existence) < decoration.Often * density;
    }

    // Returns a random number from -1 to 1, or 0 if the decoration has no random changes.
    static float GetVariation(const GroundTheme::Decoration& decoration, const Cell& cell, CellRandom purpose) {
        const bool isRegular = decoration.Laid;
        return isRegular ? 0 : GetCellRandom(cell, purpose) * 2 - 1;
    }

    static Point GetDecorationPosition(const GroundTheme::Decoration& decoration, const Cell& cell) {
        constexpr float maxOffset = .5f;  // from the center of the cell, as a fraction of its size
        const float offsetX = maxOffset * GetVariation(decoration, cell, CellRandom::OffsetX);
        const float offsetY = maxOffset * GetVariation(decoration, cell, CellRandom::OffsetY);
        const Vec positionInCells{cell.Column + .5f + offsetX, cell.Row + .5f + offsetY};
        const Vec cellSize = decoration.Field;
        return Point() + positionInCells.ScaledBy(cellSize);
    }

    void DrawDecoration(const GroundTheme::Decoration& decoration, const Cell& cell) const {
        const Point position = GetDecorationPosition(decoration, cell);
        const bool isMirrored = GetVariation(decoration, cell, CellRandom::Mirroring) < 0;
        const Vec scale{isMirrored ? -1.f : 1.f, 1};
        const float maxRotation = decoration.Turn;
        const float rotation = maxRotation * GetVariation(decoration, cell, CellRandom::Rotation);
        const float maxSizeChange = decoration.Vary;
        const float sizeChange = maxSizeChange * GetVariation(decoration, cell, CellRandom::Size);
        const float sizeFactor = decoration.Size * (1 + sizeChange);
        Renderer::TransformScope transform(Transform::Create(ToPixel(position), scale, rotation));
        decoration.Pic.Draw(Rect::FromCenter({}, decoration.Pic.Size() * sizeFactor),
                            illumination.GetLitColor(decoration.Tint, position));
    }

    void PaintBand(const GroundTheme::Band& band) const {
        Interval visibleAcrossStripes{worldArea.X, worldArea.MaxX()};
        Interval visibleAlongStripes{worldArea.Y, worldArea.MaxY()};
        const bool isHorizontal = band.Across;
        if (isHorizontal) std::swap(visibleAcrossStripes, visibleAlongStripes);

        const float firstStripePosition = band.Shift;
        const float stripeInterval = band.Apart;
        const float maxCurveOffset = band.Bend;
        const float fadeWidth = band.Soft;
        const float maxStripeOffset = maxCurveOffset + band.Width / 2 + fadeWidth;
        const float start = visibleAcrossStripes.Start - maxStripeOffset - firstStripePosition;
        const float end = visibleAcrossStripes.End + maxStripeOffset - firstStripePosition;
        const int firstStripe = int(std::ceil(start / stripeInterval));
        const int lastStripe = int(std::floor(end / stripeInterval));
        for (int stripe = firstStripe; stripe <= lastStripe; stripe++) PaintStripe(band, stripe, visibleAlongStripes);
    }

    // Returns short dashes without gaps for a continuous stripe, so that the stripe can be curved.
    static DashPattern GetDashPattern(const GroundTheme::Band& band) {
        const bool isContinuous = band.Dash.X <= 0;
        if (isContinuous) return {.DashLength = 1, .GapLength = 0};
        return {.DashLength = band.Dash.X, .GapLength = band.Dash.Y};
    }

    void PaintStripe(const GroundTheme::Band& band, int stripeIndex, const Interval& visibleAlongStripe) const {
        const auto [dashLength, gapLength] = GetDashPattern(band);
        const float dashInterval = dashLength + gapLength;
        const int firstDash = int(std::floor(visibleAlongStripe.Start / dashInterval));
        for (int dash = firstDash; dash * dashInterval < visibleAlongStripe.End; dash++) {
            const float start = dash * dashInterval;
            PaintDash({band, stripeIndex, start, start + dashLength});
        }
    }

    // Draws a dash and its fading edges.
    void PaintDash(const Dash& dash) const {
        const GroundTheme::Band& band = dash.Band;
        const float halfWidth = band.Width / 2;
        const float fadeWidth = band.Soft;
        const Color transparent = band.Color.WithAlpha(0);
        const ColoredLine outerLeft{-halfWidth - fadeWidth, transparent};
        const ColoredLine innerLeft{-halfWidth, band.Color};
        const ColoredLine innerRight{halfWidth, band.Color};
        const ColoredLine outerRight{halfWidth + fadeWidth, transparent};
        FillBetween(dash, outerLeft, innerLeft);
        FillMiddle(dash);
        FillBetween(dash, innerRight, outerRight);
    }

    // Fills a dash without its fading edges. Light is computed only at the corners of polygons, so a wide dash consists
    // of several polygons side by side.
    void FillMiddle(const Dash& dash) const {
        constexpr float maxDistanceBetweenLitCorners = 1.3f;  // world units
        const GroundTheme::Band& band = dash.Band;
        const float halfWidth = band.Width / 2;
        const int polygonCount = std::max(1, int(std::ceil(band.Width / maxDistanceBetweenLitCorners)));
        for (int i = 0; i < polygonCount; i++) {
            const float left = -halfWidth + band.Width * i / polygonCount;
            const float right = -halfWidth + band.Width * (i + 1) / polygonCount;
            FillBetween(dash, {left, band.Color}, {right, band.Color});
        }
    }

    // Fills the part of a dash between two lines. Both lines run along the stripe.
    void FillBetween(const Dash& dash, const ColoredLine& left, const ColoredLine& right) const {
        const Renderer::Vertex corners[] = {
            CreateDashVertex(dash, dash.Start, left), CreateDashVertex(dash, dash.Start, right),
            CreateDashVertex(dash, dash.End, right), CreateDashVertex(dash, dash.End, left)};
        Renderer::DrawPolygon(Renderer::GetWhiteRegion(), corners);
    }

    // Creates a corner of a polygon. The corner is on `line`, which runs along a stripe. `along` is the position in the
    // direction of the stripe.
    Renderer::Vertex CreateDashVertex(const Dash& dash, float along, const ColoredLine& line) const {
        constexpr float curveLength = 11;  // world units
        const GroundTheme::Band& band = dash.Band;
        float curve = GetSmoothNoise(along / curveLength, float(dash.StripeIndex), band.Across) * 2 - 1;
        float across = band.Shift + dash.StripeIndex * band.Apart + band.Bend * curve + line.CenterOffset;
        Point position = band.Across ? Point{along, across} : Point{across, along};
        return {ToPixel(position), {}, illumination.GetLitColor(line.Color, position)};
    }

    Point center;
    Rect worldArea;  // the visible area in world units
    Illumination illumination;
};
}  // namespace

const GroundTheme* GroundTheme::Find(std::string_view name) { return GetThemes().Find(name); }
const std::vector<FileError>& GroundTheme::GetLoadErrors() { return GetThemes().Errors; }

void Ground::Draw(const Rect& area, bool) {
    Rect visibleArea = Renderer::GetVisibleArea().Intersection(area);
    if (!ground || visibleArea.IsEmpty()) return;
    Renderer::ClipScope clip(area);

    const GroundPainter painter(Owner().WorldPosition(), visibleArea, ground->Shade);
    if (ground->Base.A > 0) painter.PaintSurface(*ground);
    for (size_t i = 0; i < ground->Layers.size(); i++) painter.PaintLayer(ground->Layers[i], int(i));
}
