// Loot on the ground, from the drop until a hero collects it. A pickup has one of these states:
// - Jumping after the drop, until it lands.
// - Lying until a hero comes close or a magnet attracts it.
// - Flying to the hero who collects it. If this hero dies, the pickup lies on the ground again.
// - Disappearing when its lifetime is over. A flying pickup does not disappear.
#include "battle/map/Pickup.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "battle/map/ItemEquipmentObject.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"

COMPONENT(Pickup);

void Pickup::StartDrop(const LootData& newLoot, const DropMotion& motion) {
    loot = newLoot;
    if (auto* equipmentPicture = GetComponent<ItemEquipmentObject>()) equipmentPicture->Set(*loot.AsEquipment());
    JumpToGround(motion);
    if (motion.Lifetime > 0) DisappearAfter(motion.Lifetime);
}

void Pickup::JumpToGround(const DropMotion& motion) {
    using MathExtension::Random;
    const Vec offset = motion.Offset ? *motion.Offset : Vec{Random(-1.f, 1.f), Random(-1.f, 1.f)};
    jump = JumpTo(Owner(), Owner().Position + offset, motion.Height, /*jumps=*/1,
                  {.Seconds = motion.Duration, .Curve = Ease::Linear});
    jump.OnComplete([this] {
        if (state == State::Jumping) ChangeState(State::Lying);  // otherwise, its lifetime has ended in the air
    });
}

// `newCollector` is the hero to whom the pickup flies. In all other states, there is none.
void Pickup::ChangeState(State newState, Hero* newCollector) {
    state = newState;
    collector = newCollector;
}

void Pickup::OnEnable() {
    ChangeState(State::Jumping);
    SetAutoCollect(false);
    if (Pickups::GetCurrent()) Pickups::GetCurrent()->pickups.push_back(this);
}
void Pickup::OnDisable() {
    if (Pickups::GetCurrent()) std::erase(Pickups::GetCurrent()->pickups, this);
}

// Moves a short distance away from the hero first, then flies to the hero. Stays where it is if the hero dies.
Routine Pickup::FlyToHero(Ref<Hero> hero) {
    ChangeState(State::Flying, hero);
    jump.Stop();  // magnets also attract pickups that have not landed yet
    co_await MoveAwayFrom(hero->Position());
    co_await ChaseHero(hero);
    const bool isHeroAlive = hero && !hero->IsDead();
    if (isHeroAlive) GiveLootTo(*hero);
    else ChangeState(State::Lying);
}

Tween Pickup::MoveAwayFrom(Point heroPosition) {
    constexpr float distance = .75f;  // units
    constexpr float duration = .15f;  // seconds
    const Point position = Owner().WorldPosition();
    const Direction awayFromHero(position - heroPosition);
    return MoveToWorld(Owner(), position + awayFromHero * distance, {.Seconds = duration, .Curve = Ease::OutCubic});
}

// Flies with increasing speed until the pickup reaches the hero or the hero dies.
Routine Pickup::ChaseHero(Ref<Hero> hero) {
    constexpr float initialSpeed = 6, acceleration = 48;
    float speed = initialSpeed;
    auto canCollect = [&] { return !Time::IsPaused() && HasReached(*hero); };
    while (hero && !hero->IsDead() && !canCollect()) {
        Owner().SetWorldPosition(MoveTowards(Owner().WorldPosition(), hero->Position(), speed * Time::Delta()));
        co_await NextStep();
        speed += acceleration * Time::Delta();
    }
}

bool Pickup::HasReached(const Hero& hero) const {
    constexpr float collectDistance = .3f;
    return Distance(Owner().WorldPosition(), hero.Position()) <= collectDistance;
}

void Pickup::GiveLootTo(Hero& hero) {
    constexpr float volume = .5f;
    hero.Loot(loot);
    if (!CollectSound.empty()) Sound::Play(CollectSound, Owner(), volume);
    Pool::Release(Owner());
}

// Only pickups that lie on the ground fly via a waypoint.
Routine Pickup::FlyToHeroViaWaypoint(Point waypoint, Ref<Hero> hero) {
    constexpr float durationToWaypoint = .35f;  // seconds
    ChangeState(State::Flying, hero);
    co_await MoveToWorld(Owner(), waypoint, {.Seconds = durationToWaypoint, .Curve = Ease::InQuad});
    if (hero) co_await FlyToHero(hero);
    else ChangeState(State::Lying);
}

Routine Pickup::ShrinkAndDisappear(float delay) {
    co_await Seconds(delay);
    co_await Until([this] { return state != State::Flying; });  // the hero may die before the pickup arrives
    ChangeState(State::Disappearing);
    co_await ScaleTo(Owner(), {0, 0}, {.Curve = Ease::InBack});
    Pool::Release(Owner());
}

// Only the player can collect experience orbs. Some templates allow heroes to catch pickups in the air (`CaughtInAir`).
bool Pickup::CanBeCollectedBy(const Hero& hero) const {
    const bool isAvailable = state == State::Lying || (state == State::Jumping && CaughtInAir);
    return isAvailable && (hero.IsPlayer || !IsExpOrb());
}

bool Pickup::IsWithinRange(Point heroPosition, float expOrbRangeFactor) const {
    const float range = Range * (IsExpOrb() ? expOrbRangeFactor : 1);
    return SquaredDistance(Owner().WorldPosition(), heroPosition) <= range * range;
}

// Whether the player gets this pickup even if the battle ends now.
bool Pickup::WillReach(const Player& player) const { return collector == &player || IsCollectedAutomatically(); }
