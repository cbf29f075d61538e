// Ability of Biscuit (hero 14): balls of lightning that jump from enemy to enemy.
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
class HeroShibaNinjaAbility : public AbilityCycle {
public:
    const Template *lightingBall = nullptr, *lightingBallUltimate = nullptr, *explodeUltimate = nullptr;
    const Template* hitParticles = nullptr;
    FIELDS(lightingBall, lightingBallUltimate, explodeUltimate, hitParticles)

private:
    enum Branch { Stunning, Sooner, MoreJumps };
    using Visited = std::set<const Human*>;

    // Cooldown bonuses do not apply.
    float GetInterval(const Evolutions& evolutions) const override {
        return evolutions[Sooner] ? Tuning().CoolDownLightingBallUpgrade : Tuning().CoolDownLightingBallDefault;
    }
    Routine Activate(Evolutions evolutions) override {
        Visited aimed;  // Only one ball starts at each normal enemy. Elites and bosses can be the first target of
                        // several balls.
        for (int i = 0; i < Attributes.Number; i++) {
            if (Human* first = First(aimed)) {
                RunUntilHeroDies(Bounce(first, evolutions));
                auto* enemy = dynamic_cast<Enemy*>(first);
                if (enemy && enemy->Entity->Rarity == MonsterRarity::Normal) aimed.insert(first);
            }
            co_await Seconds(Tuning().DelaySpawnLightingBall);
        }
        Sound::Play("SFX/LightningBall", Owner());
    }

    Human* First(const Visited& without) const {
        return FindNearestFighter(hero->Position(), Tuning().RadiusRicoChestHero,
                                  [&](const Human& one) { return !without.contains(&one); });
    }

    // Returns a target near `from` that the ball has not visited yet, or nullptr.
    Human* Next(Point from, const Visited& without) const {
        for (Collider* c : FindTargets(Shape::Circle(from, Tuning().RadiusRicoChestLightingBall), hero)) {
            auto* who = c->Owner().FindInParents<Human>();
            if (who && !without.contains(who)) return who;
        }
        return nullptr;
    }

    // Flies from target to target. The ball damages everything on its way, and each hit makes it choose the next
    // target.
    Routine Bounce(Ref<Human> target, Evolutions has) {
        auto& t = Tuning();
        Strike strike = MakeStrike(GetSkillDmg());
        strike.Stun = has[Stunning] ? t.StunLighting : 0;
        int hits = has[MoreJumps] ? t.UpgradeRicochetValue : t.DefaultRicochetValue;
        Ref<Bullet> ball =
            Bullet::Spawn(has[Ultimate] ? *lightingBallUltimate : *lightingBall, hero->Position(), strike, hits);
        ball->Owner().Find("edge")->Get<Bullet>()->Set(
            strike, Bullet::UnlimitedHits);  // this part damages boxes, which do not count as hits of the ball
        Hold shown = Pool::ReleaseWithHold(ball->Owner());
        ball->OnHit.Connect(*this, &HeroShibaNinjaAbility::Crackle);
        if (has[Ultimate]) ball->OnHit.Connect(*this, &HeroShibaNinjaAbility::Explode);
        for (Visited visited; target; target = Next(ball->Owner().WorldPosition(), visited)) {
            visited.insert(target);
            int left = ball->GetRemainingHits();
            Tween flight = FlyAfterObject(ball->Owner(), target->Owner(), t.SpeedLightingBall);
            while (ball && ball->GetRemainingHits() == left && !flight.IsDone() && target && target->clHit->IsActive())
                co_await NextStep();
            if (!ball) co_return;
            flight.Stop();
        }
    }

    void Crackle(Collider& struck) {
        Pool::Spawn(*hitParticles, World::GetScene()).SetWorldPosition(struck.Owner().WorldPosition());
    }

    void Explode(Collider& struck) {
        SpawnBlast(*explodeUltimate, struck.Owner().WorldPosition(),
                   MakeNonCriticalStrike(GetBaseDmg() * Tuning().DamageExplodeLightingBall),
                   Tuning().SizeExplodeLightingBall);
    }
};
COMPONENT(HeroShibaNinjaAbility)
}  // namespace
