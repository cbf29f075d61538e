// Draws the scene. DrawOrder.cpp decides what is in front of what.
#include "engine/view/DrawWorld.h"

#include <algorithm>
#include <span>

#include "engine/screen/IsInSubtree.h"
#include "engine/view/Camera.h"
#include "engine/view/Clearing.h"
#include "engine/view/DrawOrder.h"
#include "engine/view/EffectVisual.h"
#include "engine/view/Ground.h"
#include "engine/view/GroundLiquid.h"
#include "engine/view/Particles.h"
#include "engine/view/Ribbon.h"
#include "engine/world/World.h"

namespace {
Transform GetWorldToScreenTransform() {
    if (const Camera* camera = Camera::GetCurrent()) return camera->GetWorldToScreenTransform();
    Point screenCenter = Point() + Renderer::GetScreenSize() / 2;
    return Transform::Create(screenCenter, {PixelsPerUnit, -PixelsPerUnit});
}

// Returns the transform from world coordinates in pixels, in which the y axis points down.
Transform GetWorldPixelsToScreenTransform() {
    const Transform worldToScreen = GetWorldToScreenTransform();
    const float zoom = worldToScreen.XAxis.X / PixelsPerUnit;
    return Transform::Create(worldToScreen.Origin, {zoom, zoom});
}

SceneContent CollectScene() { return CollectFromBackToFront(World::GetScene(), GetWorldPixelsToScreenTransform()); }

// Draws an item. Some effects become transparent around the hero; see Clearing.
void DrawWithClearing(const DrawItem& item) {
    const auto* effect = item.Content ? item.Content->As<EffectVisual>() : nullptr;
    const bool fadesInClearing = effect && effect->FadesInClearing;
    const ClearingScope clearing(fadesInClearing, fadesInClearing ? GetWorldPixelsToScreenTransform() : Transform());
    item.Draw();
}

// Draws all items. Trails and particles that remain from shots are drawn behind the shots, but in front of fighters
// with the default sorting order. Remaining light on the ground is drawn behind these fighters.
void DrawItemsAndRemains(std::span<const DrawItem> items) {
    const auto firstFighter = std::ranges::find_if(items, [](const DrawItem& item) { return item.Group.Order >= 0; });
    const auto firstInFront = std::ranges::find_if(items, [](const DrawItem& item) { return item.Group.Order > 0; });
    std::for_each(items.begin(), firstFighter, DrawWithClearing);
    {
        Renderer::TransformScope transform(GetWorldPixelsToScreenTransform());
        DrawRemainingParticles(ParticleLayer::BelowFighters);
    }
    std::for_each(firstFighter, firstInFront, DrawWithClearing);
    {
        Renderer::TransformScope transform(GetWorldPixelsToScreenTransform());
        DrawRemainingTrails();
        DrawRemainingParticles(ParticleLayer::AboveFighters);
    }
    std::for_each(firstInFront, items.end(), DrawWithClearing);
}

// Darkens the parts of a very wide window that are outside of the viewport.
void DarkenSides(const Rect& viewport) {
    if (viewport.X <= 0) return;
    constexpr Color dark{.04f, .03f, .09f, .8f};
    Vec screenSize = Renderer::GetScreenSize();
    Renderer::FillRect({0, 0, viewport.X, screenSize.Y}, dark);
    Renderer::FillRect({viewport.MaxX(), 0, screenSize.X - viewport.MaxX(), screenSize.Y}, dark);
}
}  // namespace

void DrawWorld() {
    const SceneContent scene = CollectScene();
    DrawGrounds(scene.Grounds, GetWorldToScreenTransform());
    const GroundLiquidScope liquid(scene.Grounds, GetWorldToScreenTransform());
    for (const DrawItem& item : scene.Items) item.DrawShadow();
    DrawItemsAndRemains(scene.Items);
    if (const Camera* camera = Camera::GetCurrent()) DarkenSides(camera->GetViewport());
}

std::vector<Object*> FindObjectsDrawnOverRootBox(const Box& box) {
    const std::vector<DrawItem> items = CollectScene().Items;
    auto containsBox = [&box](const DrawItem& item) {
        return item.BoxTree && IsInSubtree(&box.Owner(), item.BoxTree->Owner());
    };
    const auto boxTree = std::ranges::find_if(items, containsBox);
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
