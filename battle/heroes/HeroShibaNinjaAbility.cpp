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
// Ability of Biscuit (hero 14): balls of lightning that jump from enemy to enemy.
class HeroShibaNinjaAbility : public RepeatingAbility {
public:
    const Template *lightingBall = nullptr, *lightingBallUltimate = nullptr, *explodeUltimate = nullptr;
    const Template* hitParticles = nullptr;
    FIELDS(lightingBall, lightingBallUltimate, explodeUltimate, hitParticles)

private:
    enum Branch { Stunning, Sooner, MoreJumps };
    using Visited = std::set<const Human*>;

    // Returns the cooldown without the hero's cooldown bonuses.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        return evolutions[Sooner] ? Tuning().CoolDownLightingBallUpgrade : Tuning().CoolDownLightingBallDefault;
    }
    Routine Activate(Evolutions evolutions) override {
        // Only one ball starts at each normal enemy. Elites and bosses can be the first target of several balls.
        Visited targeted;
        for (int i = 0; i < Attributes.Number; i++) {
            if (Human* target = FindFirstTarget(targeted)) {
                RunUntilHeroDies(Bounce(target, evolutions));
                auto* enemy = dynamic_cast<Enemy*>(target);
                if (enemy && enemy->Entity->Rarity == MonsterRarity::Normal) targeted.insert(target);
            }
            co_await Seconds(Tuning().DelaySpawnLightingBall);
        }
        Sound::Play("SFX/LightningBall", Owner());
    }

    Human* FindFirstTarget(const Visited& excluded) const {
        return FindNearestFighter(hero->Position(), Tuning().RadiusRicoChestHero,
                                  [&](const Human& fighter) { return !excluded.contains(&fighter); });
    }

    // Returns a target near `position` that the ball has not visited yet, or nullptr.
    Human* FindNextTarget(Point position, const Visited& excluded) const {
        for (Collider* c :
             FindHostileFighters(Shape::MakeCircle(position, Tuning().RadiusRicoChestLightingBall), hero)) {
            auto* fighter = c->Owner().FindComponentInParents<Human>();
            if (fighter && !excluded.contains(fighter)) return fighter;
        }
        return nullptr;
    }

    // Moves a ball from target to target. The ball damages everything on its way. After each hit, it chooses its next
    // target.
    Routine Bounce(Ref<Human> target, Evolutions evolutions) {
        auto& config = Tuning();
        Strike strike = MakeStrike(GetDamageWithoutStarBonus());
        strike.Stun = evolutions[Stunning] ? config.StunLighting : 0;
        int maxHits = evolutions[MoreJumps] ? config.UpgradeRicochetValue : config.DefaultRicochetValue;
        const Template& prefab = evolutions[Ultimate] ? *lightingBallUltimate : *lightingBall;
        Ref<Bullet> ball = Bullet::Spawn(prefab, hero->Position(), strike, maxHits);
        // The edge of the ball damages boxes. These hits do not reduce the remaining hits of the ball.
        ball->Owner().Find("edge")->GetComponent<Bullet>()->Set(strike, Bullet::UnlimitedHits);
        Hold ballHold = Pool::KeepSpawned(ball->Owner());
        ball->OnHit.Connect(*this, &HeroShibaNinjaAbility::ShowHitParticles);
        if (evolutions[Ultimate]) ball->OnHit.Connect(*this, &HeroShibaNinjaAbility::Explode);
        Visited visited;
        while (target) {
            visited.insert(target);
            int remainingHits = ball->GetRemainingHits();
            Tween flight = FlyTowardsObject(ball->Owner(), target->Owner(), config.SpeedLightingBall);
            while (ball && ball->GetRemainingHits() == remainingHits && !flight.IsDone() && target &&
                   target->clHit->IsActive())
                co_await NextStep();
            if (!ball) co_return;
            flight.Stop();
            target = FindNextTarget(ball->Owner().WorldPosition(), visited);
        }
    }

    void ShowHitParticles(Collider& hitTarget) {
        Pool::Spawn(*hitParticles, World::GetScene()).SetWorldPosition(hitTarget.Owner().WorldPosition());
    }

    void Explode(Collider& hitTarget) {
        SpawnBlast(*explodeUltimate, hitTarget.Owner().WorldPosition(),
                   MakeNonCriticalStrike(GetBaseDmg() * Tuning().DamageExplodeLightingBall),
                   Tuning().SizeExplodeLightingBall);
    }
};
COMPONENT(HeroShibaNinjaAbility)
}  // namespace
