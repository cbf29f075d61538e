// Creates trees, rocks and other props around the camera, and removes them when the camera has moved away.
#include "battle/map/Scenery.h"

#include "battle/fight/Layers.h"
#include "engine/screen/Image.h"
#include "engine/view/Camera.h"
#include "engine/view/GroundTheme.h"
#include "engine/world/Pool.h"

COMPONENT(Scenery);

namespace {
// Radius around the camera that is filled with scenery. It exceeds the visible area and the distance from which enemies
// teleport back to the player.
constexpr float sceneryRadius = 28;
constexpr float minEdgeDistance = 2;  // minimum distance from the edges of the map

bool IsInsideMap(Point position) {
    return Physics::FindColliders(Shape::MakeCircle(position, minEdgeDistance), LayerInt::Bound).empty();
}

// Draws a prop in softer colors, which are closer to the ground, so that fighters and items stand out. The new haze
// replaces the one that a reused prop already has.
void BlendWithGround(Object& prop, const GroundTheme& ground) {
    constexpr float strength = .16f;    // share of the haze in the colors of the prop
    constexpr float groundShare = .4f;  // share of the ground's color in the haze; the rest is gray
    constexpr float whiteShare = .4f;   // share of white that is then mixed into the haze
    const float brightness = ground.Base.Luminance();
    const Color gray{brightness, brightness, brightness};
    const Color mixed = Lerp(gray, ground.Base, groundShare);                 // keeps the hue of the prop
    const Color haze = Lerp(mixed, Color(), whiteShare).WithAlpha(strength);  // looks like light, not like dust
    for (Image* image : prop.FindComponentsInChildren<Image>())
        if (image->Pic) image->Pic = GetHazyPicture(image->Pic, haze);
}
}  // namespace

void Scenery::LateUpdate() {
    if (!plan) return;
    const Point cameraPosition = Camera::GetCurrent()->Owner().WorldPosition();
    const Cell cameraCell = plan->GetCellAt(cameraPosition);
    if (cameraCell == centerCell) return;
    centerCell = cameraCell;
    UpdatePropsAround(cameraCell);
}

// Keeps the props that are still around the camera, creates the missing ones, and releases all others.
void Scenery::UpdatePropsAround(Cell center) {
    std::map<Cell, Ref<Object>> nearbyProps;
    for (Cell cell : GetCellsAround(center)) {
        if (props.contains(cell)) nearbyProps.insert(props.extract(cell));
        else nearbyProps[cell] = CreateProp(cell);
    }
    for (auto& [cell, distantProp] : props)
        if (distantProp) Pool::Release(*distantProp);
    props = std::move(nearbyProps);
}

std::vector<Scenery::Cell> Scenery::GetCellsAround(Cell center) const {
    const int columnRadius = int(sceneryRadius / plan->CellSize.X);
    const int rowRadius = int(sceneryRadius / plan->CellSize.Y);
    std::vector<Cell> cells;
    for (int column = center.Column - columnRadius; column <= center.Column + columnRadius; column++)
        for (int row = center.Row - rowRadius; row <= center.Row + rowRadius; row++) cells.push_back({column, row});
    return cells;
}

Object* Scenery::FindPropContaining(Object& part) {
    for (Object* prop = &part; prop->Parent(); prop = prop->Parent())
        if (prop->Parent()->GetComponent<Scenery>()) return prop;
    return nullptr;
}

Object* Scenery::CreateProp(Cell cell) {
    const std::optional<GroundPlan::Prop> planned = plan->FindProp(cell);
    if (!planned || !IsInsideMap(planned->Position)) return nullptr;
    Object& prop = Pool::Spawn(*planned->Template, Owner());
    prop.SetWorldPosition(planned->Position);
    if (const GroundTheme* ground = GroundTheme::Find(plan->Name)) BlendWithGround(prop, *ground);
    return &prop;
}
