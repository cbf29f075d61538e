#include "battle/map/Pickup.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "battle/map/ItemEquipmentObject.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"

namespace {
Ref<Pickups> current;
}

void Pickup::Set(const LootData& newLoot, const DropMotion& motion) {
    loot = newLoot;
    if (auto* equipmentItem = GetComponent<ItemEquipmentObject>()) equipmentItem->Set(*loot.AsEquipment());
    using MathExtension::Random;
    Vec offset = motion.Offset ? *motion.Offset : Vec{Random(-1.f, 1.f), Random(-1.f, 1.f)};
    jump = JumpTo(Owner(), Owner().Position + offset, motion.Height, 1,
                  {.Seconds = motion.Duration, .Curve = Ease::Linear});
    jump.OnComplete([this] { landed = true; });
    if (motion.Lifetime > 0) DisappearAfter(motion.Lifetime);
}

void Pickup::OnEnable() {
    landed = taken = isCollect = false;
    collector = nullptr;
    if (Pickups::GetCurrent()) Pickups::GetCurrent()->pickups.push_back(this);
}
void Pickup::OnDisable() {
    if (Pickups::GetCurrent()) std::erase(Pickups::GetCurrent()->pickups, this);
}

// Moves a short distance away from the hero first, then flies to the hero with increasing speed.
Routine Pickup::FlyToHero(Ref<Hero> hero) {
    taken = true;
    collector = hero;
    jump.Stop();  // magnets also attract pickups that have not landed yet
    landed = true;
    constexpr float retreatDistance = .75f;  // distance in units
    Direction awayFromHero(Owner().WorldPosition() - hero->Position());
    co_await MoveToWorld(Owner(), Owner().WorldPosition() + awayFromHero * retreatDistance,
                         {.Seconds = .15f, .Curve = Ease::OutCubic});
    // In units per second, units per second squared, and units.
    constexpr float firstSpeed = 6, acceleration = 48, collectDistance = .3f;
    for (float speed = firstSpeed;; speed += acceleration * Time::Delta()) {
        if (!hero || hero->IsDead()) {  // the pickup stays where it is
            taken = false;
            collector = nullptr;
            co_return;
        }
        if (!Time::IsPaused() && Distance(Owner().WorldPosition(), hero->Position()) <= collectDistance) break;
        Owner().SetWorldPosition(MoveTowards(Owner().WorldPosition(), hero->Position(), speed * Time::Delta()));
        co_await NextStep();
    }
    hero->Loot(loot);
    constexpr float volume = .5f;
    if (!Sound.empty()) ::Sound::Play(Sound, Owner(), volume);
    Pool::Release(Owner());
}

Routine Pickup::FlyToHeroThrough(Point waypoint, Ref<Hero> hero) {
    taken = true;
    co_await MoveToWorld(Owner(), waypoint, {.Seconds = .35f, .Curve = Ease::InQuad});
    if (hero) co_await FlyToHero(hero);
    else taken = false;
}

Routine Pickup::ShrinkAndDisappear(float delay) {
    co_await Seconds(delay);
    co_await Until([this] { return !taken; });  // the collecting hero may die before the pickup arrives
    taken = true;
    co_await ScaleTo(Owner(), {}, {.Curve = Ease::InBack});
    Pool::Release(Owner());
}

Pickups* Pickups::GetCurrent() { return current; }
void Pickups::OnWake() { current = this; }

void Pickups::Update() {
    for (Hero* hero : Hero::GetAll())
        if (!hero->IsDead()) CollectInRange(*hero);
}

// Makes pickups in range fly to the hero. Pickups with `isCollect` fly to the player from any distance. Bots cannot
// collect experience orbs.
void Pickups::CollectInRange(Hero& hero) {
    Point heroPosition = hero.Position();
    for (size_t i = 0; i < pickups.size(); i++) {
        Pickup& pickup = *pickups[i];
        bool canBeTaken = !pickup.taken && (pickup.landed || pickup.CaughtInAir);
        if (!canBeTaken || (pickup.Exp && !hero.IsPlayer)) continue;
        float range = pickup.Range * (pickup.Exp ? float(hero.OrbRangeFactor) : 1);
        bool fliesToPlayer = pickup.isCollect && hero.IsPlayer;
        if (fliesToPlayer || SquaredDistance(pickup.Owner().WorldPosition(), heroPosition) <= range * range)
            pickup.Run(pickup.FlyToHero(hero));
    }
}

void Pickups::AttractAllExpOrbs(Hero& hero) {
    for (size_t i = 0; i < pickups.size(); i++) {
        Pickup& pickup = *pickups[i];
        if (pickup.Exp && !pickup.taken) pickup.Run(pickup.FlyToHero(hero));
    }
}

void Pickups::CollectFlyingPickups(Player& player, bool appliesHeroEffects) {
    for (Pickup* pickup : std::vector(pickups)) {
        bool isFlyingToPlayer = pickup->collector == &player || pickup->isCollect;
        if (!isFlyingToPlayer || (pickup->Exp && !appliesHeroEffects)) continue;
        if (appliesHeroEffects) {
            player.Loot(pickup->loot);
        } else {
            player.CountCollectedLoot(pickup->loot);
            BattleRules::GetCurrent().OnLootCollected(player, pickup->loot);
        }
        Pool::Release(pickup->Owner());
    }
}

void Pickups::AttractExpOrbThrough(Hero& hero, Point waypoint, float radius) {
    for (Pickup* pickup : pickups) {
        if (!pickup->Exp || pickup->taken || !pickup->landed ||
            Distance(pickup->Owner().WorldPosition(), waypoint) >= radius)
            continue;
        pickup->Run(pickup->FlyToHeroThrough(waypoint, &hero));
        return;
    }
}

COMPONENT(Pickup)
COMPONENT(Pickups)
