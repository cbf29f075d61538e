#include "engine/view/DrawWorld.h"

#include <algorithm>
#include <span>
#include <tuple>

#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Visual.h"
#include "engine/view/Camera.h"
#include "engine/view/Clearing.h"
#include "engine/view/Ground.h"
#include "engine/view/Particles.h"
#include "engine/view/Puppet.h"
#include "engine/view/Ribbon.h"
#include "engine/world/World.h"

COMPONENT(SortingGroup);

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

// Objects with the same key are drawn together. Lower values are drawn first.
struct GroupKey {
    int Order = 0;
    float Y = 0;  // vertical position in pixels, from top to bottom; for a figure, the position of its feet
    int Index = 0;
    bool IncludesChildren = false;  // whether the children of an object belong to the same group
};

struct DrawItem {
    GroupKey Group;
    int Index = 0;              // order within the group
    Visual* Content = nullptr;  // null for a tree of boxes
    Box* BoxTree = nullptr;     // the root of a tree of boxes, which draws its children itself; null for a visual
    Transform ToScreen;

    bool operator<(const DrawItem& other) const {
        return std::tie(Group.Order, Group.Y, Group.Index, Index) <
               std::tie(other.Group.Order, other.Group.Y, other.Group.Index, other.Index);
    }
    Object& Owner() const { return Content ? Content->Owner() : BoxTree->Owner(); }
    Rect GetLocalArea() const {
        Vec size = Content ? Content->GetPreferredSize(0) : BoxTree->GetLayoutSize();
        return Rect::FromCenter({}, size);
    }

    void Draw() const {
        const auto* effect = Content ? Content->As<EffectVisual>() : nullptr;
        const bool fadesInClearing = effect && effect->FadesInClearing;
        const ClearingScope clearing(fadesInClearing,
                                     fadesInClearing ? GetWorldPixelsToScreenTransform() : Transform());
        constexpr bool isGrey = false;
        Renderer::TransformScope transform(ToScreen);
        if (BoxTree) Screens::DrawUiBoxInWorld(*BoxTree);
        else Content->Draw(GetLocalArea(), isGrey);
    }
    // Returns how far the feet of a figure are below its center, in pixels on the screen. Returns 0 for everything
    // else. Ignores jumps, so that a figure in the air stays in front of everything behind its place on the ground.
    float GetFeetDistance() const {
        const bool isFigure = Content && Content->As<Puppet>();
        return isFigure ? GetLocalArea().H / 2 * ToScreen.GetAverageScale() : 0;
    }
    void DrawShadow() const {
        Renderer::TransformScope transform(ToScreen);
        if (Content) Content->DrawShadow(GetLocalArea());
    }
};

// Returns the transform from an object to its parent, in pixels. The y axis points down.
Transform GetTransformToParent(const Object& object) {
    Point position{object.Position.X * PixelsPerUnit, -object.Position.Y * PixelsPerUnit};
    return Transform::Create(position, object.Scale, -object.Rotation);
}

class ItemCollector {
public:
    std::vector<DrawItem> Items;
    std::vector<const Ground*> Grounds;

    // Moves each item from the center of its group to the feet of the group's largest figure.
    void MoveItemsToFeet() {
        for (DrawItem& item : Items) item.Group.Y += feetDistances[item.Group.Index];
    }

    // Adds an object and its children to `Items`.
    void AddTree(const Object& object, const Transform& parentToScreen, const GroupKey& parentGroup = {}) {
        const bool isDrawnSeparately = object.GetComponent<Screen>() != nullptr;
        if (isDrawnSeparately) return;
        const Transform toScreen = parentToScreen * GetTransformToParent(object);
        GroupKey group = parentGroup.IncludesChildren ? parentGroup : CreateGroup(toScreen.Origin.Y);
        if (const auto* sorting = object.GetComponent<SortingGroup>())
            ApplySorting(*sorting, group, parentToScreen.GetAverageScale());
        Box* boxTree = object.GetComponent<Box>();
        if (boxTree) Add({.Group = group, .BoxTree = boxTree, .ToScreen = toScreen});
        else AddVisualsAndChildren(object, toScreen, group);
    }

private:
    void AddVisualsAndChildren(const Object& object, const Transform& toScreen, GroupKey group) {
        const size_t firstVisual = Items.size();
        AddVisuals(object, toScreen, group);
        const std::optional<Transform> childTransform = GetChildTransform(std::span(Items).subspan(firstVisual));
        const Transform childrenToScreen = childTransform ? toScreen * *childTransform : toScreen;
        if (childTransform) group.IncludesChildren = true;
        for (auto& child : object.Children())
            if (child->IsSelfActive()) AddTree(*child, childrenToScreen, group);
    }

    GroupKey CreateGroup(float y) {
        feetDistances.push_back(0);
        return {.Y = y, .Index = int(feetDistances.size()) - 1};
    }

    static void ApplySorting(const SortingGroup& sorting, GroupKey& group, float scale) {
        const bool isInsideOtherGroup = group.IncludesChildren;
        const bool isDrawnWithOtherGroup = isInsideOtherGroup && sorting.Order == 0;
        group.IncludesChildren = true;
        if (isDrawnWithOtherGroup) return;
        group.Order = sorting.Order;
        group.Y -= sorting.Depth * PixelsPerUnit * scale;
    }

    void AddVisuals(const Object& object, const Transform& toScreen, const GroupKey& group) {
        for (auto& component : object.Components()) {
            auto* visual = component->As<Visual>();
            if (visual && visual->IsActive()) Add({.Group = group, .Content = visual, .ToScreen = toScreen});
            auto* ground = component->As<Ground>();
            if (ground && ground->ground && ground->IsActive()) Grounds.push_back(ground);
        }
    }

    // Returns the transform by which visuals such as puppets move the children of their object. Returns nullopt if the
    // children do not move.
    static std::optional<Transform> GetChildTransform(std::span<const DrawItem> visuals) {
        std::optional<Transform> combinedTransform;
        for (const DrawItem& visual : visuals) {
            const std::optional<Transform> transform = visual.Content->GetChildTransform(visual.GetLocalArea());
            if (!transform) continue;
            combinedTransform = combinedTransform ? *combinedTransform * *transform : *transform;
        }
        return combinedTransform;
    }

    void Add(DrawItem item) {
        item.Index = int(Items.size());
        Items.push_back(item);
        float& feetDistance = feetDistances[item.Group.Index];
        feetDistance = std::max(feetDistance, item.GetFeetDistance());
    }

    std::vector<float> feetDistances;  // one for each group; 0 = no figure
};

// Returns all grounds of the scene, and all visuals and trees of boxes, sorted from back to front.
ItemCollector CollectFromBackToFront() {
    ItemCollector collector;
    collector.AddTree(World::GetScene(), GetWorldPixelsToScreenTransform());
    collector.MoveItemsToFeet();
    std::sort(collector.Items.begin(), collector.Items.end());
    return collector;
}

// Draws all items. Trails and particles that remain from shots are drawn behind the shots, but in front of fighters
// with the default sorting order. Remaining light on the ground is drawn behind these fighters.
void DrawItemsAndRemains(std::span<const DrawItem> items) {
    const auto firstFighter = std::ranges::find_if(items, [](const DrawItem& item) { return item.Group.Order >= 0; });
    const auto firstInFront = std::ranges::find_if(items, [](const DrawItem& item) { return item.Group.Order > 0; });
    std::for_each(items.begin(), firstFighter, std::mem_fn(&DrawItem::Draw));
    {
        Renderer::TransformScope transform(GetWorldPixelsToScreenTransform());
        DrawRemainingParticles(ParticleLayer::BelowFighters);
    }
    std::for_each(firstFighter, firstInFront, std::mem_fn(&DrawItem::Draw));
    {
        Renderer::TransformScope transform(GetWorldPixelsToScreenTransform());
        DrawRemainingTrails();
        DrawRemainingParticles(ParticleLayer::AboveFighters);
    }
    std::for_each(firstInFront, items.end(), std::mem_fn(&DrawItem::Draw));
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
    const ItemCollector collector = CollectFromBackToFront();
    DrawGrounds(collector.Grounds, GetWorldToScreenTransform());
    for (const DrawItem& item : collector.Items) item.DrawShadow();
    DrawItemsAndRemains(collector.Items);
    if (const Camera* camera = Camera::GetCurrent()) DarkenSides(camera->GetViewport());
}

std::vector<Object*> FindObjectsDrawnOverRootBox(const Box& box) {
    const std::vector<DrawItem> items = CollectFromBackToFront().Items;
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
