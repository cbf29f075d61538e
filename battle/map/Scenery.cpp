#include "battle/map/Scenery.h"

#include <random>

#include "battle/fight/Layers.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"

COMPONENT(Scenery)

namespace {
constexpr float fieldSize = 7;
constexpr int fieldsAround = 4;  // farther than the camera sees, and than enemies stay behind
constexpr float play = 2.6f;     // how far apart its places on a field may be: two neighbours never close a way
constexpr float room = 2;        // that the largest thing needs around its middle
constexpr float freeStart = 4;   // nothing stands so near to where the hero begins

// One field in five, and no two of them side by side.
bool HasLandmark(int column, int row) { return (column + 2 * row + 4) % 5 == 0; }
}  // namespace

void Scenery::LateUpdate() {
    Point eye = Camera::S()->Owner().WorldPosition();
    Field now{int(std::lround(eye.X / fieldSize)), int(std::lround(eye.Y / fieldSize))};
    if (std::exchange(middle, now) == now) return;

    std::map<Field, Ref<Object>> near;
    for (int column = now.first - fieldsAround; column <= now.first + fieldsAround; column++)
        for (int row = now.second - fieldsAround; row <= now.second + fieldsAround; row++) {
            Field field{column, row};
            if (there.contains(field)) near.insert(there.extract(field));
            else near[field] = Furnish(field);
        }
    for (auto& [field, leftBehind] : there)
        if (leftBehind) Pool::GiveBack(*leftBehind);
    there = std::move(near);
}

// Each field has a chance of its own, so that walking around changes no draw of the battle.
Object* Scenery::Furnish(Field field) {
    auto [column, row] = field;
    std::seed_seq seed{column, row};
    std::minstd_rand chance(seed);
    auto fraction = [&] { return float(chance() % 1000) / 1000; };
    bool isLandmark = !landmarks.empty() && HasLandmark(column, row);
    auto& choice = isLandmark ? landmarks : props;
    float likely = isLandmark ? 1 : Often;
    if (choice.empty() || fraction() >= likely) return nullptr;

    Point place{float(column) * fieldSize, float(row) * fieldSize};
    place.X += (fraction() - .5f) * play;
    place.Y += (fraction() - .5f) * play;
    bool isOffTheMap = !Physics::Find(Shape::Circle(place, room), LayerInt::Bound).empty();
    if (isOffTheMap || Distance(place, Point()) < freeStart) return nullptr;

    Object& prop = Pool::Spawn(*choice[chance() % choice.size()], Owner());
    prop.SetWorldPosition(place);
    return &prop;
}
