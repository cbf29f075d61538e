#include <set>

#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/Flight.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/BiscuitSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

namespace {
bool IsNormalEnemy(const Human* fighter) {
    const auto* enemy = dynamic_cast<const Enemy*>(fighter);
    return enemy && enemy->Entity->Rarity == MonsterRarity::Normal;
}

// Ability of Biscuit (hero 14): balls of lightning that jump from enemy to enemy. A ball never visits the same enemy
// twice. The ultimate makes it explode at each hit.
class BiscuitAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Stunning, Sooner, MoreJumps };  // improvements that the player can choose
    using FighterSet = std::set<const Human*>;    // only for comparisons; the fighters may no longer exist

    // The hero's cooldown bonuses do not apply.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        return evolutions[Sooner] ? settings.ShortCooldown() : settings.NormalCooldown();
    }

    // Launches the balls one after the other, each at the nearest enemy. The balls avoid the first targets of the
    // previous ones, and also the other candidates, so that they spread. Only elites and bosses can be the first target
    // of several balls.
    Routine Activate(Evolutions evolutions) override {
        FighterSet avoidedEnemies;
        for (int ballIndex = 0; ballIndex < Attributes.Number; ballIndex++) {
            const TargetSearch search = FindFirstTarget(avoidedEnemies);
            std::ranges::copy_if(search.Candidates, std::inserter(avoidedEnemies, avoidedEnemies.end()), IsNormalEnemy);
            if (search.Target) RunUntilHeroDies(JumpFromTargetToTarget(search.Target, evolutions));
            co_await Seconds(settings.BallInterval());
        }
        Sound::Play("SFX/LightningBall", Owner());  // thunder follows the lightning
    }

    struct TargetSearch {
        Human* Target = nullptr;         // the nearest fighter, or nullptr
        std::vector<Human*> Candidates;  // all fighters that were the nearest one for a moment during the search
    };
    TargetSearch FindFirstTarget(const FighterSet& avoidedEnemies) const {
        TargetSearch search;
        float nearestDistance = settings.RangeAroundHero();
        for (Collider* collider : FindHostileFighters(Shape::MakeCircle(hero->Position(), nearestDistance), hero)) {
            auto* fighter = collider->Owner().FindComponentInParents<Human>();
            if (!fighter || avoidedEnemies.contains(fighter)) continue;
            const float distance = Distance(fighter->Position(), hero->Position());
            if (distance > nearestDistance) continue;
            nearestDistance = distance;
            search.Target = fighter;
            search.Candidates.push_back(fighter);
        }
        return search;
    }

    // Moves a ball from target to target. The ball damages everything on its way. After each hit, it chooses its next
    // target.
    Routine JumpFromTargetToTarget(Ref<Human> firstTarget, Evolutions evolutions) {
        Ref<Bullet> ball = SpawnBall(evolutions);
        ScopedHold ballHold = Pool::KeepSpawned(ball->Owner());
        FighterSet visitedTargets;
        Ref<Human> target = firstTarget;
        while (target) {
            visitedTargets.insert(target);
            co_await FlyUntilHit(ball, target);
            if (!ball) co_return;  // the last hit has ended its flight
            target = FindNextTarget(ball->Owner().WorldPosition(), visitedTargets);
        }
    }

    // Returns a target near `position` that the ball has not visited yet, or nullptr.
    Human* FindNextTarget(Point position, const FighterSet& visitedTargets) const {
        for (Collider* collider : FindHostileFighters(Shape::MakeCircle(position, settings.JumpRange()), hero)) {
            auto* fighter = collider->Owner().FindComponentInParents<Human>();
            if (fighter && !visitedTargets.contains(fighter)) return fighter;
        }
        return nullptr;
    }

    // Moves the ball towards a target until the ball has hit something or the target can no longer be hit.
    Routine FlyUntilHit(Ref<Bullet> ball, Ref<Human> target) {
        const int remainingHitsAtStart = ball->GetRemainingHits();
        Tween flight = FlyTowardsObject(ball->Owner(), target->Owner(), settings.BallSpeed());
        auto isFlying = [&] {
            const bool hasHit = !ball || ball->GetRemainingHits() < remainingHitsAtStart;
            const bool canHitTarget = target && target->IsWithinReachOfAttacks();
            return !hasHit && canHitTarget && !flight.IsDone();
        };
        while (isFlying()) co_await NextStep();
        flight.Stop();
    }

    Bullet& SpawnBall(const Evolutions& evolutions) {
        const Template& ballTemplate = evolutions[Ultimate] ? settings.ExplodingBall() : settings.NormalBall();
        const int hitCount = evolutions[MoreJumps] ? settings.IncreasedHitCount() : settings.NormalHitCount();
        Strike strike = MakeStrike(GetDamageWithoutBoosts());
        strike.Stun = evolutions[Stunning] ? settings.StunDuration() : 0;
        Bullet& ball = Bullet::Spawn(ballTemplate, hero->Position(), strike, hitCount);
        // A second bullet, the child object `edge`, breaks boxes on the way. So they do not use up the hits of the
        // ball.
        ball.Owner().Find("edge")->GetComponent<Bullet>()->Set(strike, Bullet::UnlimitedHits);
        ball.OnHit.Connect(*this, &BiscuitAbility::ShowSparks);
        if (evolutions[Ultimate]) ball.OnHit.Connect(*this, &BiscuitAbility::Explode);
        return ball;
    }

    void ShowSparks(Collider& hitTarget) {
        Pool::Spawn(settings.Sparks(), World::GetScene()).SetWorldPosition(hitTarget.Owner().WorldPosition());
    }

    void Explode(Collider& hitTarget) {
        const Strike strike = MakeNonCriticalStrike(GetFullDamage() * settings.ExplosionDamageFactor());
        SpawnBlast(settings.Explosion(), hitTarget.Owner().WorldPosition(), strike, settings.ExplosionSize());
    }

    BiscuitSettings settings;
};
using HeroShibaNinjaAbility = BiscuitAbility;  // the name in template files
COMPONENT(HeroShibaNinjaAbility);
}  // namespace
