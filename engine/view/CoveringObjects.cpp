#include "engine/view/CoveringObjects.h"

#include <algorithm>

#include "engine/screen/IsInSubtree.h"
#include "engine/view/DrawOrder.h"
#include "engine/world/World.h"

std::vector<Object*> FindObjectsDrawnOverRootBox(const Box& box) {
    const Transform anyCamera;  // the camera does not change which objects cover each other
    const std::vector<DrawItem> items = CollectFromBackToFront(World::GetScene(), anyCamera).Items;
    const auto boxTree = std::ranges::find_if(
        items, [&](const DrawItem& item) { return item.BoxTree && IsInSubtree(&box.Owner(), item.BoxTree->Owner()); });
    if (boxTree == items.end()) return {};
    const Point treeCenter = boxTree->ToScreen.Origin;
    std::vector<Object*> coveringObjects;
    for (const DrawItem& itemInFront : std::ranges::subrange(boxTree + 1, items.end())) {
        const Point localTreeCenter = itemInFront.ToScreen.ApplyInverse(treeCenter);
        const bool coversTreeCenter = itemInFront.GetLocalArea().Contains(localTreeCenter);
        if (coversTreeCenter) coveringObjects.push_back(&itemInFront.Owner());
    }
    return coveringObjects;
}
