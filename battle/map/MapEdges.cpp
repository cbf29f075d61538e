// The edges of a small map: invisible walls that stop everybody, and a fence that shows where they are.
#include "battle/map/MapEdges.h"

#include "battle/fight/Hit.h"
#include "battle/fight/Layers.h"
#include "engine/view/Camera.h"

COMPONENT(MapEdges);

namespace {
Ref<MapEdges> current;  // the edges of the current map; null if the map is endless
// Thick enough that searches for free positions never find a position behind the wall.
constexpr float wallThickness = 60;
}  // namespace

Rect MapEdges::GetInnerArea() const {
    Point corner = Owner().WorldPosition() - Size / 2;
    return {corner.X, corner.Y, Size.X, Size.Y};
}

Point MapEdges::ClampToMap(Point position, float margin) {
    return current ? current->GetInnerArea().Inset(margin).ClosestPoint(position) : position;
}

void MapEdges::OnWake() {
    current = this;
    BuildWalls();
    if (postPrb) BuildFence();
}

void MapEdges::OnEnable() {
    if (Camera::GetCurrent()) Camera::GetCurrent()->FieldBounds = GetInnerArea();
}

void MapEdges::BuildWalls() {
    const Vec verticalWallSize{wallThickness, Size.Y + 2 * wallThickness};  // includes the corners of the map
    const Vec horizontalWallSize{Size.X, wallThickness};
    const Vec wallDistance = (Size + Vec{wallThickness, wallThickness}) / 2;  // between the centers of map and wall
    BuildWall({-wallDistance.X, 0}, verticalWallSize);
    BuildWall({wallDistance.X, 0}, verticalWallSize);
    BuildWall({0, -wallDistance.Y}, horizontalWallSize);
    BuildWall({0, wallDistance.Y}, horizontalWallSize);
}

void MapEdges::BuildWall(Point center, Vec size) {
    Object& wall = Owner().AddChild("wall");
    wall.SetActive(false);  // the collider needs its final values when it becomes active
    wall.Position = center;
    auto& collider = wall.AddComponent<RectCollider>();
    collider.Size = size;
    collider.Layer = LayerInt::Bound;
    collider.Tag = ObjectTag::Bounce;
    wall.SetActive(true);
}

void MapEdges::BuildFence() {
    const Vec halfSize = Size / 2 + Vec{Outset, Outset};
    const Point topLeft{-halfSize.X, halfSize.Y}, topRight{halfSize.X, halfSize.Y};
    const Point bottomRight{halfSize.X, -halfSize.Y}, bottomLeft{-halfSize.X, -halfSize.Y};
    PlaceFencePosts(topLeft, topRight, Spacing);
    PlaceFencePosts(topRight, bottomRight, SideSpacing);
    PlaceFencePosts(bottomRight, bottomLeft, Spacing);
    PlaceFencePosts(bottomLeft, topLeft, SideSpacing);
}

// Places posts from `start` up to, but not including, `end`.
void MapEdges::PlaceFencePosts(Point start, Point end, float spacing) {
    const int postCount = int(std::round(Distance(start, end) / spacing));
    for (int i = 0; i < postCount; i++) {
        Object& post = GetPostTemplate(i).Instantiate(Owner());
        post.Position = Lerp(start, end, float(i) / postCount);
    }
}

// `index` counts from the corner where the side starts.
const Template& MapEdges::GetPostTemplate(int index) const {
    constexpr int bannerInterval = 3;
    if (index == 0 && cornerPrb) return *cornerPrb;
    const bool isBanner = index > 0 && index % bannerInterval == 0;
    return isBanner && bannerPrb ? *bannerPrb : *postPrb;
}
