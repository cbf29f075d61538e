// Creates trees, rocks and other props around the camera, and removes them when the camera has moved away.
#include "battle/map/Scenery.h"

#include "battle/fight/Hit.h"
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

// Draws a prop in softer colors, which are closer to the ground, so that fighters and items stand out.
void BlendWithGround(Object& prop, const GroundTheme& ground) {
    constexpr float strength = .25f, groundShare = .35f;
    const float brightness = (ground.Base.R + ground.Base.G + ground.Base.B) / 3;
    auto mixWithGray = [&](float channel) { return brightness + (channel - brightness) * groundShare; };
    const Color haze{mixWithGray(ground.Base.R), mixWithGray(ground.Base.G), mixWithGray(ground.Base.B), strength};
    for (Image* image : prop.FindComponentsInChildren<Image>()) image->Flash = haze;
}
}  // namespace

void Scenery::LateUpdate() {
    if (!plan) return;
    const Point cameraPosition = Camera::GetCurrent()->Owner().WorldPosition();
    const Cell cameraCell{.Column = int(std::lround(cameraPosition.X / plan->CellSize.X)),
                          .Row = int(std::lround(cameraPosition.Y / plan->CellSize.Y))};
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
    const GroundPlan::Templates* possibleTemplates = plan->FindTemplatesAt(cell.Column, cell.Row);
    if (!possibleTemplates) return nullptr;

    std::minstd_rand repeatableRandom = CreateRandomFor(cell);
    const Point position = GetCellCenter(cell) + GetRandomOffset(repeatableRandom);
    if (!IsInsideMap(position)) return nullptr;

    const size_t templateIndex = repeatableRandom() % possibleTemplates->size();
    const Template& propTemplate = *possibleTemplates->at(templateIndex);
    Object& prop = Pool::Spawn(propTemplate, Owner());
    prop.SetWorldPosition(position);
    const bool isBreakable = prop.GetComponent<IBreak>();  // its pictures flash when it is hit
    const GroundTheme* ground = GroundTheme::Find(plan->Name);
    if (ground && !isBreakable) BlendWithGround(prop, *ground);
    return &prop;
}

// Returns the same random numbers each time the hero comes to this cell, so that the scenery is always the same. They
// are independent of the random numbers of the battle.
std::minstd_rand Scenery::CreateRandomFor(Cell cell) {
    std::seed_seq seed{cell.Column, cell.Row};
    return std::minstd_rand(seed);
}

Point Scenery::GetCellCenter(Cell cell) const {
    return Point() + Vec{float(cell.Column), float(cell.Row)}.ScaledBy(plan->CellSize);
}

Vec Scenery::GetRandomOffset(std::minstd_rand& random) const {
    auto getRandomFraction = [&] { return float(random() % 1000) / 1000; };
    auto getRandomDifference = [&] { return (getRandomFraction() - .5f) * plan->Loose; };
    return {getRandomDifference(), getRandomDifference()};
}
