// The fifteenth hero's own: crackling balls that jump from one enemy to the next.
#include <set>

#include "battle/attacks/Burst.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/Flight.h"
#include "battle/heroes/LastingAbility.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
class HeroShibaNinjaAbility : public LastingAbility {
public:
    const Template *lightingBall = nullptr, *lightingBallUltimate = nullptr, *explodeUltimate = nullptr;
    const Template* hitParticles = nullptr;
    FIELDS(lightingBall, lightingBallUltimate, explodeUltimate, hitParticles)

private:
    enum Branch { Stunning, Sooner, MoreJumps };
    using Visited = std::set<const Human*>;

    // Nothing else shortens it.
    float Rest(const Evolutions& has) const override {
        return has[Sooner] ? Tuning().CoolDownLightingBallUpgrade : Tuning().CoolDownLightingBallDefault;
    }
    Routine Act(Evolutions has) override {
        Visited aimed;  // ordinary ones; the strong may be aimed at by several
        for (int i = 0; i < Attributes.Number; i++) {
            if (Human* first = Next(hero->Position(), Tuning().RadiusRicoChestHero, aimed)) {
                KeepUp(Bounce(first, has));
                auto* enemy = dynamic_cast<Enemy*>(first);
                if (enemy && enemy->Entity->Rarity == MonsterRarity::Normal) aimed.insert(first);
            }
            co_await Seconds(Tuning().DelaySpawnLightingBall);
        }
    }

    Human* Next(Point from, float radius, const Visited& without) const {
        return Nearest(from, radius, [&](const Human& one) { return !without.contains(&one); });
    }

    Routine Bounce(Ref<Human> target, Evolutions has) {
        auto& t = Tuning();
        Object& ball = Pool::Spawn(has[Ultimate] ? *lightingBallUltimate : *lightingBall, World::Scene());
        Hold shown = Pool::Lend(ball);
        ball.SetWorldPosition(hero->Position());
        Strike strike = StrikeOf(SkillDmg());
        strike.Stun = has[Stunning] ? t.StunLighting : 0;
        Sound::Play("SFX/LightningBall");
        Visited visited;
        for (int left = has[MoreJumps] ? t.UpgradeRicochetValue : t.DefaultRicochetValue; left > 0 && target; left--) {
            visited.insert(target);
            co_await FlyAfter(ball, target->Owner(), t.SpeedLightingBall);
            if (target && target->clHit->IsLive()) {
                Pool::Spawn(*hitParticles, World::Scene()).SetWorldPosition(ball.WorldPosition());
                strike.On(*target->clHit, ball.WorldPosition());
                if (has[Ultimate])
                    Burst(*explodeUltimate, ball.WorldPosition(), StrikeOf(GetBaseDmg() * t.DamageExplodeLightingBall),
                          t.SizeExplodeLightingBall);
            }
            target = Next(ball.WorldPosition(), t.RadiusRicoChestLightingBall, visited);
        }
    }
};
COMPONENT(HeroShibaNinjaAbility)
}  // namespace
