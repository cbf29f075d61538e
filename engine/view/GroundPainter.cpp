// Paints a ground from bottom to top: the base color with its patches, and then the layers of the theme.
#include "engine/view/GroundPainter.h"

#include <algorithm>
#include <cmath>

#include "engine/view/GroundContour.h"
#include "engine/view/GroundYards.h"

namespace {
GroundObjectFinder findObjects = nullptr;

// Draws the main color, and patches of a darker and a lighter one.
void PaintBase(const GroundTheme& theme, const Rect& area) {
    GroundContour::FillRectangle(area.MinCorner(), {area.MaxX(), area.MaxY()}, theme.Base);
    auto paintPatches = [&](Color color, const GroundShape& patches) {
        auto getDepth = [&](Point position) { return patches.GetDepth(position); };
        if (color != theme.Base) GroundContour::FillWhere(area, getDepth, color);
    };
    paintPatches(theme.Patch, {.PatchShare = .3f, .PatchSize = 6, .Roughness = .3f, .Seed = 51});
    paintPatches(theme.Light, {.PatchShare = .22f, .PatchSize = 7, .Roughness = .3f, .Seed = 52});
}

bool HasPaths(const GroundTheme& theme) {
    return std::ranges::any_of(theme.Layers, [](const GroundTheme::Layer& layer) {
        const auto* surface = std::get_if<GroundTheme::Surface>(&layer);
        const auto* paving = std::get_if<GroundTheme::Paving>(&layer);
        return (surface && surface->PathWidth > 0) || (paving && paving->PathWidth > 0);
    });
}

// Returns the objects that are at most `reach` away from `area`, and those from which a path leads into it.
std::vector<GroundObject> FindObjectsWithPaths(const GroundTheme& theme, const Rect& area, float reach) {
    constexpr float maxDistance = 4;  // from the line between two objects to the edge of the path
    std::vector<GroundObject> objects = findObjects(theme, area.Expanded(MaxPathLength + maxDistance));
    FindNeighborsOfYards(objects);
    FindPathsBetweenObjects(objects);
    const Rect nearby = area.Expanded(reach);
    const float radius = area.Size().Length() / 2;
    for (GroundObject& object : objects)
        std::erase_if(object.PathEnds, [&](Point end) {
            return GetDistanceFromLine(area.Center(), object.Position, end) > radius + maxDistance;
        });
    std::erase_if(objects, [&](const GroundObject& object) {
        return object.PathEnds.empty() && !nearby.Contains(object.Position);
    });
    return objects;
}
}  // namespace

void SetGroundObjectFinder(GroundObjectFinder finder) { findObjects = finder; }

std::vector<GroundObject> FindGroundObjectsAround(const GroundTheme& theme, const Rect& area) {
    constexpr float reach = 9;  // world units; more than the largest area around an object
    if (!findObjects) return {};
    if (HasPaths(theme)) return FindObjectsWithPaths(theme, area, reach);
    constexpr float maxYardDistance = 8;  // between the centers of two yards that touch each other
    std::vector<GroundObject> objects = findObjects(theme, area.Expanded(reach + maxYardDistance));
    FindNeighborsOfYards(objects);
    std::erase_if(objects, [&](const GroundObject& object) { return !area.Expanded(reach).Contains(object.Position); });
    return objects;
}

void PaintGround(const GroundTheme& theme, const Rect& area) {
    const std::vector<GroundObject> objects = FindGroundObjectsAround(theme, area);
    const bool isOpaque = theme.Base.A > 0;
    if (isOpaque) PaintBase(theme, area);
    for (size_t i = 0; i < theme.Layers.size(); i++)
        std::visit([&](const auto& layer) { PaintGroundLayer({theme, i, area, objects}, layer); }, theme.Layers[i]);
}
