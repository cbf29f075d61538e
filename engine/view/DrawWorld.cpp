#include "engine/view/DrawWorld.h"

#include <algorithm>
#include <tuple>

#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Screen.h"
#include "engine/view/Camera.h"
#include "engine/view/Ground.h"
#include "engine/world/World.h"

COMPONENT(SortingGroup)

namespace {
// Objects with the same key are drawn together. Lower values are drawn first.
struct GroupKey {
    int Order = 0;
    float Y = 0;  // vertical position in pixels, from top to bottom
    int Index = 0;
};

struct DrawItem {
    GroupKey Group;
    int Index;        // order within the group
    Visual* Content;  // null for a tree of boxes
    Box* RootBox;     // null for a visual
    Transform ToScreen;

    bool operator<(const DrawItem& o) const {
        return std::tie(Group.Order, Group.Y, Group.Index, Index) <
               std::tie(o.Group.Order, o.Group.Y, o.Group.Index, o.Index);
    }
    Object& Owner() const { return Content ? Content->Owner() : RootBox->Owner(); }
    Rect GetLocalArea() const {
        return Rect::FromCenter({}, Content ? Content->GetPreferredSize(0) : RootBox->GetLayoutSize());
    }
    bool IsGround() const { return Content && Content->As<Ground>(); }
};

class ItemCollector {
public:
    std::vector<DrawItem> Items;

    // Adds everything that an object and its children show. `parentGroup` is null if the parent does not belong to a
    // group.
    void Collect(Object& object, const Transform& parentToScreen, const GroupKey* parentGroup = nullptr) {
        if (object.GetComponent<Screen>()) return;
        Point localPosition{object.Position.X * PixelsPerUnit, -object.Position.Y * PixelsPerUnit};
        Transform toScreen = parentToScreen * Transform::Create(localPosition, object.Scale, -object.Rotation);
        GroupKey group =
            parentGroup ? *parentGroup : GroupKey{.Order = 0, .Y = toScreen.Origin.Y, .Index = ++groupCount};
        bool isGrouped = parentGroup;
        auto* sorting = object.GetComponent<SortingGroup>();
        if (sorting && (!isGrouped || sorting->Order != 0)) {
            group.Order = sorting->Order;
            group.Y -= sorting->Depth * PixelsPerUnit * parentToScreen.GetAverageScale();
            isGrouped = true;
        }
        if (Box* box = object.GetComponent<Box>())
            return Add({.Group = group, .Index = 0, .Content = nullptr, .RootBox = box, .ToScreen = toScreen});

        Transform childToScreen = toScreen;
        for (auto& component : object.Components()) {
            auto* visual = component->As<Visual>();
            if (!visual || !visual->IsActive()) continue;
            Add({.Group = group, .Index = 0, .Content = visual, .RootBox = nullptr, .ToScreen = toScreen});
            if (auto childTransform = visual->GetChildTransform(Items.back().GetLocalArea())) {
                childToScreen = childToScreen * *childTransform;
                isGrouped = true;
            }
        }
        for (auto& child : object.Children())
            if (child->IsSelfActive()) Collect(*child, childToScreen, isGrouped ? &group : nullptr);
    }

private:
    void Add(DrawItem item) {
        item.Index = int(Items.size());
        Items.push_back(item);
    }
    int groupCount = 0;
};

// Returns everything that the scene shows, from back to front.
std::vector<DrawItem> GetDrawItems() {
    Camera* camera = Camera::GetCurrent();
    Transform worldToScreen =
        camera ? camera->GetWorldToScreenTransform()
               : Transform::Create(Point() + Renderer::GetScreenSize() / 2, {PixelsPerUnit, -PixelsPerUnit});
    Vec scale = Vec{worldToScreen.XAxis.X, worldToScreen.XAxis.X} / PixelsPerUnit;
    ItemCollector collector;
    collector.Collect(World::GetScene(), Transform::Create(worldToScreen.Origin, scale));
    std::sort(collector.Items.begin(), collector.Items.end());
    return std::move(collector.Items);
}

// Darkens the parts of a very wide window that are outside of the viewport.
void DarkenSides(const Rect& viewport) {
    constexpr Color dark{.04f, .03f, .09f, .8f};
    Vec screen = Renderer::GetScreenSize();
    if (viewport.X <= 0) return;
    Renderer::FillRect({0, 0, viewport.X, screen.Y}, dark);
    Renderer::FillRect({viewport.MaxX(), 0, screen.X - viewport.MaxX(), screen.Y}, dark);
}
}  // namespace

void DrawWorld() {
    const std::vector<DrawItem> items = GetDrawItems();
    auto drawAll = [&](auto draw) {
        for (auto& item : items) {
            Renderer::TransformScope transform(item.ToScreen);
            draw(item);
        }
    };
    drawAll([](const DrawItem& item) {
        if (item.IsGround()) item.Content->Draw(item.GetLocalArea(), false);
    });
    drawAll([](const DrawItem& item) {
        if (item.Content) item.Content->DrawShadow(item.GetLocalArea());
    });
    drawAll([](const DrawItem& item) {
        if (item.RootBox) Screens::DrawWorldBox(*item.RootBox);
        else if (!item.IsGround()) item.Content->Draw(item.GetLocalArea(), false);
    });
    if (const Camera* camera = Camera::GetCurrent()) DarkenSides(camera->GetViewport());
}

std::vector<Object*> FindObjectsDrawnOver(const Box& box) {
    const std::vector<DrawItem> items = GetDrawItems();
    auto isOwnItem = [&](const DrawItem& item) { return item.RootBox && IsInSubtree(&box.Owner(), item.Owner()); };
    auto own = std::ranges::find_if(items, isOwnItem);
    if (own == items.end()) return {};
    Point center = own->ToScreen.Origin;
    std::vector<Object*> covering;
    for (const DrawItem& item : std::ranges::subrange(own + 1, items.end()))
        if (item.GetLocalArea().Contains(item.ToScreen.ApplyInverse(center))) covering.push_back(&item.Owner());
    return covering;
}
