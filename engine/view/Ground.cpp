#include "engine/view/Ground.h"

#include <cmath>
#include <utility>

#include "engine/base/MarkupFields.h"
#include "engine/view/GroundLight.h"

COMPONENT(Ground)

namespace {
struct ThemeLibrary : AssetLibrary<GroundTheme> {
    ThemeLibrary() {
        for (auto& line : LoadMarkup("assets/grounds.txt", Errors)) {
            GroundTheme& theme = Items[line.Name];
            theme.Name = line.Name;
            for (MarkupWord word : line.Words) {
                if (const GroundTheme* base = Find(word.Text)) {
                    theme = *base;
                    theme.Name = line.Name;
                    word.Text.clear();
                }
                if (!SetFieldsFromMarkup(theme, word, line, "a ground", Errors))
                    Errors.push_back(line.MakeError("there is no ground " + word.Text));
            }
            for (auto& layer : line.Children) {
                bool isBand = !layer.Words.empty() && layer.Words.front().Text == "Band";
                if (isBand) theme.Layers.emplace_back(ReadBand(layer));
                else theme.Layers.emplace_back(ReadDecoration(layer));
            }
        }
        LogErrors();
    }

    GroundTheme::Decoration ReadDecoration(const MarkupLine& line) {
        GroundTheme::Decoration decoration;
        for (auto& word : line.Words) {
            if (!SetFieldsFromMarkup(decoration, word, line, "a ground decoration", Errors) &&
                !FromText(word.Text, decoration.Pic))
                Errors.push_back(line.MakeError("there is no picture " + word.Text));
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
    unsigned n = unsigned(x) * 73856093u ^ unsigned(y) * 19349663u ^ unsigned(seed + 7) * 83492791u;
    n = (n ^ (n >> 13)) * 1274126177u;
    return float((n ^ (n >> 16)) & 0xFFFF) / 0x10000;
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
    constexpr float threshold = .56f, edgeWidth = .16f;  // noise value at which a patch starts, width of its edge
    float coarse = GetSmoothNoise(position.X / patchSize, position.Y / patchSize, seed);
    float fine =
        GetSmoothNoise(position.X / patchSize * detailFrequency, position.Y / patchSize * detailFrequency, seed + 9);
    return SmoothStep(std::clamp((coarse * .75f + fine * .25f - threshold) / edgeWidth, 0.f, 1.f));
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
        constexpr float cellSize = .75f;  // world units; colors are interpolated inside a cell
        constexpr int patchSeed = 0, lightPatchSeed = 1;
        int left = int(std::floor(worldArea.X / cellSize)), right = int(std::ceil(worldArea.MaxX() / cellSize));
        int bottom = int(std::floor(worldArea.Y / cellSize)), top = int(std::ceil(worldArea.MaxY() / cellSize));
        std::vector<Renderer::Vertex> upper, lower;
        for (int row = bottom; row <= top; row++) {
            for (int column = left; column <= right; column++) {
                Point position{column * cellSize, row * cellSize};
                Color color = Lerp(theme.Base, theme.Patch, GetPatchCoverage(position, patchSeed));
                color = Lerp(color, theme.Light, GetPatchCoverage(position, lightPatchSeed));
                upper.push_back({ToPixel(position), {}, illumination.GetLitColor(color, position)});
            }
            for (size_t i = 1; i < lower.size(); i++) {
                Renderer::Vertex cell[] = {upper[i - 1], upper[i], lower[i], lower[i - 1]};
                Renderer::DrawPolygon(Renderer::GetWhiteRegion(), cell);
            }
            lower = std::exchange(upper, {});
        }
    }

    void Paint(const GroundTheme::Decoration& decoration, int seed) const {
        constexpr float clusterSize = 3;  // size of a cluster of decorations in cells
        int cellSeed = seed * 8 + 20;
        ForEachCell(decoration.Field, [&](int x, int y) {
            float density =
                decoration.Laid ? 1 : 2 * SmoothStep(GetSmoothNoise(x / clusterSize, y / clusterSize, seed));
            if (GetNoise(x, y, cellSeed) >= decoration.Often * density) return;
            // Returns a random number from -1 to 1, or 0 for a regular decoration.
            auto getRandom = [&](int purpose) {
                return decoration.Laid ? 0 : GetNoise(x, y, cellSeed + purpose) * 2 - 1;
            };
            Vec cellPosition{x + .5f + getRandom(3) / 2, y + .5f + getRandom(4) / 2};
            Vec mirroring{getRandom(2) < 0 ? -1.f : 1.f, 1};
            float size = decoration.Size * (1 + decoration.Vary * getRandom(1));
            float rotation = decoration.Turn * getRandom(5);
            Point position = Point() + cellPosition.ScaledBy(decoration.Field);
            Renderer::TransformScope transform(Transform::Create(ToPixel(position), mirroring, rotation));
            decoration.Pic.Draw(Rect::FromCenter({}, decoration.Pic.Size() * size),
                                illumination.GetLitColor(decoration.Tint, position));
        });
    }

    void Paint(const GroundTheme::Band& band, int) const {
        // The visible area. For horizontal bands, the axes are exchanged, so that the stripes always follow the Y axis.
        Rect area = band.Across ? Rect{worldArea.Y, worldArea.X, worldArea.H, worldArea.W} : worldArea;
        // The maximum distance of a stripe's edge from its center line.
        float maxDistance = band.Bend + band.Width / 2 + band.Soft;
        float dashLength = band.Dash.X > 0 ? band.Dash.X : 1, dashInterval = dashLength + band.Dash.Y;
        int first = int(std::ceil((area.X - maxDistance - band.Shift) / band.Apart));
        int last = int(std::floor((area.MaxX() + maxDistance - band.Shift) / band.Apart));
        for (int stripe = first; stripe <= last; stripe++)
            for (float dash = std::floor(area.Y / dashInterval); dash * dashInterval < area.MaxY(); dash++)
                PaintDash(band, stripe, dash * dashInterval, dash * dashInterval + dashLength);
    }

private:
    Point ToPixel(Point position) const {
        return {(position.X - center.X) * PixelsPerUnit, (center.Y - position.Y) * PixelsPerUnit};
    }

    // Calls `callback(column, row)` for all visible cells of a grid and their neighbors, from top to bottom.
    void ForEachCell(Vec cellSize, auto callback) const {
        int left = int(std::floor(worldArea.X / cellSize.X)), right = int(std::floor(worldArea.MaxX() / cellSize.X));
        int bottom = int(std::floor(worldArea.Y / cellSize.Y)), top = int(std::floor(worldArea.MaxY() / cellSize.Y));
        for (int row = top + 1; row >= bottom - 1; row--)
            for (int column = left - 1; column <= right + 1; column++) callback(column, row);
    }

    // Draws the part of a stripe between two positions, including its fading edges.
    void PaintDash(const GroundTheme::Band& band, int stripe, float start, float end) const {
        constexpr float curveLength = 11;  // world units
        auto makeCorner = [&](float along, float offset, Color color) {
            float curve = GetSmoothNoise(along / curveLength, float(stripe), band.Across) * 2 - 1;
            float across = band.Shift + stripe * band.Apart + band.Bend * curve + offset;
            Point position = band.Across ? Point{along, across} : Point{across, along};
            return Renderer::Vertex{ToPixel(position), {}, illumination.GetLitColor(color, position)};
        };
        auto paintStrip = [&](float left, Color leftColor, float right, Color rightColor) {
            Renderer::Vertex corners[] = {makeCorner(start, left, leftColor), makeCorner(start, right, rightColor),
                                          makeCorner(end, right, rightColor), makeCorner(end, left, leftColor)};
            Renderer::DrawPolygon(Renderer::GetWhiteRegion(), corners);
        };
        float halfWidth = band.Width / 2;
        Color transparent = band.Color.WithAlpha(0);
        paintStrip(-halfWidth - band.Soft, transparent, -halfWidth, band.Color);
        constexpr float litPieceWidth = 1.3f;  // world units; light is interpolated inside a piece
        int pieces = std::max(1, int(std::ceil(band.Width / litPieceWidth)));
        for (int i = 0; i < pieces; i++) {
            float left = -halfWidth + band.Width * i / pieces, right = -halfWidth + band.Width * (i + 1) / pieces;
            paintStrip(left, band.Color, right, band.Color);
        }
        paintStrip(halfWidth, band.Color, halfWidth + band.Soft, transparent);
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

    GroundPainter painter(Owner().WorldPosition(), visibleArea, ground->Shade);
    if (ground->Base.A > 0) painter.PaintSurface(*ground);
    int seed = 0;
    for (auto& layer : ground->Layers) std::visit([&](auto& content) { painter.Paint(content, seed++); }, layer);
}
