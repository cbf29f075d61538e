#include "battle/map/Scenery.h"

#include <random>

#include "battle/fight/Layers.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"

COMPONENT(Scenery)

namespace {
// Radius around the camera that is filled with scenery. It exceeds the visible area and the distance from which enemies
// teleport back to the player.
constexpr float sceneryRadius = 28;
constexpr float minEdgeDistance = 2;  // minimum distance from the edges of the map
}  // namespace

void Scenery::LateUpdate() {
    if (!plan) return;
    Point cameraPosition = Camera::GetCurrent()->Owner().WorldPosition();
    Cell newCenter{int(std::lround(cameraPosition.X / plan->Apart.X)),
                   int(std::lround(cameraPosition.Y / plan->Apart.Y))};
    if (newCenter == centerCell) return;
    centerCell = newCenter;

    std::map<Cell, Ref<Object>> visibleProps;
    int columns = int(sceneryRadius / plan->Apart.X);
    int rows = int(sceneryRadius / plan->Apart.Y);
    for (int column = newCenter.first - columns; column <= newCenter.first + columns; column++)
        for (int row = newCenter.second - rows; row <= newCenter.second + rows; row++) {
            Cell cell{column, row};
            if (props.contains(cell)) visibleProps.insert(props.extract(cell));
            else visibleProps[cell] = CreateProps(cell);
        }
    for (auto& [cell, prop] : props)
        if (prop) Pool::Release(*prop);
    props = std::move(visibleProps);
}

Object* Scenery::FindPropContaining(Object& part) {
    for (Object* prop = &part; prop->Parent(); prop = prop->Parent())
        if (prop->Parent()->GetComponent<Scenery>()) return prop;
    return nullptr;
}

// Seeds the random numbers with the cell, so that scenery is always the same and does not affect the random numbers of
// the battle.
Object* Scenery::CreateProps(Cell cell) {
    auto [column, row] = cell;
    const GroundPlan::Templates* templates = plan->FindTemplatesAt(column, row);
    if (!templates) return nullptr;

    std::seed_seq seed{column, row};
    std::minstd_rand random(seed);
    auto getRandomFraction = [&] { return float(random() % 1000) / 1000; };
    auto getRandomOffset = [&] { return (getRandomFraction() - .5f) * plan->Loose; };
    Point position =
        Point() + Vec{float(column), float(row)}.ScaledBy(plan->Apart) + Vec{getRandomOffset(), getRandomOffset()};
    bool isOutsideMap = !Physics::FindColliders(Shape::MakeCircle(position, minEdgeDistance), LayerInt::Bound).empty();
    if (isOutsideMap) return nullptr;

    Object& prop = Pool::Spawn(*(*templates)[random() % templates->size()], Owner());
    prop.SetWorldPosition(position);
    return &prop;
}
