#include "engine/view/GroundPainter.h"

#include "engine/view/GroundContour.h"

namespace {
GroundObjectFinder findObjects = nullptr;

// Draws the main color, and patches of a darker and a lighter one.
void PaintBase(const GroundTheme& theme, const GroundLayer& layer) {
    GroundContour::FillRectangle(layer.Area, theme.Base);
    auto paintPatches = [&](Color color, const GroundShape& patches) {
        if (color == theme.Base) return;
        GroundContour::FillWhere(
            layer.Area, [&](Point position) { return patches.GetDepth(position); }, color);
    };
    paintPatches(theme.Patch, {.PatchShare = .3f, .PatchSize = 6, .Roughness = .3f, .Seed = 51});
    paintPatches(theme.Light, {.PatchShare = .22f, .PatchSize = 7, .Roughness = .3f, .Seed = 52});
}

// Finds large objects whose yards touch each other.
void FindNeighborsOfYards(std::span<GroundObject> objects) {
    constexpr GroundShape yard{.RadiusAroundObjects = 2.7f, .HasRectangles = true};
    std::vector<Rect> yards;
    for (const GroundObject& object : objects) yards.push_back(yard.GetSquareAround(object));
    for (size_t left = 0; left < objects.size(); left++)
        for (size_t right = 0; right < objects.size(); right++) {
            const bool areLarge = objects[left].IsLarge && objects[right].IsLarge;
            const bool areInRow = yards[left].Y == yards[right].Y && yards[left].H == yards[right].H;
            if (!areLarge || !areInRow || yards[left].MaxX() != yards[right].X) continue;
            objects[left].HasYardOnRight = objects[right].HasYardOnLeft = true;
        }
}
}  // namespace

std::vector<GroundObject> FindGroundObjectsAround(const GroundTheme& theme, const Rect& area) {
    constexpr float reach = 9;  // world units; more than the largest area around an object
    if (!findObjects) return {};
    std::vector<GroundObject> objects = findObjects(theme, area.Expanded(reach));
    FindNeighborsOfYards(objects);
    return objects;
}

void SetGroundObjectFinder(GroundObjectFinder finder) { findObjects = finder; }

void PaintGround(const GroundTheme& theme, const Rect& area) {
    const std::vector<GroundObject> objects = FindGroundObjectsAround(theme, area);
    const bool isOpaque = theme.Base.A > 0;
    if (isOpaque) PaintBase(theme, {theme, 0, area, objects});
    for (size_t i = 0; i < theme.Layers.size(); i++)
        std::visit([&](const auto& layer) { PaintGroundLayer({theme, i, area, objects}, layer); }, theme.Layers[i]);
}
