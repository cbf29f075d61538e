// Finds water and other liquids on the ground, for example to draw ripples around a figure:
//
//   1. While the scene is drawn, a GroundLiquidScope provides its grounds. There is only one at a time.
//   2. FindLiquidAt() first looks for a LiquidPool, and then for the highest layer of the ground at this place.
//
// The layers of a ground are slow to compute, and hundreds of figures ask in each frame. So FindHighestLayerInCell()
// keeps its results for small cells.
#include "engine/view/GroundLiquid.h"

#include <array>
#include <cmath>
#include <cstdint>
#include <map>
#include <ranges>

#include "engine/pictures/Renderer.h"
#include "engine/view/Ground.h"
#include "engine/view/GroundLayer.h"
#include "engine/view/GroundPainter.h"

// An oval pool around its object, such as a puddle on a street. Its picture is drawn by another component.
class LiquidPool : public Component {
public:
    Vec Size{3.2f, 2.1f};  // in world units
    ::Color Color;
    FIELDS(Size, Color)

    static std::vector<const LiquidPool*>& GetEnabledPools() {
        static std::vector<const LiquidPool*> pools;
        return pools;
    }
    bool Contains(Point position) const {
        const Vec offset = position - Owner().WorldPosition();
        return offset.ScaledBy({2 / Size.X, 2 / Size.Y}).Length() < 1;
    }

protected:
    void OnEnable() override { GetEnabledPools().push_back(this); }
    void OnDisable() override { std::erase(GetEnabledPools(), this); }
};
COMPONENT(LiquidPool);

namespace {
struct VisibleGrounds {
    std::span<const Ground* const> Grounds;  // empty if none of them has a liquid
    Transform WorldToScreen;
};
std::optional<VisibleGrounds> visible;  // nullopt = no scene is being drawn

constexpr int CellsPerUnit = 4, CellsPerSide = 8;  // of a block
constexpr float BlockSize = float(CellsPerSide) / CellsPerUnit;

// A square part of a ground, whose cells are computed together.
struct Block {
    const GroundTheme* Theme;
    int Column, Row;
    auto operator<=>(const Block&) const = default;
};
constexpr int NoLayer = -1;
// The number of the highest layer in each cell of a block, or NoLayer if there is only the ground below all layers.
using HighestLayers = std::array<std::int8_t, CellsPerSide * CellsPerSide>;

// Returns the color of a liquid layer, and nullopt for all others.
std::optional<Color> FindLiquidColor(const GroundTheme::Layer& layer) {
    if (const auto* surface = std::get_if<GroundTheme::Surface>(&layer))
        return surface->IsLiquid ? std::optional(surface->Color) : std::nullopt;
    const auto* decoration = std::get_if<GroundTheme::Decoration>(&layer);
    return decoration && decoration->LiquidColor.A > 0 ? std::optional(decoration->LiquidColor) : std::nullopt;
}

bool HasLiquid(const GroundTheme& theme) {
    return theme.IsLiquid ||
           std::ranges::any_of(theme.Layers, [](const auto& layer) { return FindLiquidColor(layer).has_value(); });
}

// Returns the highest surface or paving at this position, or the picture of a pond on top of it.
int FindHighestLayer(const GroundTheme& theme, const Rect& area, std::span<const GroundObject> objects,
                     Point position) {
    const int highestSurface = GroundLayer(theme, 0, area, objects).GetHighestLayerAt(position);
    for (int i = int(theme.Layers.size()) - 1; i > highestSurface; i--) {
        const auto* pond = std::get_if<GroundTheme::Decoration>(&theme.Layers[i]);
        const bool isPond = pond && pond->LiquidColor.A > 0;
        if (isPond && IsInPictureOnFreeGround({theme, size_t(i), area, objects}, *pond, position)) return i;
    }
    return highestSurface;
}

HighestLayers FindHighestLayers(const Block& block) {
    const Rect area{block.Column * BlockSize, block.Row * BlockSize, BlockSize, BlockSize};
    const std::vector<GroundObject> objects = FindGroundObjectsAround(*block.Theme, area);
    HighestLayers highestLayers;
    for (int i = 0; i < int(highestLayers.size()); i++) {
        const Vec cellCenter{i % CellsPerSide + .5f, i / CellsPerSide + .5f};
        const Point position = area.MinCorner() + cellCenter / CellsPerUnit;
        highestLayers[i] = std::int8_t(FindHighestLayer(*block.Theme, area, objects, position));
    }
    return highestLayers;
}

// Like FindHighestLayer(), but with the accuracy of a cell.
int FindHighestLayerInCell(const GroundTheme& theme, Point position) {
    static std::map<Block, HighestLayers> knownBlocks;
    constexpr size_t maxBlockCount = 4000;  // about 400 KB
    const Block block{&theme, int(std::floor(position.X / BlockSize)), int(std::floor(position.Y / BlockSize))};
    auto known = knownBlocks.find(block);
    if (known == knownBlocks.end()) {
        if (knownBlocks.size() >= maxBlockCount) knownBlocks.clear();
        known = knownBlocks.emplace(block, FindHighestLayers(block)).first;
    }
    auto getCell = [](float coordinate, int blockIndex) {
        return std::clamp(int((coordinate - blockIndex * BlockSize) * CellsPerUnit), 0, CellsPerSide - 1);
    };
    return known->second[getCell(position.Y, block.Row) * CellsPerSide + getCell(position.X, block.Column)];
}
}  // namespace

GroundLiquidScope::GroundLiquidScope(std::span<const Ground* const> grounds, const Transform& worldToDrawing) {
    const bool hasLiquid =
        std::ranges::any_of(grounds, [](const Ground* ground) { return HasLiquid(*ground->ground); });
    const Transform worldToScreen = Renderer::GetCurrentTransform() * worldToDrawing;
    visible = {hasLiquid ? grounds : std::span<const Ground* const>(), worldToScreen};
}

GroundLiquidScope::~GroundLiquidScope() { visible.reset(); }

bool IsLava(Color liquid) {
    constexpr float minRed = .5f, minRedness = .25f;  // mud is less red
    return liquid.R > minRed && liquid.R - liquid.G > minRedness;
}

std::optional<Color> FindLiquidAt(Point position) {
    if (!visible) return {};
    // From the current drawing coordinates to the screen, and from there to the world.
    const Point worldPosition = visible->WorldToScreen.ApplyInverse(Renderer::GetCurrentTransform().Apply(position));
    for (const LiquidPool* pool : LiquidPool::GetEnabledPools())
        if (pool->Contains(worldPosition)) return pool->Color;
    for (const Ground* ground : visible->Grounds | std::views::reverse) {
        if (!ground->GetArea().Contains(worldPosition)) continue;
        const GroundTheme& theme = *ground->ground;
        const int layer = FindHighestLayerInCell(theme, worldPosition);
        if (layer != NoLayer) return FindLiquidColor(theme.Layers[layer]);
        const bool isOpaque = theme.Base.A > 0;
        if (isOpaque) return theme.IsLiquid ? std::optional(theme.Base) : std::nullopt;
    }
    return {};
}
