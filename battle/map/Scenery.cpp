#include "battle/map/Scenery.h"

#include <random>

#include "battle/fight/Layers.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"

COMPONENT(Scenery)

namespace {
constexpr float furnished = 28;  // so far around the camera: farther than it sees, and than enemies stay behind
constexpr float room = 2;        // that the largest thing needs around its middle
}  // namespace

void Scenery::LateUpdate() {
    if (!plan) return;
    Point eye = Camera::S()->Owner().WorldPosition();
    Field now{int(std::lround(eye.X / plan->Apart.X)), int(std::lround(eye.Y / plan->Apart.Y))};
    if (std::exchange(middle, now) == now) return;

    std::map<Field, Ref<Object>> near;
    int columns = int(furnished / plan->Apart.X), rows = int(furnished / plan->Apart.Y);
    for (int column = now.first - columns; column <= now.first + columns; column++)
        for (int row = now.second - rows; row <= now.second + rows; row++) {
            Field field{column, row};
            if (there.contains(field)) near.insert(there.extract(field));
            else near[field] = Furnish(field);
        }
    for (auto& [field, leftBehind] : there)
        if (leftBehind) Pool::Release(*leftBehind);
    there = std::move(near);
}

Object* Scenery::PropOf(Object& part) {
    for (Object* prop = &part; prop->Parent(); prop = prop->Parent())
        if (prop->Parent()->Get<Scenery>()) return prop;
    return nullptr;
}

// Each field has a chance of its own, so that walking around changes no draw of the battle.
Object* Scenery::Furnish(Field field) {
    auto [column, row] = field;
    const GroundPlan::Kinds* kinds = plan->At(column, row);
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
