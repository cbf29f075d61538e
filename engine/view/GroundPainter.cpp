// Paints a ground from bottom to top: the base color with its patches, and then the layers of the theme.
#include "engine/view/GroundPainter.h"

#include "engine/view/GroundContour.h"
#include "engine/view/GroundYards.h"

namespace {
GroundObjectFinder findObjects = nullptr;

// Draws the main color, and patches of a darker and a lighter one.
void PaintBase(const GroundTheme& theme, const Rect& area) {
    GroundContour::FillRectangle(area, theme.Base);
    auto paintPatches = [&](Color color, const GroundShape& patches) {
        auto getDepth = [&](Point position) { return patches.GetDepth(position); };
        if (color != theme.Base) GroundContour::FillWhere(area, getDepth, color);
    };
    paintPatches(theme.Patch, {.PatchShare = .3f, .PatchSize = 6, .Roughness = .3f, .Seed = 51});
    paintPatches(theme.Light, {.PatchShare = .22f, .PatchSize = 7, .Roughness = .3f, .Seed = 52});
}
}  // namespace

void SetGroundObjectFinder(GroundObjectFinder finder) { findObjects = finder; }

std::vector<GroundObject> FindGroundObjectsAround(const GroundTheme& theme, const Rect& area) {
    constexpr float reach = 9;  // world units; more than the largest area around an object
    if (!findObjects) return {};
    std::vector<GroundObject> objects = findObjects(theme, area.Expanded(reach));
    FindNeighborsOfYards(objects);
    return objects;
}

void PaintGround(const GroundTheme& theme, const Rect& area) {
    const std::vector<GroundObject> objects = FindGroundObjectsAround(theme, area);
    const bool isOpaque = theme.Base.A > 0;
    if (isOpaque) PaintBase(theme, area);
    for (size_t i = 0; i < theme.Layers.size(); i++)
        std::visit([&](const auto& layer) { PaintGroundLayer({theme, i, area, objects}, layer); }, theme.Layers[i]);
}
