// Draws the scene. DrawOrder.cpp decides what is in front of what.
#include "engine/view/DrawWorld.h"

#include <span>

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

// Draws an item. Some effects become transparent around the hero; see Clearing.
void DrawWithFading(const DrawItem& item, const Transform& worldPixelsToScreen) {
    const auto* effect = item.Content ? item.Content->As<EffectVisual>() : nullptr;
    const AttackLayer layer = item.Group.Order < 0 ? AttackLayer::Ground : AttackLayer::AboveFighters;
    const bool isVeil = item.Group.Order > 0 && item.Owner().GetComponent<Veil>();
    const bool fadesInClearing = isVeil || (effect && effect->FadesInClearing);
    const ClearingScope clearing(fadesInClearing, layer, worldPixelsToScreen);
    item.Draw();
}

// The layers of the world, from bottom to top.
enum class Layer { FlatThings, GroundMarkers, FightersAndPlants, ShotsAndExplosions };

// Returns the layer of a DrawGroup::Order.
Layer GetLayer(int order) {
    constexpr int maxFlatOrder = -2;
    if (order <= maxFlatOrder) return Layer::FlatThings;  // such as puddles
    if (order < 0) return Layer::GroundMarkers;
    return order == 0 ? Layer::FightersAndPlants : Layer::ShotsAndExplosions;
}

// Draws all layers. Between them, it draws all shadows, and what remains of shots that have disappeared: trails and
// traces on the ground below the markers of dangers, and flashes and sparks above the fighters.
void DrawItemsAndRemains(std::span<const DrawItem> items, const Transform& worldPixelsToScreen) {
    auto drawLayer = [&](Layer layer) {
        for (const DrawItem& item : items)
            if (GetLayer(item.Group.Order) == layer) DrawWithFading(item, worldPixelsToScreen);
    };
    drawLayer(Layer::FlatThings);
    {
        Renderer::TransformScope transform(worldPixelsToScreen);
        DrawRemainingTrails();
        DrawRemainingParticles(ParticleLayer::BelowFighters);
    }
    for (const DrawItem& item : items) item.DrawShadow();
    drawLayer(Layer::GroundMarkers);
    drawLayer(Layer::FightersAndPlants);
    {
        Renderer::TransformScope transform(worldPixelsToScreen);
        DrawFlashesOfHits();
        DrawRemainingParticles(ParticleLayer::AboveFighters);
    }
    drawLayer(Layer::ShotsAndExplosions);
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
