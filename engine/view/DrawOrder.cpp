#include "engine/view/DrawOrder.h"

#include <algorithm>
#include <span>
#include <tuple>

#include "engine/screen/Screen.h"
#include "engine/screen/Visual.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Ground.h"
#include "engine/view/Puppet.h"

COMPONENT(SortingGroup);

Object& DrawItem::Owner() const { return Content ? Content->Owner() : BoxTree->Owner(); }

Rect DrawItem::GetLocalArea() const {
    const Vec size = Content ? Content->GetPreferredSize(0) : BoxTree->GetLayoutSize();
    return Rect::FromCenter({}, size);
}

void DrawItem::Draw() const {
    constexpr bool isGrey = false;
    Renderer::TransformScope transform(ToScreen);
    if (BoxTree) Screens::DrawUiBoxInWorld(*BoxTree);
    else Content->Draw(GetLocalArea(), isGrey);
}

void DrawItem::DrawShadow() const {
    Renderer::TransformScope transform(ToScreen);
    if (Content) Content->DrawShadow(GetLocalArea());
}

namespace {
// Returns how far the feet of a figure are below its center, in pixels on the screen. Returns 0 for everything else.
// Ignores jumps, so that a figure in the air stays in front of everything behind its place on the ground.
float GetFeetDistance(const DrawItem& item) {
    const bool isFigure = item.Content && item.Content->As<Puppet>();
    return isFigure ? item.GetLocalArea().H / 2 * item.ToScreen.GetAverageScale() : 0;
}

bool IsBehind(const DrawItem& item, const DrawItem& other) {
    return std::tie(item.Group.Order, item.Group.Y, item.Group.Index, item.Index) <
           std::tie(other.Group.Order, other.Group.Y, other.Group.Index, other.Index);
}

// Returns the transform from an object to its parent, in pixels. The y axis points down.
Transform GetTransformToParent(const Object& object) {
    const Point position{object.Position.X * PixelsPerUnit, -object.Position.Y * PixelsPerUnit};
    return Transform::Create(position, object.Scale, -object.Rotation);
}

// Adds a tree of objects to a SceneContent, and sorts it.
class SceneCollector {
public:
    // Adds an object and its children.
    void AddTree(const Object& object, const Transform& parentToScreen, const DrawGroup& parentGroup = {}) {
        const bool isDrawnSeparately = object.GetComponent<Screen>() != nullptr;
        if (isDrawnSeparately) return;
        const Transform toScreen = parentToScreen * GetTransformToParent(object);
        DrawGroup group = parentGroup.IncludesChildren ? parentGroup : CreateGroup(toScreen.Origin.Y);
        if (const auto* sorting = object.GetComponent<SortingGroup>())
            ApplySorting(*sorting, group, parentToScreen.GetAverageScale());
        Box* boxTree = object.GetComponent<Box>();
        if (boxTree) AddItem({.Group = group, .BoxTree = boxTree, .ToScreen = toScreen});
        else AddVisualsAndChildren(object, toScreen, group);
    }

    SceneContent SortFromBackToFront() {
        // Until now, the position of each group is the center of its first object.
        for (DrawItem& item : scene.Items) item.Group.Y += feetDistances[item.Group.Index];
        std::ranges::sort(scene.Items, IsBehind);
        return std::move(scene);
    }

private:
    DrawGroup CreateGroup(float y) {
        feetDistances.push_back(0);
        return {.Y = y, .Index = int(feetDistances.size()) - 1};
    }

    static void ApplySorting(const SortingGroup& sorting, DrawGroup& group, float scale) {
        const bool isInsideOtherGroup = group.IncludesChildren;
        const bool isDrawnWithOtherGroup = isInsideOtherGroup && sorting.Order == 0;
        group.IncludesChildren = true;
        if (isDrawnWithOtherGroup) return;
        group.Order = sorting.Order;
        group.Y -= sorting.Depth * PixelsPerUnit * scale;
    }

    void AddItem(DrawItem item) {
        item.Index = int(scene.Items.size());
        scene.Items.push_back(item);
        float& feetDistance = feetDistances[item.Group.Index];
        feetDistance = std::max(feetDistance, GetFeetDistance(item));
    }

    void AddVisualsAndChildren(const Object& object, const Transform& toScreen, DrawGroup group) {
        const size_t firstVisual = scene.Items.size();
        AddVisuals(object, toScreen, group);
        const std::optional<Transform> childTransform = GetChildTransform(std::span(scene.Items).subspan(firstVisual));
        const Transform childrenToScreen = childTransform ? toScreen * *childTransform : toScreen;
        if (childTransform) group.IncludesChildren = true;
        for (auto& child : object.Children())
            if (child->IsSelfActive()) AddTree(*child, childrenToScreen, group);
    }

    void AddVisuals(const Object& object, const Transform& toScreen, const DrawGroup& group) {
        for (auto& component : object.Components()) {
            auto* visual = component->As<Visual>();
            if (visual && visual->IsActive()) AddItem({.Group = group, .Content = visual, .ToScreen = toScreen});
            auto* ground = component->As<Ground>();
            if (ground && ground->ground && ground->IsActive()) scene.Grounds.push_back(ground);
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

    SceneContent scene;
    std::vector<float> feetDistances;  // distance from the center to the feet of each group's largest figure; 0 = none
};
}  // namespace

SceneContent CollectFromBackToFront(const Object& scene, const Transform& worldPixelsToScreen) {
    SceneCollector collector;
    collector.AddTree(scene, worldPixelsToScreen);
    return collector.SortFromBackToFront();
}
