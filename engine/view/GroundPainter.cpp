#include "engine/view/GroundPainter.h"

#include <algorithm>
#include <array>
#include <limits>
#include <span>

#include "engine/view/GroundNoise.h"

namespace {
Point ToPixel(Point position) { return {position.X * PixelsPerUnit, -position.Y * PixelsPerUnit}; }

Color ChangeBrightness(Color color, float change) {
    const float factor = 1 + change;
    return {std::min(1.f, color.R * factor), std::min(1.f, color.G * factor), std::min(1.f, color.B * factor), color.A};
}

void FillPolygon(std::span<const Point> corners, Color color) {
    constexpr size_t maxCorners = 8;
    std::array<Renderer::Vertex, maxCorners> vertices;
    for (size_t i = 0; i < corners.size(); i++) vertices[i] = {ToPixel(corners[i]), {}, color};
    Renderer::DrawPolygon(Renderer::GetWhiteRegion(), std::span(vertices).first(corners.size()));
}

class GroundPainter {
public:
    GroundPainter(const GroundTheme& theme, const Rect& area) : theme(theme), area(area) {}

    void Paint() {
        if (theme.Base.A > 0) PaintBase();
        for (; layerIndex < theme.Layers.size(); layerIndex++)
            std::visit([this](const auto& layer) { PaintLayer(layer); }, theme.Layers[layerIndex]);
    }

private:
    // A cell in the grid of a layer.
    struct Cell {
        int Column, Row;
    };
    // The purposes of the random numbers of a cell.
    enum class CellRandom { Existence, Size, Mirroring, OffsetX, OffsetY, Rotation, Count };

    // Returns a number from 0 to 1.
    float GetCellRandom(Cell cell, CellRandom purpose, int item = 0) const {
        const int seed = int(layerIndex) * 8 + 20 + int(purpose) + item * 101;
        return GroundNoise::GetValue(cell.Column, cell.Row, seed);
    }
    // Returns a number from -1 to 1.
    float GetCellVariation(Cell cell, CellRandom purpose, int item = 0) const {
        return GetCellRandom(cell, purpose, item) * 2 - 1;
    }

    // Calls `paint` for all cells inside the area and `margin` world units around it, from top to bottom.
    void ForEachCell(Vec cellSize, float margin, auto paint) const {
        const Rect reach = area.Expanded(margin);
        const int left = int(std::floor(reach.X / cellSize.X)), right = int(std::floor(reach.MaxX() / cellSize.X));
        const int bottom = int(std::floor(reach.Y / cellSize.Y)), top = int(std::floor(reach.MaxY() / cellSize.Y));
        for (int row = top; row >= bottom; row--)
            for (int column = left; column <= right; column++) paint(Cell{column, row});
    }

    // Draws the base color, which changes softly to the colors of dark and light spots.
    void PaintBase() const {
        constexpr float cellSize = .8f, spotSize = 4.5f;  // world units
        auto createVertex = [&](int column, int row) {
            const Point position{column * cellSize, row * cellSize};
            constexpr int seed = 3;
            const float height =
                GroundNoise::GetSmoothValue(position.X / spotSize, position.Y / spotSize, seed) * 2 - 1;
            const Color color = Lerp(theme.Base, height < 0 ? theme.Patch : theme.Light, std::fabs(height) * .7f);
            return Renderer::Vertex{ToPixel(position), {}, color};
        };
        ForEachCell({cellSize, cellSize}, 0, [&](Cell cell) {
            const auto [x, y] = cell;
            const Renderer::Vertex corners[] = {createVertex(x, y), createVertex(x + 1, y), createVertex(x + 1, y + 1),
                                                createVertex(x, y + 1)};
            Renderer::DrawPolygon(Renderer::GetWhiteRegion(), corners);
        });
    }

    // ---- pictures ----

    // Whether a layer above the current one covers the ground at this position, so that nothing can grow there.
    bool IsCovered(Point position) const {
        constexpr float margin = .15f;  // world units
        auto covers = [&](const GroundTheme::Layer& layer) {
            if (auto* surface = std::get_if<GroundTheme::Surface>(&layer)) return surface->GetDepth(position) > -margin;
            auto* paving = std::get_if<GroundTheme::Paving>(&layer);
            return paving && paving->Color.A > .5f && paving->Often > .5f && paving->GetDepth(position) > -margin;
        };
        return std::ranges::any_of(std::span(theme.Layers).subspan(layerIndex + 1), covers);
    }

    // Whether the nearest surface or paving below the current layer covers the ground at this position.
    bool IsOnSurfaceBelow(Point position) const {
        constexpr float margin = .25f;  // world units
        for (size_t i = layerIndex; i-- > 0;) {
            if (auto* surface = std::get_if<GroundTheme::Surface>(&theme.Layers[i]))
                return surface->GetDepth(position) > margin;
            if (auto* paving = std::get_if<GroundTheme::Paving>(&theme.Layers[i]))
                return paving->GetDepth(position) > margin;
        }
        return true;
    }

    static void DrawPicture(const Picture& picture, Point position, float size, Color tint, bool isMirrored,
                            float rotation = 0) {
        const Vec scale{isMirrored ? -1.f : 1.f, 1};
        Renderer::TransformScope transform(Transform::Create(ToPixel(position), scale, rotation));
        picture.Draw(Rect::FromCenter({}, picture.Size() * size), tint);
    }

    // Returns a factor for the number of decorations around a cell, so that they form groups with free ground between.
    float GetGroupDensity(Cell cell) const {
        constexpr float groupSize = 3;  // in cells
        const float density =
            GroundNoise::GetSmoothValue(cell.Column / groupSize, cell.Row / groupSize, int(layerIndex));
        return 2 * SmoothStep(density);
    }

    void PaintLayer(const GroundTheme::Decoration& decoration) const {
        const float reach = std::max(decoration.Pic.Size().X, decoration.Pic.Size().Y) / PixelsPerUnit *
                            decoration.Size * (1 + decoration.Vary) * .75f;
        const float maxOffset = decoration.Laid ? 0 : .5f;  // from the center of the cell, as a fraction of its size
        const float variation = decoration.Laid ? 0 : 1;
        ForEachCell(decoration.Field, reach + decoration.Field.X * maxOffset, [&](Cell cell) {
            const float density = decoration.Laid ? 1 : GetGroupDensity(cell);
            if (GetCellRandom(cell, CellRandom::Existence) >= decoration.Often * density) return;
            const Vec positionInCells{cell.Column + .5f + maxOffset * GetCellVariation(cell, CellRandom::OffsetX),
                                      cell.Row + .5f + maxOffset * GetCellVariation(cell, CellRandom::OffsetY)};
            const Point position = Point() + positionInCells.ScaledBy(decoration.Field);
            if (IsCovered(position) || (decoration.Inside && !IsOnSurfaceBelow(position))) return;
            const float sizeChange = decoration.Vary * variation * GetCellVariation(cell, CellRandom::Size);
            const bool isMirrored = variation * GetCellVariation(cell, CellRandom::Mirroring) < 0;
            const float rotation = decoration.Turn * variation * GetCellVariation(cell, CellRandom::Rotation);
            DrawPicture(decoration.Pic, position, decoration.Size * (1 + sizeChange), decoration.Tint, isMirrored,
                        rotation);
        });
    }

    // ---- groups ----

    struct ClusterItem {
        const Picture* Pic;
        Color Tint;
        Point Position;
        float Size;
        bool IsMirrored;
    };

    // Returns the position of an item on an ellipse around the center of its group.
    Point GetPositionInCluster(Cell cell, Point center, int item, int itemCount, float distance) const {
        const float turn = (item + .6f * GetCellRandom(cell, CellRandom::Rotation, item)) / itemCount * 360 +
                           360 * GetCellRandom(cell, CellRandom::Rotation);
        const float change = .25f * GetCellVariation(cell, CellRandom::OffsetX, item);
        constexpr Vec flattened{1, .6f};  // the ground is seen from an angle
        return center + (Vec{distance * (1 + change), 0}.Rotated(turn)).ScaledBy(flattened);
    }

    void PaintLayer(const GroundTheme::Cluster& cluster) const {
        constexpr float maxRadius = 3;  // world units
        ForEachCell(cluster.Field, maxRadius * cluster.Size, [&](Cell cell) {
            if (GetCellRandom(cell, CellRandom::Existence) >= cluster.Often) return;
            const Vec positionInCells{cell.Column + .5f + .32f * GetCellVariation(cell, CellRandom::OffsetX),
                                      cell.Row + .5f + .32f * GetCellVariation(cell, CellRandom::OffsetY)};
            const Point center = Point() + positionInCells.ScaledBy(cluster.Field);
            std::vector<ClusterItem> items = CreateClusterItems(cluster, cell, center);
            std::erase_if(items, [&](auto& item) { return IsCovered(item.Position); });
            std::ranges::stable_sort(items, std::greater(), [](auto& item) { return item.Position.Y; });
            for (auto& item : items) DrawContactShadow(item);
            for (auto& item : items) DrawStandingPicture(item);
        });
    }

    std::vector<ClusterItem> CreateClusterItems(const GroundTheme::Cluster& cluster, Cell cell, Point center) const {
        std::vector<ClusterItem> items;
        auto add = [&](const Picture& picture, Color tint, Point position, int item) {
            if (!picture) return;
            const float size = cluster.Size * (1 + .15f * GetCellVariation(cell, CellRandom::Size, item));
            const bool isMirrored = GetCellVariation(cell, CellRandom::Mirroring, item) < 0;
            items.push_back({&picture, tint, position, size, isMirrored});
        };
        constexpr int mediumCount = 2;
        const float largeRadius = cluster.Large.Size().X / PixelsPerUnit / 2 * cluster.Size;
        const float mediumRadius = cluster.Medium.Size().X / PixelsPerUnit / 2 * cluster.Size;
        add(cluster.Large, cluster.LargeTint, center, 0);
        int item = 1;
        for (int i = 0; i < mediumCount; i++, item++)
            add(cluster.Medium, cluster.MediumTint,
                GetPositionInCluster(cell, center, i, mediumCount + 1, largeRadius + mediumRadius * .8f), item);
        for (int i = 0; i < cluster.Count; i++, item++)
            add(cluster.Small, cluster.SmallTint,
                GetPositionInCluster(cell, center, i, cluster.Count,
                                     largeRadius + mediumRadius * (1 + .6f * (i % 3)) + .2f),
                item);
        return items;
    }

    static void DrawContactShadow(const ClusterItem& item) {
        static const Picture shadow = Picture::Find("Ground/Contact");
        if (!shadow) return;
        const Vec size = item.Pic->Size() * item.Size;
        const Point center = ToPixel(item.Position) + Vec{size.X * .06f, 0};
        shadow.Draw(Rect::FromCenter(center, {size.X * 1.15f, size.X * .5f}));
    }

    // Draws a picture whose lower border stands at its position.
    static void DrawStandingPicture(const ClusterItem& item) {
        const float height = item.Pic->Size().Y * item.Size / PixelsPerUnit;
        constexpr float foot = .4f;  // the ground line, as a fraction of the height below the center
        DrawPicture(*item.Pic, item.Position + Vec{0, height * foot}, item.Size, item.Tint, item.IsMirrored);
    }

    // ---- surfaces ----

    static constexpr float ContourStep = .2f;  // world units; edges are straight inside of a cell of this size

    // Computes depths on a grid. Far away from the edges, it only computes every fourth value in both directions,
    // because the sign cannot change between them.
    class DepthGrid {
    public:
        DepthGrid(const Rect& area)
            : Left(int(std::floor(area.X / ContourStep))),
              Bottom(int(std::floor(area.Y / ContourStep))),
              Width(RoundUpToBlocks(int(std::ceil(area.MaxX() / ContourStep)) - Left) + 1),
              Height(RoundUpToBlocks(int(std::ceil(area.MaxY() / ContourStep)) - Bottom) + 1),
              depths(size_t(Width) * Height) {}

        void Compute(auto getDepth) {
            for (int y = 0; y < Height; y += BlockSize)
                for (int x = 0; x < Width; x += BlockSize) At(x, y) = getDepth(GetPosition(x, y));
            for (int y = 0; y + 1 < Height; y += BlockSize)
                for (int x = 0; x + 1 < Width; x += BlockSize) FillBlock(x, y, getDepth);
        }
        float& At(int x, int y) { return depths[size_t(y) * Width + x]; }
        std::span<const float> GetRow(int y) const { return std::span(depths).subspan(size_t(y) * Width, Width); }

        const int Left, Bottom, Width, Height;  // in steps

    private:
        static constexpr int BlockSize = 4;
        static int RoundUpToBlocks(int length) { return (length + BlockSize - 1) / BlockSize * BlockSize; }
        Point GetPosition(int x, int y) const { return {(Left + x) * ContourStep, (Bottom + y) * ContourStep}; }

        void FillBlock(int left, int bottom, auto getDepth) {
            constexpr float maxChange = .9f;  // inside a block
            const float corners[] = {At(left, bottom), At(left + BlockSize, bottom), At(left, bottom + BlockSize),
                                     At(left + BlockSize, bottom + BlockSize)};
            const auto [lowest, highest] = std::ranges::minmax(corners);
            const bool hasEdge = lowest < maxChange && highest > -maxChange;
            for (int y = bottom; y <= bottom + BlockSize; y++)
                for (int x = left; x <= left + BlockSize; x++) {
                    const bool isCorner = (x - left) % BlockSize == 0 && (y - bottom) % BlockSize == 0;
                    if (!isCorner) At(x, y) = hasEdge ? getDepth(GetPosition(x, y)) : corners[0];
                }
        }

        std::vector<float> depths;
    };

    // Fills the area in which `getDepth` is positive. Areas deeper than `maxDepth` may stay empty, because another
    // layer will cover them.
    void FillWhere(auto getDepth, auto getColor, float maxDepth = std::numeric_limits<float>::infinity()) const {
        DepthGrid grid(area);
        grid.Compute(getDepth);
        for (int row = 0; row + 1 < grid.Height; row++)
            FillRow(grid.Bottom + row, grid.Left, grid.GetRow(row), grid.GetRow(row + 1), getColor, maxDepth);
    }

    // Fills one row of cells. Combines neighboring cells that are completely inside.
    void FillRow(int row, int left, std::span<const float> lower, std::span<const float> upper, auto getColor,
                 float maxDepth) const {
        constexpr int maxCombinedCells = 5;
        const float y = row * ContourStep;
        auto isInside = [&](int i) { return lower[i] >= 0 && upper[i] >= 0; };
        auto isCoveredLater = [&](int i) {
            return std::min({lower[i], lower[i + 1], upper[i], upper[i + 1]}) > maxDepth;
        };
        const int cellCount = int(lower.size()) - 1;
        for (int i = 0; i < cellCount; i++) {
            if (isCoveredLater(i)) continue;
            int end = i;
            while (end < cellCount && end - i < maxCombinedCells && isInside(end) && isInside(end + 1) &&
                   !isCoveredLater(end))
                end++;
            const float x = (left + i) * ContourStep;
            if (end > i) {
                const float right = (left + end) * ContourStep;
                FillShaded({{{x, y}, {right, y}, {right, y + ContourStep}, {x, y + ContourStep}}}, getColor);
                i = end - 1;
            } else {
                FillPartOfCell({x, y}, {lower[i], lower[i + 1], upper[i + 1], upper[i]}, getColor);
            }
        }
    }

    static void FillShaded(const std::array<Point, 4>& corners, auto getColor) {
        Renderer::Vertex vertices[4];
        for (size_t i = 0; i < corners.size(); i++) vertices[i] = {ToPixel(corners[i]), {}, getColor(corners[i])};
        Renderer::DrawPolygon(Renderer::GetWhiteRegion(), vertices);
    }

    static void FillPartOfCell(Point corner, const std::array<float, 4>& depths, auto getColor) {
        const Point corners[] = {corner, corner + Vec{ContourStep, 0}, corner + Vec{ContourStep, ContourStep},
                                 corner + Vec{0, ContourStep}};
        Renderer::Vertex polygon[8];
        size_t count = 0;
        auto add = [&](Point position) { polygon[count++] = {ToPixel(position), {}, getColor(position)}; };
        for (size_t i = 0; i < 4; i++) {
            const size_t next = (i + 1) % 4;
            if (depths[i] >= 0) add(corners[i]);
            const bool crossesEdge = (depths[i] >= 0) != (depths[next] >= 0);
            if (crossesEdge) add(Lerp(corners[i], corners[next], depths[i] / (depths[i] - depths[next])));
        }
        if (count > 2) Renderer::DrawPolygon(Renderer::GetWhiteRegion(), std::span(polygon, count));
    }

    // Returns a color that changes a little from place to place.
    static Color GetPaintedColor(Color color, Point position) {
        constexpr float spotSize = 3.2f, maxChange = .05f;
        constexpr int seed = 71;
        const float height = GroundNoise::GetSmoothValue(position.X / spotSize, position.Y / spotSize, seed) * 2 - 1;
        return ChangeBrightness(color, maxChange * height);
    }

    void PaintLayer(const GroundTheme::Surface& surface) const {
        auto getDepth = [&](Point position) { return surface.GetDepth(position); };
        auto isPlain = [](Color color) { return [color](Point) { return color; }; };
        auto painted = [&](Point position) { return GetPaintedColor(surface.Color, position); };
        const float step = std::fabs(surface.Depth);
        constexpr float lightWidth = .07f;
        const bool isRaised = surface.Depth < 0;
        // The surface itself covers everything that is deeper than its edges.
        auto getCoveredDepth = [](float edgeWidth) { return 2 * edgeWidth + 2 * ContourStep; };
        if (isRaised) {
            // The shadow, then the dark side below, then the light edge, then the surface itself.
            auto getShadowDepth = [&](Point position) { return getDepth(position + Vec{-.08f, step * 2}); };
            auto getSideDepth = [&](Point position) { return getDepth(position + Vec{0, step}); };
            FillWhere(getShadowDepth, isPlain({0, 0, .08f, .13f}), getCoveredDepth(step * 2));
            if (surface.Edge.A > 0) FillWhere(getSideDepth, isPlain(surface.Edge), getCoveredDepth(step));
            if (surface.Light.A > 0) FillWhere(getDepth, isPlain(surface.Light), getCoveredDepth(lightWidth));
            const float lightStep = surface.Light.A > 0 ? lightWidth : 0;
            auto getTopDepth = [&](Point position) {
                return std::min(getDepth(position + Vec{0, lightStep}), getDepth(position) - lightStep * .4f);
            };
            FillWhere(getTopDepth, painted);
        } else {
            // The light edge around it, then the dark side at the upper edge, then the surface itself.
            auto getLightDepth = [&](Point position) { return getDepth(position) + lightWidth; };
            if (surface.Light.A > 0)
                FillWhere(getLightDepth, isPlain(surface.Light), getCoveredDepth(step + lightWidth));
            if (surface.Edge.A > 0) FillWhere(getDepth, isPlain(surface.Edge), getCoveredDepth(step));
            auto getFloorDepth = [&](Point position) {
                return std::min(getDepth(position + Vec{0, step}), getDepth(position) - step * .25f);
            };
            FillWhere(getFloorDepth, painted);
        }
        if (surface.Fringe) PaintFringe(surface);
    }

    static bool IsNearEdge(const GroundShape& shape, Point position) {
        constexpr float reach = .2f, maxDepth = 1;  // world units
        const float depth = shape.GetDepth(position);
        if (std::fabs(depth) > maxDepth) return false;
        auto isOnOtherSide = [&](Vec offset) { return (shape.GetDepth(position + offset) > 0) != (depth > 0); };
        return isOnOtherSide({0, reach}) || isOnOtherSide({0, -reach}) || isOnOtherSide({reach, 0}) ||
               isOnOtherSide({-reach, 0});
    }

    // Places pictures along the edge of a surface.
    void PaintFringe(const GroundTheme::Surface& surface) const {
        constexpr float spacing = .34f, maxReach = .8f;  // world units
        ForEachCell({spacing, spacing}, maxReach, [&](Cell cell) {
            if (GetCellRandom(cell, CellRandom::Existence) >= surface.Often) return;
            const Point position{(cell.Column + GetCellRandom(cell, CellRandom::OffsetX)) * spacing,
                                 (cell.Row + GetCellRandom(cell, CellRandom::OffsetY)) * spacing};
            if (!IsNearEdge(surface, position) || IsCovered(position)) return;
            const float size = surface.Size * (1 + .25f * GetCellVariation(cell, CellRandom::Size));
            DrawPicture(surface.Fringe, position, size, surface.Tint, GetCellRandom(cell, CellRandom::Mirroring) < .5f);
        });
    }

    // ---- paving ----

    void PaintLayer(const GroundTheme::Paving& paving) const {
        const Vec stone = paving.Stone;
        ForEachCell(stone, std::max(stone.X, stone.Y), [&](Cell cell) {
            const int rowOfStone = paving.Upright ? cell.Column : cell.Row;
            const float shift = rowOfStone % 2 == 0 ? 0 : paving.Bond;
            const Vec shifted = paving.Upright ? Vec{0, shift} : Vec{shift, 0};
            const Point center = Point() + (Vec{cell.Column + .5f, cell.Row + .5f} + shifted).ScaledBy(stone);
            if (GetCellRandom(cell, CellRandom::Existence) >= paving.Often) return;
            if (!paving.IsEverywhere() && paving.GetDepth(center) < 0) return;
            const Rect stoneArea = Rect::FromCenter(center, stone - Vec{paving.Gap, paving.Gap});
            const Color color = ChangeBrightness(paving.Color, paving.Vary * GetCellVariation(cell, CellRandom::Size));
            DrawStone(stoneArea, paving, color);
        });
    }

    // Draws a stone with a dark lower edge and a light upper one.
    static void DrawStone(const Rect& stone, const GroundTheme::Paving& paving, Color color) {
        const float edgeWidth = std::min(.09f, stone.H * .12f), lightWidth = .035f;
        const float cornerHeight = 2 * paving.Round + .02f;  // the stone itself covers everything beyond
        const Rect lowerEdge{stone.X, stone.Y, stone.W, edgeWidth + cornerHeight};
        const Rect upperEdge{stone.X, stone.MaxY() - cornerHeight - lightWidth, stone.W, cornerHeight + lightWidth};
        if (paving.Edge.A > 0) FillStone(lowerEdge, paving.Round, paving.Edge);
        FillStone(upperEdge, paving.Round, ChangeBrightness(color, .12f));
        FillStone({stone.X, stone.Y + edgeWidth, stone.W, stone.H - edgeWidth - lightWidth}, paving.Round, color);
    }

    // Fills a rectangle with cut corners.
    static void FillStone(const Rect& stone, float cut, Color color) {
        const float left = stone.X, right = stone.MaxX(), bottom = stone.Y, top = stone.MaxY();
        const Point corners[] = {{left + cut, bottom}, {right - cut, bottom}, {right, bottom + cut},
                                 {right, top - cut},   {right - cut, top},    {left + cut, top},
                                 {left, top - cut},    {left, bottom + cut}};
        FillPolygon(corners, color);
    }

    // ---- straight stripes ----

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

    void PaintLayer(const GroundTheme::Band& band) const {
        Interval visibleAcrossStripes{area.X, area.MaxX()};
        Interval visibleAlongStripes{area.Y, area.MaxY()};
        const bool isHorizontal = band.Across;
        if (isHorizontal) std::swap(visibleAcrossStripes, visibleAlongStripes);

        const float maxStripeOffset = band.Bend + band.Width / 2 + band.Soft;
        const float start = visibleAcrossStripes.Start - maxStripeOffset - band.Shift;
        const float end = visibleAcrossStripes.End + maxStripeOffset - band.Shift;
        const int firstStripe = int(std::ceil(start / band.Apart));
        const int lastStripe = int(std::floor(end / band.Apart));
        for (int stripe = firstStripe; stripe <= lastStripe; stripe++) PaintStripe(band, stripe, visibleAlongStripes);
    }

    // Returns short dashes without gaps for a continuous stripe, so that the stripe can be curved.
    static DashPattern GetDashPattern(const GroundTheme::Band& band) {
        const bool isContinuous = band.Dash.X <= 0;
        if (isContinuous) return {.DashLength = .5f, .GapLength = 0};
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
        const Color transparent = band.Color.WithAlpha(0);
        const ColoredLine outerLeft{-halfWidth - band.Soft, transparent}, innerLeft{-halfWidth, band.Color};
        const ColoredLine innerRight{halfWidth, band.Color}, outerRight{halfWidth + band.Soft, transparent};
        FillBetween(dash, outerLeft, innerLeft);
        FillBetween(dash, innerLeft, innerRight);
        FillBetween(dash, innerRight, outerRight);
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
        const GroundTheme::Band& band = dash.Band;
        const float center =
            GroundShape{.Apart = band.Apart, .Shift = band.Shift, .Bend = band.Bend, .Across = band.Across}
                .GetStripeCenter(dash.StripeIndex, along);
        const float across = center + line.CenterOffset;
        const Point position = band.Across ? Point{along, across} : Point{across, along};
        return {ToPixel(position), {}, line.Color};
    }

    const GroundTheme& theme;
    const Rect area;  // in world units
    size_t layerIndex = 0;
};
}  // namespace

void PaintGround(const GroundTheme& theme, const Rect& area) { GroundPainter(theme, area).Paint(); }
