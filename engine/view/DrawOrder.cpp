// Sorts the objects of the world from back to front. Objects in a group are drawn together. Groups are sorted by their
// order, and then by the height of their feet on the screen, because a figure further down is nearer to the player.
//
//     Trees                          without a SortingGroup, each tree is a group of its own
//       tree1, tree2
//     Hero   SortingGroup            a single group, so no tree is between the hero and the hat
//       hat
//       halo SortingGroup order=-1   belongs to the hero, but has its own place: behind all figures
#include "engine/view/DrawOrder.h"

#include <algorithm>
#include <span>
#include <tuple>

#include "engine/screen/Screen.h"
#include "engine/screen/Visual.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Ground.h"

COMPONENT(SortingGroup);

namespace {
// Returns the transform from an object to its parent, in pixels. The y axis points down.
Transform GetTransformToParent(const Object& object) {
    const Point position{object.Position.X * PixelsPerUnit, -object.Position.Y * PixelsPerUnit};
    return Transform::Create(position, object.Scale, -object.Rotation);
}

// Returns the transform by which visuals such as puppets move the children of their object. Returns nullopt if the
// children do not move.
std::optional<Transform> GetChildTransform(std::span<const DrawItem> visuals) {
    std::optional<Transform> combinedTransform;
    for (const DrawItem& visual : visuals) {
        const std::optional<Transform> transform = visual.Content->GetChildTransform(visual.GetLocalArea());
        if (!transform) continue;
        combinedTransform = combinedTransform ? *combinedTransform * *transform : *transform;
    }
    return combinedTransform;
}

class SceneCollector {
public:
    // Adds an object and its children. `parentGroup` is the group of the parent if the object belongs to it. Without
    // this group, the object forms its own.
    void AddTree(const Object& object, const Transform& parentToScreen,
                 const std::optional<DrawGroup>& parentGroup = {}) {
        const bool isDrawnSeparately = object.GetComponent<Screen>() != nullptr;
        if (isDrawnSeparately) return;
        const Transform toScreen = parentToScreen * GetTransformToParent(object);
        const auto* sorting = object.GetComponent<SortingGroup>();
        const DrawGroup group = JoinOrCreateGroup(sorting, parentGroup, toScreen.Origin.Y, parentToScreen);
        if (Box* boxTree = object.GetComponent<Box>()) {
            AddItem({.Group = group, .BoxTree = boxTree, .ToScreen = toScreen});
            return;  // a box draws its children itself
        }

        const std::span<const DrawItem> visuals = AddVisuals(object, toScreen, group);
        const std::optional<Transform> childTransform = GetChildTransform(visuals);
        // Children that move with a puppet, such as a hat, belong to its group, too.
        const bool keepsChildren = parentGroup || sorting || childTransform;
        AddChildren(object, childTransform ? toScreen * *childTransform : toScreen,
                    keepsChildren ? std::optional(group) : std::nullopt);
    }

    SceneContent SortFromBackToFront() {
        std::ranges::sort(scene.Items, {}, [this](const DrawItem& item) {
            const float feetY = item.Group.Y + feetDistances[item.Group.Index];
            // The last two values only decide between groups with the same height, and inside of a group.
            return std::tuple(item.Group.Order, feetY, item.Group.Index, item.Index);
        });
        return std::move(scene);
    }

private:
    void AddChildren(const Object& object, const Transform& childrenToScreen, const std::optional<DrawGroup>& group) {
        for (auto& child : object.Children())
            if (child->IsSelfActive()) AddTree(*child, childrenToScreen, group);
    }

    // Returns the group of an object at the height `y`: that of its parent, or a new one. A SortingGroup moves the
    // object to another place, unless the object belongs to its parent and has the default order 0.
    DrawGroup JoinOrCreateGroup(const SortingGroup* sorting, const std::optional<DrawGroup>& parentGroup, float y,
                                const Transform& parentToScreen) {
        DrawGroup group = parentGroup ? *parentGroup : CreateGroup(y);
        const bool isMoved = sorting && (!parentGroup || sorting->Order != 0);
        if (!isMoved) return group;
        group.Order = sorting->Order;
        group.Y -= sorting->Depth * PixelsPerUnit * parentToScreen.GetAverageScale();
        return group;
    }

    DrawGroup CreateGroup(float y) {
        feetDistances.push_back(0);
        return {.Y = y, .Index = feetDistances.size() - 1};
    }

    // Returns the added visuals, until the next item is added.
    std::span<const DrawItem> AddVisuals(const Object& object, const Transform& toScreen, const DrawGroup& group) {
        const size_t firstVisual = scene.Items.size();
        for (auto& component : object.Components()) {
            auto* visual = component->As<Visual>();
            if (visual && visual->IsActive()) AddItem({.Group = group, .Content = visual, .ToScreen = toScreen});
            auto* ground = component->As<Ground>();
            if (ground && ground->Theme && ground->IsActive()) scene.Grounds.push_back(ground);
        }
        return std::span(scene.Items).subspan(firstVisual);
    }

    void AddItem(DrawItem item) {
        item.Index = int(scene.Items.size());
        scene.Items.push_back(item);
        float& feetDistance = feetDistances[item.Group.Index];
        feetDistance = std::max(feetDistance, item.GetFeetDistance());
    }

    SceneContent scene;
    // For each group, the distance from the center to the feet of its largest figure; 0 = no figure. It is only known
    // after all objects of the group were added.
    std::vector<float> feetDistances;
};
}  // namespace

SceneContent CollectFromBackToFront(const Object& scene, const Transform& worldPixelsToScreen) {
    SceneCollector collector;
    collector.AddTree(scene, worldPixelsToScreen);
    return collector.SortFromBackToFront();
}
