// The flight of a sword: it hovers beside its fighter, aims, and then flies straight ahead or hunts enemies.
#include "battle/attacks/Sword.h"

#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fight/Flight.h"
#include "battle/fight/Human.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

COMPONENT(Sword, Bullet);

Sword& Sword::Spawn(const Template& swordTemplate, float size) {
    auto& sword = *Pool::Spawn<Sword>(swordTemplate, World::GetScene());
    sword.Owner().Scale = {size, size};
    return sword;
}

void Sword::Launch(const Strike& strike, Vec startOffset, Ref<Collider> target, const FlightParams& params) {
    Set(strike, UnlimitedHits);
    OnDisappeared.Clear();                                      // removes the listeners of the previous flight
    ShrinkAndReturnToPool(Owner(), /*delay=*/params.Duration);  // the duration includes the time before the launch
    Run(RunFlight(startOffset, target, params));
}

Routine Sword::RunFlight(Vec startOffset, Ref<Collider> target, FlightParams params) {
    co_await HoverAndAim(startOffset, target);
    const float aimedAngle = Owner().Rotation;
    const bool isBurning = params.FireDamageFactor > 0;
    PlayLaunchSounds(isBurning);
    if (params.HuntsEnemies) Run(HuntEnemies(params.Speed));
    else Fly(aimedAngle, params.Speed);
    if (isBurning) StartFlameTrail(params.FireDamageFactor, params.FireDuration);
    const bool shouldBounce = params.BouncesAtViewEdge && !params.HuntsEnemies;
    if (shouldBounce) co_await KeepBouncingAtViewEdge();
}

// Moves with the fighter and points at the target until the launch. The sword is harmless during this time.
Routine Sword::HoverAndAim(Vec offsetFromFighter, Ref<Collider> target) {
    auto* hitArea = GetComponent<Area>();
    hitArea->SetEnabled(false);
    const double launchTime = Time::Now() + LaunchDelay;
    while (Time::Now() < launchTime) {
        if (Source) Owner().SetWorldPosition(Source->Position() + offsetFromFighter);
        if (target) Owner().Rotation = (target->Owner().WorldPosition() - Owner().WorldPosition()).AngleDegrees();
        co_await NextStep();
    }
    hitArea->SetEnabled(true);
}

void Sword::PlayLaunchSounds(bool isBurning) {
    constexpr float burningVolume = .5f;
    if (isBurning) Sound::Play("explosion", Owner(), burningVolume);
    Sound::Play("shot", Owner());
}

void Sword::StartFlameTrail(float damageFactor, float flameDuration) {
    const Strike flames = MakeFlameStrike(*this, Damage.Value * damageFactor);
    LeaveFlameTrail(Owner(), *flamePrb, flames,
                    {.Spacing = Tuning().DistanceFireThrowKnife, .Flame = {.Duration = flameDuration}});
}

Routine Sword::KeepBouncingAtViewEdge() {
    for (;;) {
        BounceAtViewEdge(Owner());
        co_await NextStep();
    }
}

// Flies through all enemies in range, then searches for enemies again. Flies straight on when there are none. An enemy
// that is the only one left after the first round is attacked until it dies.
Routine Sword::HuntEnemies(float launchSpeed) {
    constexpr float huntingSpeedFactor = 3;
    const float speed = launchSpeed * huntingSpeedFactor;
    std::vector<Ref<Collider>> enemies = FindEnemiesToHunt();
    bool isFirstRound = true;
    while (!enemies.empty()) {
        const bool isLastSurvivor = enemies.size() == 1 && !isFirstRound;
        if (isLastSurvivor) co_await AttackSingleEnemy(enemies.front(), speed);
        else co_await FlyThroughAll(enemies, speed);
        isFirstRound = false;
        enemies = FindEnemiesToHunt();
    }
    FlyForward(Owner(), speed);
}

// Flies through the positions that the enemies have now. The enemies may move or die during the flight.
Routine Sword::FlyThroughAll(std::vector<Ref<Collider>> enemies, float speed) {
    std::vector<Point> positions;
    for (auto& enemy : enemies) positions.push_back(enemy->Owner().WorldPosition());
    for (Point position : positions) co_await FlyToPosition(Owner(), position, speed);
}

// Flies through a single enemy. Then attacks again and again until the enemy dies. Random detours make the sword come
// from different sides.
Routine Sword::AttackSingleEnemy(Ref<Collider> enemy, float speed) {
    const Point enemyPosition = enemy->Owner().WorldPosition();
    const Direction flightDirection(enemyPosition - Owner().WorldPosition());
    const Point positionBehindEnemy = enemyPosition + flightDirection * OvershootDistance;
    co_await FlyToPosition(Owner(), positionBehindEnemy, speed);
    while (enemy) {
        const bool takesDetour = MathExtension::RollChance(.5f);
        const Point detourPosition = Owner().WorldPosition() + GetRandomDirection() * OvershootDistance;
        const Point directPosition = enemy->Owner().WorldPosition();
        co_await FlyToPosition(Owner(), takesDetour ? detourPosition : directPosition, speed);
    }
}

std::vector<Ref<Collider>> Sword::FindEnemiesToHunt() const {
    if (!Source) return {};
    auto colliders = FindHostileFighters(Shape::MakeCircle(Source->Position(), Tuning().RadiusThrowKnife), Source);
    return {colliders.begin(), colliders.end()};
}
