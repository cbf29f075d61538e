#include <set>

#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/Flight.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
// Ability of Biscuit (hero 14, working title ShibaNinja): balls of lightning that jump from enemy to enemy. In
// templates and tuning values, lightning is spelled `Lighting`, and a jump is called a ricochet.
class HeroShibaNinjaAbility : public RepeatingAbility {
public:
    const Template *lightingBall = nullptr, *lightingBallUltimate = nullptr, *explodeUltimate = nullptr;
    const Template* hitParticles = nullptr;
    FIELDS(lightingBall, lightingBallUltimate, explodeUltimate, hitParticles)

private:
    enum Branch { Stunning, Sooner, MoreJumps };
    using FighterSet = std::set<const Human*>;

    // The hero's cooldown bonuses do not apply.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        return evolutions[Sooner] ? Tuning().CoolDownLightingBallUpgrade : Tuning().CoolDownLightingBallDefault;
    }

    // Launches each ball at a different target. Only elites and bosses can be the first target of several balls.
    Routine Activate(Evolutions evolutions) override {
        FighterSet excludedTargets;
        for (int ballIndex = 0; ballIndex < Attributes.Number; ballIndex++) {
            if (Human* target = FindFirstTarget(excludedTargets))
                RunUntilHeroDies(BounceFromTargetToTarget(target, evolutions));
            co_await Seconds(Tuning().DelaySpawnLightingBall);
        }
        Sound::Play("SFX/LightningBall", Owner());  // thunder follows the lightning
    }

    static bool IsNormalEnemy(const Human& fighter) {
        auto* enemy = dynamic_cast<const Enemy*>(&fighter);
        return enemy && enemy->Entity->Rarity == MonsterRarity::Normal;
    }

    // Returns the nearest target that is not excluded, or nullptr. Excludes this target from the next search if it is a
    // normal enemy. Also excludes all enemies that were the nearest one for a moment during this search. They are close
    // to the hero, too, so the next ball starts farther away.
    Human* FindFirstTarget(FighterSet& excludedTargets) const {
        const float searchRadius = Tuning().RadiusRicoChestHero;
        Human* nearestTarget = nullptr;
        float nearestDistance = searchRadius;
        for (Collider* collider : FindHostileFighters(Shape::MakeCircle(hero->Position(), searchRadius), hero)) {
            auto* fighter = collider->Owner().FindComponentInParents<Human>();
            if (!fighter || fighter->IsDead() || !collider->IsActive() || excludedTargets.contains(fighter)) continue;
            const float distance = Distance(fighter->Position(), hero->Position());
            if (distance > nearestDistance) continue;
            nearestTarget = fighter;
            nearestDistance = distance;
            if (IsNormalEnemy(*fighter)) excludedTargets.insert(fighter);
        }
        return nearestTarget;
    }

    // Returns a target near `position` that the ball has not visited yet, or nullptr.
    Human* FindNextTarget(Point position, const FighterSet& visitedTargets) const {
        const Shape searchArea = Shape::MakeCircle(position, Tuning().RadiusRicoChestLightingBall);
        for (Collider* collider : FindHostileFighters(searchArea, hero)) {
            auto* fighter = collider->Owner().FindComponentInParents<Human>();
            if (fighter && !visitedTargets.contains(fighter)) return fighter;
        }
        return nullptr;
    }

    // Moves a ball from target to target. The ball damages everything on its way. After each hit, it chooses its next
    // target.
    Routine BounceFromTargetToTarget(Ref<Human> firstTarget, Evolutions evolutions) {
        Ref<Bullet> ball = SpawnBall(evolutions);
        ScopedHold ballHold = Pool::KeepSpawned(ball->Owner());
        FighterSet visitedTargets;
        Ref<Human> target = firstTarget;
        while (target) {
            visitedTargets.insert(target);
            co_await FlyUntilHit(ball, target);
            if (!ball) co_return;
            target = FindNextTarget(ball->Owner().WorldPosition(), visitedTargets);
        }
    }

    Bullet& SpawnBall(const Evolutions& evolutions) {
        const Template& prefab = evolutions[Ultimate] ? *lightingBallUltimate : *lightingBall;
        Strike strike = MakeStrike(GetAbilityDamage());
        strike.Stun = evolutions[Stunning] ? Tuning().StunLighting : 0;
        Bullet& ball = Bullet::Spawn(prefab, hero->Position(), strike, GetMaxHits(evolutions));
        EnableHitsOnBoxes(ball, strike);
        ball.OnHit.Connect(*this, &HeroShibaNinjaAbility::ShowHitParticles);
        if (evolutions[Ultimate]) ball.OnHit.Connect(*this, &HeroShibaNinjaAbility::Explode);
        return ball;
    }

    static int GetMaxHits(const Evolutions& evolutions) {
        return evolutions[MoreJumps] ? Tuning().UpgradeRicochetValue : Tuning().DefaultRicochetValue;
    }

    // Lets the ball destroy any number of boxes on its way. The child object `edge` hits the boxes, so that they do not
    // reduce the remaining hits of the ball itself.
    static void EnableHitsOnBoxes(const Bullet& ball, const Strike& strike) {
        ball.Owner().Find("edge")->GetComponent<Bullet>()->Set(strike, Bullet::UnlimitedHits);
    }

    // Moves the ball towards a target until the ball has hit something or the target can no longer be hit.
    Routine FlyUntilHit(Ref<Bullet> ball, Ref<Human> target) {
        const int remainingHitsAtStart = ball->GetRemainingHits();
        Tween flight = FlyTowardsObject(ball->Owner(), target->Owner(), Tuning().SpeedLightingBall);
        auto isFlying = [&] {
            bool hasHit = !ball || ball->GetRemainingHits() < remainingHitsAtStart;
            bool canHitTarget = target && target->clHit->IsActive();
            return !hasHit && canHitTarget && !flight.IsDone();
        };
        while (isFlying()) co_await NextStep();
        flight.Stop();
    }

    void ShowHitParticles(Collider& hitTarget) {
        Pool::Spawn(*hitParticles, World::GetScene()).SetWorldPosition(hitTarget.Owner().WorldPosition());
    }

    void Explode(Collider& hitTarget) {
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * Tuning().DamageExplodeLightingBall);
        SpawnBlast(*explodeUltimate, hitTarget.Owner().WorldPosition(), strike, Tuning().SizeExplodeLightingBall);
    }
};
COMPONENT(HeroShibaNinjaAbility);
}  // namespace
