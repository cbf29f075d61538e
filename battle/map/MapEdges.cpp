#include "battle/map/MapEdges.h"

#include "battle/fight/Hit.h"
#include "battle/fight/Layers.h"
#include "engine/view/Camera.h"

COMPONENT(MapEdges)

namespace {
Ref<MapEdges> current;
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
    for (Vec side : {Vec{-1, 0}, Vec{1, 0}, Vec{0, -1}, Vec{0, 1}}) BuildWall(side);
    if (!postPrb) return;
    Vec half = Size / 2;
    Point corners[] = {{-half.X, half.Y}, {half.X, half.Y}, {half.X, -half.Y}, {-half.X, -half.Y}};
    for (int i = 0; i < 4; i++) PlaceFencePosts(corners[i], corners[(i + 1) % 4]);
}

void MapEdges::OnEnable() {
    if (Camera::GetCurrent()) Camera::GetCurrent()->FieldBounds = GetInnerArea();
}

void MapEdges::BuildWall(Vec offset) {
    Object& wall = Owner().AddChild("wall");
    wall.SetActive(false);
    wall.Position = Point() + offset.ScaledBy(Size + Vec{wallThickness, wallThickness}) / 2;
    auto& collider = wall.AddComponent<RectCollider>();
    collider.Size = offset.X != 0 ? Vec{wallThickness, Size.Y + 2 * wallThickness} : Vec{Size.X, wallThickness};
    collider.Layer = LayerInt::Bound;
    collider.Tag = ObjectTag::Bounce;
    wall.SetActive(true);
}

void MapEdges::PlaceFencePosts(Point start, Point end) {
    float posts = std::round(Distance(start, end) / Spacing);
    for (float i = 0; i < posts; i++) postPrb->Instantiate(Owner()).Position = Lerp(start, end, i / posts);
}
