// Chooses the target of the hero when the autopilot plays. ChooseWalkTarget() lists the possible targets, starting with
// the most important one.
#include "app/workshop/scripts/WalkTarget.h"

#include "battle/campaign/TelePort.h"
#include "battle/enemies/Enemy.h"
#include "battle/fighters/Player.h"
#include "battle/map/Pickup.h"
#include "engine/world/World.h"

namespace {
// Returns the object that is closest to `position`, or nullptr if the list is empty.
template <class T>
T* FindNearest(const std::vector<T*>& objects, Point position) {
    if (objects.empty()) return nullptr;
    return *std::ranges::min_element(
        objects, {}, [&](const T* object) { return SquaredDistance(object->Owner().WorldPosition(), position); });
}

bool IsLootNear(Point heroPosition) {
    constexpr float maxDetour = 3;
    return std::ranges::any_of(Pickups::GetCurrent()->GetAll(), [&](const Pickup* pickup) {
        return !pickup->Exp && Distance(pickup->Owner().WorldPosition(), heroPosition) < maxDetour;
    });
}

// Returns the portal to the next level, or nullptr if it is closed or if the hero still has something to do in this
// level.
const Component* FindPortalToEnter(Point heroPosition, const std::vector<Enemy*>& enemies) {
    const auto* portal = World::Find<TelePort>();
    const bool isOpen = portal && portal->IsActive();
    return isOpen && enemies.empty() && !IsLootNear(heroPosition) ? portal : nullptr;
}

// Returns nullptr if all enemies are normal ones.
const Enemy* FindBossOrElite(const std::vector<Enemy*>& enemies) {
    for (const Enemy* enemy : enemies)
        if (enemy->Entity->Rarity != MonsterRarity::Normal) return enemy;
    return nullptr;
}

// Returns nullptr if there is no titan or if the player is the titan.
const Hero* FindHostileTitan() {
    for (const Hero* hero : Hero::GetAll())
        if (hero->IsTitan && !hero->IsPlayer) return hero;
    return nullptr;
}
}  // namespace

WalkTarget ChooseWalkTarget(Point heroPosition, const std::vector<Enemy*>& enemies) {
    if (const Component* portal = FindPortalToEnter(heroPosition, enemies))
        return {.Position = portal->Owner().WorldPosition()};
    if (const Enemy* bossOrElite = FindBossOrElite(enemies))
        return {.Position = bossOrElite->Position(), .PreferredDistance = 3.5f};
    if (const Pickup* pickup = FindNearest(Pickups::GetCurrent()->GetAll(), heroPosition))
        return {.Position = pickup->Owner().WorldPosition()};
    if (const Hero* titan = FindHostileTitan()) return {.Position = titan->Position(), .PreferredDistance = 4.5f};
    const float heroSearchRadius = enemies.empty() ? 100 : 6;  // enemies are more important than distant heroes
    if (const Hero* otherHero = Hero::FindNearest(heroPosition, heroSearchRadius, GetPlayer()))
        return {.Position = otherHero->Position(), .PreferredDistance = 3};
    if (const Enemy* enemy = FindNearest(enemies, heroPosition))
        return {.Position = enemy->Position(), .PreferredDistance = 3};
    return {.Position = heroPosition};
}
