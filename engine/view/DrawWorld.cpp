// Draws the scene. DrawOrder.cpp decides what is in front of what.
#include "engine/view/DrawWorld.h"

#include <span>

#include "engine/view/Camera.h"
#include "engine/view/Clearing.h"
#include "engine/view/DrawOrder.h"
#include "engine/view/EffectVisual.h"
#include "engine/view/FadingTop.h"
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

// Draws an item. Some effects become transparent around the hero, and some high objects where they hide fighters. See
// Clearing and FadingTop.
void DrawWithFading(const DrawItem& item, const Transform& worldPixelsToScreen) {
    const auto* effect = item.Content ? item.Content->As<EffectVisual>() : nullptr;
    const bool fadesInClearing = effect && effect->FadesInClearing;
    const ClearingScope clearing(fadesInClearing, worldPixelsToScreen);
    const FadingTopScope top(item.Owner(), item.GetLocalArea(), item.ToScreen);
    item.Draw();
}

// Draws the items in four layers. Between them, it draws all shadows, and what remains of shots that have disappeared:
// traces on the ground below the markers of dangers, and trails and sparks above the fighters.
void DrawItemsAndRemains(std::span<const DrawItem> items, const Transform& worldPixelsToScreen) {
    auto drawItems = [&](auto isOrderInLayer) {
        for (const DrawItem& item : items)
            if (isOrderInLayer(item.Group.Order)) DrawWithFading(item, worldPixelsToScreen);
    };
    constexpr int maxFlatOrder = -2;
    drawItems([](int order) { return order <= maxFlatOrder; });  // puddles and other flat things
    {
        Renderer::TransformScope transform(worldPixelsToScreen);
        DrawRemainingParticles(ParticleLayer::BelowFighters);
    }
    for (const DrawItem& item : items) item.DrawShadow();
    drawItems([](int order) { return order > maxFlatOrder && order < 0; });  // markers on the ground
    drawItems([](int order) { return order == 0; });                         // fighters and plants
    {
        Renderer::TransformScope transform(worldPixelsToScreen);
        DrawRemainingTrails();
        DrawRemainingParticles(ParticleLayer::AboveFighters);
    }
    drawItems([](int order) { return order > 0; });  // shots and explosions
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
    const Transform worldPixelsToScreen = GetWorldPixelsToScreenTransform();
    const SceneContent scene = CollectFromBackToFront(World::GetScene(), worldPixelsToScreen);
    DrawGrounds(scene.Grounds, GetWorldToScreenTransform());
    const GroundLiquidScope liquid(scene.Grounds, GetWorldToScreenTransform());
    DrawItemsAndRemains(scene.Items, worldPixelsToScreen);
    if (const Camera* camera = Camera::GetCurrent()) DarkenSides(camera->GetViewport());
}
