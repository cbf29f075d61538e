#include "engine/view/DrawWorld.h"

#include <algorithm>
#include <tuple>

#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Screen.h"
#include "engine/view/Camera.h"
#include "engine/view/Ground.h"
#include "engine/world/World.h"

COMPONENT(SortingGroup);

namespace {
// Objects with the same key are drawn together. Lower values are drawn first.
struct GroupKey {
    int Order = 0;
    float Y = 0;  // vertical position in pixels, from top to bottom
    int Index = 0;
};

struct DrawItem {
    GroupKey Group;
    int Index = 0;              // order within the group
    Visual* Content = nullptr;  // null for a tree of boxes
    Box* RootBox = nullptr;     // null for a visual
    Transform ToScreen;

    bool operator<(const DrawItem& other) const {
        return std::tie(Group.Order, Group.Y, Group.Index, Index) <
               std::tie(other.Group.Order, other.Group.Y, other.Group.Index, other.Index);
    }
    Object& Owner() const { return Content ? Content->Owner() : RootBox->Owner(); }
    Rect GetLocalArea() const {
        Vec size = Content ? Content->GetPreferredSize(0) : RootBox->GetLayoutSize();
        return Rect::FromCenter({}, size);
    }
    bool IsGround() const { return Content && Content->As<Ground>(); }

    void Draw() const {
        constexpr bool isGrey = false;
        Renderer::TransformScope transform(ToScreen);
        if (RootBox) Screens::DrawWorldBox(*RootBox);
        else Content->Draw(GetLocalArea(), isGrey);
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

    // Adds an object and its children to `Items`. `parentGroup` is the group of the parent, or null if the parent has
    // no group, so that the object is sorted by its own position.
    void AddTree(const Object& object, const Transform& parentToScreen, const GroupKey* parentGroup = nullptr) {
        const bool isDrawnSeparately = object.GetComponent<Screen>() != nullptr;
        if (isDrawnSeparately) return;
        const Transform toScreen = parentToScreen * GetTransformToParent(object);
        const auto* sorting = object.GetComponent<SortingGroup>();
        GroupKey group = parentGroup ? *parentGroup : CreateGroup(toScreen.Origin.Y);
        if (sorting) ApplySorting(*sorting, group, parentGroup != nullptr, parentToScreen.GetAverageScale());
        const bool hasGroup = parentGroup || sorting;
        Box* rootBox = object.GetComponent<Box>();
        if (rootBox) Add({.Group = group, .RootBox = rootBox, .ToScreen = toScreen});
        else AddVisualsAndChildren(object, toScreen, group, hasGroup);
    }

private:
    // If `hasGroup` is true, or if the object is a figure that moves its children, the children belong to the same
    // group.
    void AddVisualsAndChildren(const Object& object, const Transform& toScreen, const GroupKey& group, bool hasGroup) {
        const std::optional<Transform> pose = AddVisualsAndGetPose(object, group, toScreen);
        const Transform childrenToScreen = pose ? toScreen * *pose : toScreen;
        const GroupKey* groupOfChildren = hasGroup || pose ? &group : nullptr;
        for (auto& child : object.Children())
            if (child->IsSelfActive()) AddTree(*child, childrenToScreen, groupOfChildren);
    }

    GroupKey CreateGroup(float y) {
        groupCount++;
        return {.Y = y, .Index = groupCount};
    }

    static void ApplySorting(const SortingGroup& sorting, GroupKey& group, bool isInOtherGroup, float scale) {
        const bool isDrawnWithOtherGroup = isInOtherGroup && sorting.Order == 0;
        if (isDrawnWithOtherGroup) return;
        group.Order = sorting.Order;
        group.Y -= sorting.Depth * PixelsPerUnit * scale;
    }

    // Adds the visible content of an object. Some visuals, such as puppets, also move the children of the object.
    // Returns the transform of this movement, or nullopt if the children do not move.
    std::optional<Transform> AddVisualsAndGetPose(const Object& object, const GroupKey& group,
                                                  const Transform& toScreen) {
        std::optional<Transform> pose;
        for (auto& component : object.Components()) {
            auto* visual = component->As<Visual>();
            if (!visual || !visual->IsActive()) continue;
            const DrawItem& item = Add({.Group = group, .Content = visual, .ToScreen = toScreen});
            const std::optional<Transform> childTransform = visual->GetChildTransform(item.GetLocalArea());
            if (childTransform) pose = pose.value_or(Transform()) * *childTransform;
        }
        return pose;
    }

    const DrawItem& Add(DrawItem item) {
        item.Index = int(Items.size());
        return Items.emplace_back(item);
    }

    int groupCount = 0;
};

Transform GetWorldToScreenTransform() {
    if (const Camera* camera = Camera::GetCurrent()) return camera->GetWorldToScreenTransform();
    Point screenCenter = Point() + Renderer::GetScreenSize() / 2;
    return Transform::Create(screenCenter, {PixelsPerUnit, -PixelsPerUnit});
}

// Returns everything that the scene shows.
std::vector<DrawItem> GetItemsFromBackToFront() {
    const Transform worldToScreen = GetWorldToScreenTransform();
    float zoom = worldToScreen.XAxis.X / PixelsPerUnit;
    ItemCollector collector;
    collector.AddTree(World::GetScene(), Transform::Create(worldToScreen.Origin, {zoom, zoom}));
    std::sort(collector.Items.begin(), collector.Items.end());
    return std::move(collector.Items);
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
    const std::vector<DrawItem> items = GetItemsFromBackToFront();
    for (const DrawItem& item : items)
        if (item.IsGround()) item.Draw();
    for (const DrawItem& item : items) item.DrawShadow();
    for (const DrawItem& item : items)
        if (!item.IsGround()) item.Draw();
    if (const Camera* camera = Camera::GetCurrent()) DarkenSides(camera->GetViewport());
}

std::vector<Object*> FindObjectsDrawnOver(const Box& box) {
    const std::vector<DrawItem> items = GetItemsFromBackToFront();
    auto containsBox = [&](const DrawItem& item) {
        return item.RootBox && IsInSubtree(&box.Owner(), item.RootBox->Owner());
    };
    const auto boxItem = std::ranges::find_if(items, containsBox);
    if (boxItem == items.end()) return {};
    const Point rootBoxCenter = boxItem->ToScreen.Origin;
    std::vector<Object*> coveringObjects;
    for (const DrawItem& itemInFront : std::ranges::subrange(boxItem + 1, items.end())) {
        const Point localCenter = itemInFront.ToScreen.ApplyInverse(rootBoxCenter);
        const bool coversBox = itemInFront.GetLocalArea().Contains(localCenter);
        if (coversBox) coveringObjects.push_back(&itemInFront.Owner());
    }
    return coveringObjects;
}
