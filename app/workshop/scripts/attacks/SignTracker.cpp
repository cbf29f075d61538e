// A sign is an object that announces a hit: a marker, a shot or an explosion. The test of all attacks compares the time
// of the first sign with the time that a player needs to escape. For example, a bomb hits at step 130:
//
//     step 100   a marker appears on the ground: the earliest sign, 30 steps before the hit
//     step 125   the marker disappears, and the explosion appears: another sign
//     step 130   the explosion hits
//
// Nothing in the game connects a hit with its signs. So the tracker remembers all objects near the target, and
// estimates how long each of them can hit.
#include "app/workshop/scripts/attacks/SignTracker.h"

#include <algorithm>
#include <limits>

#include "battle/attacks/Bullet.h"
#include "battle/enemies/WarningStrip.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"

namespace {
// Steps for which a sign is remembered after it has disappeared. A marker, for example, disappears before the explosion
// hits.
constexpr int MemorySteps = 15;
constexpr float MaxHitDistance = 2;  // between a hit and the center of an object that can cause it

// Returns the last step in which an object can hit. A blast strikes only once, although it remains visible for a moment
// after that. Other objects can hit as long as they exist.
int GetLastDangerousStep(const Object& object, int firstStep) {
    constexpr int unlimited = std::numeric_limits<int>::max();
    const auto* area = object.GetComponent<Overlap>();
    const bool strikesOnce = area && area->StrikeInterval <= 0 && !area->StrikesOnEntry;
    if (!strikesOnce) return unlimited;
    constexpr int margin = 2;  // the delay can end between two steps
    return firstStep + int(area->Delay * Time::StepsPerSecond) + margin;
}

Sign CreateSign(const Object& object, int step) {
    return {.Name = object.Name,
            .FirstStep = step,
            .LastDangerousStep = GetLastDangerousStep(object, step),
            .IsWarningStrip = object.FindComponentInChildren<WarningStrip>() != nullptr};
}

// Whether the game has reused the object of this sign for another attack. If the object was away for a moment but can
// still hit, it belongs to a series of shots. The series is a single sign, because players see the whole series come.
bool IsReusedForNewAttack(const Sign& sign, int step) {
    const bool hasReappeared = sign.LastStep < step - 1;
    const bool hasAlreadyHit = sign.LastDangerousStep < step;
    return hasReappeared && hasAlreadyHit;
}

// Returns the active flames and beams that are part of the enemy. Ignores the area of its bite, because players see the
// enemy itself come.
std::vector<const Object*> FindCarriedWeapons(const Enemy& enemy) {
    const Overlap* biteArea = enemy.attack;
    std::vector<const Object*> weapons;
    for (const Overlap* area : enemy.Owner().FindComponentsInChildren<Overlap>())
        if (area != biteArea && area->IsActive()) weapons.push_back(&area->Owner());
    for (const Bullet* beam : enemy.Owner().FindComponentsInChildren<Bullet>())
        if (beam->IsActive()) weapons.push_back(&beam->Owner());
    return weapons;
}
}  // namespace

void SignTracker::IgnoreExistingObjects() {
    for (const auto& object : World::GetScene().Children()) ignoredObjects.push_back(object.get());
}

void SignTracker::IgnoreCarriedWeapons(const Enemy& enemy) {
    for (const Object* weapon : FindCarriedWeapons(enemy)) ignoredObjects.push_back(weapon);
}

// A reference becomes null when the object returns to the pool. So an attack that reuses the object counts as a sign.
bool SignTracker::IsIgnored(const Object& object) const {
    return std::ranges::any_of(ignoredObjects, [&](const auto& ignored) { return ignored.Get() == &object; });
}

void SignTracker::Update(const Enemy* enemy, Point targetPosition, int step) {
    for (const auto& object : World::GetScene().Children()) Observe(*object, object->WorldPosition(), step);
    if (enemy)
        for (const Object* weapon : FindCarriedWeapons(*enemy)) Observe(*weapon, targetPosition, step);
    std::erase_if(signs, [&](const auto& entry) { return entry.second.LastStep < step - MemorySteps; });
}

void SignTracker::Observe(const Object& object, Point position, int step) {
    if (!object.IsActive() || IsIgnored(object)) return;
    const auto known = signs.find(&object);
    const bool isNewSign = known == signs.end() || IsReusedForNewAttack(known->second, step);
    if (isNewSign) signs[&object] = CreateSign(object, step);
    Sign& sign = signs[&object];
    sign.Position = position;
    sign.LastStep = step;
}

const Sign* SignTracker::FindEarliestSign(Point hitPosition, int hitStep) const {
    const Sign* earliestSign = nullptr;
    for (const auto& [object, sign] : signs) {
        const bool isNear = sign.IsWarningStrip || Distance(sign.Position, hitPosition) < MaxHitDistance;
        const bool isDangerous = sign.FirstStep < hitStep && hitStep <= sign.LastDangerousStep;
        const bool isEarliest = !earliestSign || sign.FirstStep < earliestSign->FirstStep;
        if (isNear && isDangerous && isEarliest) earliestSign = &sign;
    }
    return earliestSign;
}
