#include "engine/view/Ground.h"

#include <cmath>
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

    // Copies the theme that the word names, if any, and sets the fields in the arguments of the word.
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

// Returns how much of a patch covers a position, from 0 to 1. Each `seed` has its own patches.
float GetPatchCoverage(Point position, int seed) {
    constexpr float patchSize = 3.2f;        // world units
    constexpr float detailFrequency = 2.3f;  // frequency of small details, as a multiple of the frequency of patches
    constexpr int detailSeedOffset = 9;
    constexpr float threshold = .56f, edgeWidth = .16f;  // noise value at which a patch starts, width of its edge
    float x = position.X / patchSize, y = position.Y / patchSize;
    float largeNoise = GetSmoothNoise(x, y, seed);
    float detailNoise = GetSmoothNoise(x * detailFrequency, y * detailFrequency, seed + detailSeedOffset);
    float noise = largeNoise * .75f + detailNoise * .25f;
    return SmoothStep(std::clamp((noise - threshold) / edgeWidth, 0.f, 1.f));
}

// Draws the visible part of a ground.
class GroundPainter {
public:
    // `visibleArea` is in pixels, relative to the world position `center`.
    GroundPainter(Point center, const Rect& visibleArea, Color shade)
        : center(center),
          worldArea{center.X + visibleArea.X / PixelsPerUnit, center.Y - visibleArea.MaxY() / PixelsPerUnit,
                    visibleArea.W / PixelsPerUnit, visibleArea.H / PixelsPerUnit},
          illumination(worldArea, shade) {}

    // Draws the base color with its patches. The patches are part of the vertex colors, because transparent pictures
    // are slower.
    void PaintSurface(const GroundTheme& theme) const {
        int bottom = int(std::floor(worldArea.Y / SurfaceCellSize));
        int top = int(std::ceil(worldArea.MaxY() / SurfaceCellSize));
        std::vector<Renderer::Vertex> lower = CreateSurfaceVertices(theme, bottom);
        for (int row = bottom + 1; row <= top; row++) {
            std::vector<Renderer::Vertex> upper = CreateSurfaceVertices(theme, row);
            for (size_t i = 1; i < upper.size(); i++) {
                const Renderer::Vertex cell[] = {upper[i - 1], upper[i], lower[i], lower[i - 1]};
                Renderer::DrawPolygon(Renderer::GetWhiteRegion(), cell);
            }
            lower = std::move(upper);
        }
    }

    // Draws one layer. Layers with different seeds have different random patterns.
    void PaintLayer(const std::variant<GroundTheme::Decoration, GroundTheme::Band>& layer, int seed) const {
        if (auto* decoration = std::get_if<GroundTheme::Decoration>(&layer)) PaintDecoration(*decoration, seed);
        if (auto* band = std::get_if<GroundTheme::Band>(&layer)) PaintBand(*band);
    }

private:
    // A part of a stripe between two positions along its center line.
    struct Dash {
        const GroundTheme::Band& Band;
        int StripeIndex;
        float Start, End;
    };
    // A line along a stripe.
    struct ColoredLine {
        float CenterOffset;  // distance from the center line of the stripe
        ::Color Color;
    };
    static constexpr float SurfaceCellSize = .75f;  // world units; colors are interpolated inside a cell

    Point ToPixel(Point position) const {
        return {(position.X - center.X) * PixelsPerUnit, (center.Y - position.Y) * PixelsPerUnit};
    }

    // Returns the corners of the surface cells in one row, from left to right.
    std::vector<Renderer::Vertex> CreateSurfaceVertices(const GroundTheme& theme, int row) const {
        constexpr int patchSeed = 0, lightPatchSeed = 1;
        int left = int(std::floor(worldArea.X / SurfaceCellSize));
        int right = int(std::ceil(worldArea.MaxX() / SurfaceCellSize));
        std::vector<Renderer::Vertex> vertices;
        for (int column = left; column <= right; column++) {
            Point position{column * SurfaceCellSize, row * SurfaceCellSize};
            Color color = Lerp(theme.Base, theme.Patch, GetPatchCoverage(position, patchSeed));
            color = Lerp(color, theme.Light, GetPatchCoverage(position, lightPatchSeed));
            vertices.push_back({ToPixel(position), {}, illumination.GetLitColor(color, position)});
        }
        return vertices;
    }

    // Draws the decoration in all visible cells and their neighbors, from top to bottom.
    void PaintDecoration(const GroundTheme::Decoration& decoration, int seed) const {
        Vec cellSize = decoration.Field;
        int left = int(std::floor(worldArea.X / cellSize.X)), right = int(std::floor(worldArea.MaxX() / cellSize.X));
        int bottom = int(std::floor(worldArea.Y / cellSize.Y)), top = int(std::floor(worldArea.MaxY() / cellSize.Y));
        for (int row = top + 1; row >= bottom - 1; row--)
            for (int column = left - 1; column <= right + 1; column++)
                if (HasDecoration(decoration, column, row, seed)) DrawDecoration(decoration, column, row, seed);
    }

    // The purposes of the random numbers of a cell.
    enum CellRandom { Existence, Size, Mirroring, OffsetX, OffsetY, Rotation };
    static float GetCellRandom(int column, int row, int layerSeed, CellRandom purpose) {
        return GetNoise(column, row, layerSeed * 8 + 20 + purpose);
    }

    // Returns a factor for the number of decorations around a cell, so that they form clusters.
    static float GetClusterDensity(int column, int row, int seed) {
        constexpr float clusterSize = 3;  // in cells
        return 2 * SmoothStep(GetSmoothNoise(column / clusterSize, row / clusterSize, seed));
    }

    static bool HasDecoration(const GroundTheme::Decoration& decoration, int column, int row, int seed) {
        float density = decoration.Laid ? 1 : GetClusterDensity(column, row, seed);
        return GetCellRandom(column, row, seed, Existence) < decoration.Often * density;
    }

    void DrawDecoration(const GroundTheme::Decoration& decoration, int column, int row, int seed) const {
        // Returns a random number from -1 to 1, or 0 for a regular decoration.
        auto getVariation = [&](CellRandom purpose) {
            return decoration.Laid ? 0 : GetCellRandom(column, row, seed, purpose) * 2 - 1;
        };
        Vec cellPosition{column + .5f + getVariation(OffsetX) / 2, row + .5f + getVariation(OffsetY) / 2};
        Point position = Point() + cellPosition.ScaledBy(decoration.Field);
        Vec mirroring{getVariation(Mirroring) < 0 ? -1.f : 1.f, 1};
        float rotation = decoration.Turn * getVariation(Rotation);
        float sizeFactor = decoration.Size * (1 + decoration.Vary * getVariation(Size));
        Renderer::TransformScope transform(Transform::Create(ToPixel(position), mirroring, rotation));
        decoration.Pic.Draw(Rect::FromCenter({}, decoration.Pic.Size() * sizeFactor),
                            illumination.GetLitColor(decoration.Tint, position));
    }

    void PaintBand(const GroundTheme::Band& band) const {
        // For horizontal bands, the axes are exchanged, so that the stripes always follow the Y axis.
        const Rect visibleArea = band.Across ? Rect{worldArea.Y, worldArea.X, worldArea.H, worldArea.W} : worldArea;
        float maxDistance = band.Bend + band.Width / 2 + band.Soft;  // from a stripe's edge to its straight center line
        int firstStripe = int(std::ceil((visibleArea.X - maxDistance - band.Shift) / band.Apart));
        int lastStripe = int(std::floor((visibleArea.MaxX() + maxDistance - band.Shift) / band.Apart));
        float dashLength = band.Dash.X > 0 ? band.Dash.X : 1;
        float dashInterval = dashLength + band.Dash.Y;
        float firstDash = std::floor(visibleArea.Y / dashInterval);
        for (int stripe = firstStripe; stripe <= lastStripe; stripe++)
            for (float dash = firstDash; dash * dashInterval < visibleArea.MaxY(); dash++) {
                float start = dash * dashInterval;
                PaintDash({band, stripe, start, start + dashLength});
            }
    }

    // Draws a dash and its fading edges.
    void PaintDash(const Dash& dash) const {
        const GroundTheme::Band& band = dash.Band;
        const Color transparent = band.Color.WithAlpha(0);
        float halfWidth = band.Width / 2;
        PaintBetween(dash, {-halfWidth - band.Soft, transparent}, {-halfWidth, band.Color});
        constexpr float litPieceWidth = 1.3f;  // world units; light is interpolated inside a piece
        int pieceCount = std::max(1, int(std::ceil(band.Width / litPieceWidth)));
        for (int i = 0; i < pieceCount; i++) {
            float left = -halfWidth + band.Width * i / pieceCount;
            float right = -halfWidth + band.Width * (i + 1) / pieceCount;
            PaintBetween(dash, {left, band.Color}, {right, band.Color});
        }
        PaintBetween(dash, {halfWidth, band.Color}, {halfWidth + band.Soft, transparent});
    }

    // Fills the area between two lines along a dash.
    void PaintBetween(const Dash& dash, const ColoredLine& left, const ColoredLine& right) const {
        const Renderer::Vertex corners[] = {
            CreateDashVertex(dash, dash.Start, left), CreateDashVertex(dash, dash.Start, right),
            CreateDashVertex(dash, dash.End, right), CreateDashVertex(dash, dash.End, left)};
        Renderer::DrawPolygon(Renderer::GetWhiteRegion(), corners);
    }

    // Creates a vertex on a line along a dash. `along` is the position in the direction of the stripe.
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
