#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"
#include "framework/Events.h"

namespace {
// Shows who hits whom in fights between heroes. The victim makes a face and staggers away from the attacker. If the
// player is one of the two, a star appears at the side from which the hit comes.
class HeroHits : public Component {
    void OnWake() override {
        hero = GetComponent<Hero>();
        Listen(On::AfterHitHero, &HeroHits::OnHeroHit);
    }

    void OnHeroHit(const HeroHitData& hit) {
        constexpr float minHealthFraction = .01f;  // share of the health that a visible hit takes away
        const auto* attacker = dynamic_cast<const Hero*>(hit.Damage.Source.Get());
        const bool isVictim = &hit.Target == hero && attacker;
        if (!isVictim || hit.Damage.RealDmg < minHealthFraction * hero->MaxHp) return;
        const bool concernsPlayer = hero->IsPlayer || attacker->IsPlayer;
        const double minInterval = concernsPlayer ? .6 : 1.5;  // seconds since the last reaction
        if (Time::Now() < lastTime + minInterval) return;
        lastTime = Time::Now();
        const Vec fromAttacker = hero->Position() - attacker->Position();
        Stagger(Direction(fromAttacker));
        hero->ShowHurtFace();
        if (concernsPlayer) ShowStar(fromAttacker);
    }

    // Only moves the figure, not the hero.
    void Stagger(Direction direction) {
        constexpr float distance = .25f, duration = .22f;
        const float facing = hero->IsFacingRight() ? 1 : -1;
        const Vec offset = Vec{direction.X() * facing, direction.Y()} * distance;
        Animate(*hero->posSkin, {.Seconds = duration}, [figure = hero->posSkin, offset](float progress) {
            figure->Position = Point() + offset * (1 - progress);
        });
    }

    // The star is at the edge of the victim, below the face, and nearer to the victim than to the attacker.
    void ShowStar(Vec fromAttacker) {
        constexpr float maxDistance = 1.15f, maxShare = .45f;
        constexpr float minDepth = .5f;  // distance from the hero's position down to the star, which is below the face
        const float distance = std::min(maxDistance * hero->Size, maxShare * fromAttacker.Length());
        const Direction direction(fromAttacker);
        const Template& starTemplate = *Template::Find(hero->IsPlayer ? "Rivals/HitByRival" : "Rivals/HitByPlayer");
        Object& star = Pool::Spawn(starTemplate, World::GetScene());
        Point position = hero->Position() - direction * distance;
        position.Y = std::min(position.Y, hero->Position().Y - minDepth * hero->Size);
        star.SetWorldPosition(position);
        star.Rotation = direction.AngleDegrees();
    }

    Hero* hero = nullptr;
    double lastTime = -1;  // game time of the last reaction
};
COMPONENT(HeroHits);
}  // namespace
