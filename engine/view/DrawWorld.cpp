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

    // Adds everything that an object and its children show. `parentGroup` is null if the parent does not belong to a
    // group.
    void Collect(const Object& object, const Transform& parentToScreen, const GroupKey* parentGroup = nullptr) {
        if (object.GetComponent<Screen>()) return;
        const Transform toScreen = parentToScreen * GetTransformToParent(object);
        GroupKey group = parentGroup ? *parentGroup : CreateGroup(toScreen.Origin.Y);
        const auto* sorting = object.GetComponent<SortingGroup>();
        bool startsGroup = sorting && (!parentGroup || sorting->Order != 0);
        if (startsGroup) {
            group.Order = sorting->Order;
            group.Y -= sorting->Depth * PixelsPerUnit * parentToScreen.GetAverageScale();
        }
        if (Box* rootBox = object.GetComponent<Box>()) {
            Add({.Group = group, .RootBox = rootBox, .ToScreen = toScreen});
            return;
        }
        const std::optional<Transform> poseToScreen = AddVisuals(object, group, toScreen);
        bool isGrouped = parentGroup || startsGroup || poseToScreen;
        for (auto& child : object.Children())
            if (child->IsSelfActive()) Collect(*child, poseToScreen.value_or(toScreen), isGrouped ? &group : nullptr);
    }

private:
    GroupKey CreateGroup(float y) {
        groupCount++;
        return {.Y = y, .Index = groupCount};
    }

    // Adds the visible content of an object. If a visual such as a puppet also moves the children of the object,
    // returns their transform to the screen.
    std::optional<Transform> AddVisuals(const Object& object, const GroupKey& group, const Transform& toScreen) {
        std::optional<Transform> poseToScreen;
        for (auto& component : object.Components()) {
            auto* visual = component->As<Visual>();
            if (!visual || !visual->IsActive()) continue;
            const DrawItem& item = Add({.Group = group, .Content = visual, .ToScreen = toScreen});
            std::optional<Transform> pose = visual->GetChildTransform(item.GetLocalArea());
            if (pose) poseToScreen = poseToScreen.value_or(toScreen) * *pose;
        }
        return poseToScreen;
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

// Returns everything that the scene shows, from back to front.
std::vector<DrawItem> GetDrawItems() {
    const Transform worldToScreen = GetWorldToScreenTransform();
    float zoom = worldToScreen.XAxis.X / PixelsPerUnit;
    ItemCollector collector;
    collector.Collect(World::GetScene(), Transform::Create(worldToScreen.Origin, {zoom, zoom}));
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
    const std::vector<DrawItem> items = GetDrawItems();
    for (const DrawItem& item : items)
        if (item.IsGround()) item.Draw();
    for (const DrawItem& item : items) item.DrawShadow();
    for (const DrawItem& item : items)
        if (!item.IsGround()) item.Draw();
    if (const Camera* camera = Camera::GetCurrent()) DarkenSides(camera->GetViewport());
}

std::vector<Object*> FindObjectsDrawnOver(const Box& box) {
    const std::vector<DrawItem> items = GetDrawItems();
    auto containsBox = [&](const DrawItem& item) { return item.RootBox && IsInSubtree(&box.Owner(), item.Owner()); };
    auto boxItem = std::ranges::find_if(items, containsBox);
    if (boxItem == items.end()) return {};
    Point boxCenter = boxItem->ToScreen.Origin;
    std::vector<Object*> coveringObjects;
    for (const DrawItem& laterItem : std::ranges::subrange(boxItem + 1, items.end())) {
        bool coversBox = laterItem.GetLocalArea().Contains(laterItem.ToScreen.ApplyInverse(boxCenter));
        if (coversBox) coveringObjects.push_back(&laterItem.Owner());
    }
    return coveringObjects;
}
