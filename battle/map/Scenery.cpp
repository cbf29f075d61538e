#include "battle/map/Scenery.h"

#include <random>

#include "battle/fight/Layers.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"

COMPONENT(Scenery)

namespace {
constexpr float furnished = 28;  // Distance around the camera that is filled with scenery. It exceeds the visible area
                                 // and the distance at which enemies are left behind.
constexpr float room = 2;        // minimum distance from the edges of the map
}  // namespace

void Scenery::LateUpdate() {
    if (!plan) return;
    Point eye = Camera::S()->Owner().WorldPosition();
    Cell now{int(std::lround(eye.X / plan->Apart.X)), int(std::lround(eye.Y / plan->Apart.Y))};
    if (std::exchange(centerCell, now) == now) return;

    std::map<Cell, Ref<Object>> near;
    int columns = int(furnished / plan->Apart.X), rows = int(furnished / plan->Apart.Y);
    for (int column = now.first - columns; column <= now.first + columns; column++)
        for (int row = now.second - rows; row <= now.second + rows; row++) {
            Cell field{column, row};
            if (props.contains(field)) near.insert(props.extract(field));
            else near[field] = CreateProps(field);
        }
    for (auto& [field, leftBehind] : props)
        if (leftBehind) Pool::Release(*leftBehind);
    props = std::move(near);
}

Object* Scenery::FindProp(Object& part) {
    for (Object* prop = &part; prop->Parent(); prop = prop->Parent())
        if (prop->Parent()->Get<Scenery>()) return prop;
    return nullptr;
}

// Seeds the random numbers with the cell, so that scenery is always the same and does not affect the random numbers of
// the battle.
Object* Scenery::CreateProps(Cell cell) {
    auto [column, row] = cell;
    const GroundPlan::Templates* kinds = plan->FindThingsAt(column, row);
    if (!kinds) return nullptr;

    std::seed_seq seed{column, row};
    std::minstd_rand chance(seed);
    auto fraction = [&] { return float(chance() % 1000) / 1000; };
    auto aside = [&] { return (fraction() - .5f) * plan->Loose; };
    Point where = Point() + Vec{float(column), float(row)}.ScaledBy(plan->Apart) + Vec{aside(), aside()};
    bool isOffTheMap = !Physics::FindColliders(Shape::Circle(where, room), LayerInt::Bound).empty();
    if (isOffTheMap) return nullptr;

    Object& prop = Pool::Spawn(*(*kinds)[chance() % kinds->size()], Owner());
    prop.SetWorldPosition(where);
    return &prop;
}
