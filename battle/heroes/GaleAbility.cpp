#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/GaleSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"

namespace {
// Ability of Gale (hero 10): sword slashes in front of the hero. Branches add echoes behind the hero and tornadoes, and
// the ultimate adds blades that circle the hero.
class GaleAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Wider, Echoing, Tornado };  // improvements that the player can choose
    enum Side { Left = -1, Right = 1 };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForStrongerAttack(); }

    // Does not wait for the slashes, so the cooldown starts together with them. The blades of the ultimate appear
    // independently of the slashes.
    Routine Activate(Evolutions evolutions) override {
        if (!bladeSpawning.IsRunning()) RunAbilityRoutine(bladeSpawning, SpawnBlades());
        RunAbilityRoutine(SlashRepeatedly(evolutions));
        co_return;
    }

    Routine SlashRepeatedly(Evolutions evolutions) {
        for (int i = 0; i < Attributes.Number; i++) {
            const Side front = hero->IsFacingRight() ? Right : Left;
            Slash(front, settings.SlashDamageFactor(), evolutions);
            if (evolutions[Echoing]) RunAbilityRoutine(SlashBehindHeroAfterDelay(evolutions));
            co_await Seconds(settings.SlashInterval());
        }
    }

    Routine SlashBehindHeroAfterDelay(Evolutions evolutions) {
        co_await Seconds(settings.EchoDelay());
        const Side back = hero->IsFacingRight() ? Left : Right;
        Slash(back, settings.EchoDamageFactor(), evolutions);
    }

    // With the branch `Tornado`, some of the slashes also send a tornado. Echoes count as slashes.
    void Slash(Side side, float damageFactor, const Evolutions& evolutions) {
        const Template& slashTemplate = evolutions[Wider] ? settings.WideSlash() : settings.NormalSlash();
        SpawnSlash(slashTemplate, side, MakeStrike(GetFullDamage() * damageFactor));
        countAttack++;
        const bool isTornadoDue = IsEveryNth(countAttack, settings.SlashesPerTornado());
        if (isTornadoDue && evolutions[Tornado]) SendTornado();
    }

    // Each slash is randomly tilted, and comes from above or, as a backhand, from below.
    void SpawnSlash(const Template& slashTemplate, Side side, const Strike& strike) const {
        constexpr float maxTilt = 15;  // degrees
        const float size = GetSizeFactorInTitanForm();
        const Vec offsetFromHero{float(side) * settings.SlashDistance() * size, 0};
        Object& slash = SpawnBlast(slashTemplate, GetProjectileOrigin() + offsetFromHero, strike, size).Owner();
        const bool isBackhand = MathExtension::RandomBool();
        const float verticalMirroring = isBackhand ? 1 : -1;  // the picture shows a backhand slash
        slash.Scale = Vec{float(side), verticalMirroring} * size;
        slash.Rotation = MathExtension::Random(-maxTilt, maxTilt);
        Sound::Play(isBackhand ? "backhand" : "slash", Owner());
    }

    // Sends a slow tornado towards an enemy in range. It stuns everything that it touches.
    void SendTornado() const {
        const std::vector<Ref<Collider>> targets = FindTargetsInRadius(settings.TornadoRange());
        if (targets.empty()) return;
        const Point start = hero->Position();
        Strike strike = MakeStrike(GetFullDamage() * settings.TornadoDamageFactor());
        strike.Stun = settings.TornadoStunDuration();
        Overlap& tornado = SpawnRepeatingBlast(
            settings.Tornado(), start, strike,
            {.Size = settings.TornadoSize() * GetSize(), .Interval = settings.TornadoStrikeInterval()});
        const Direction towardsTarget(targets.front()->Owner().WorldPosition() - start);
        const float duration = settings.TornadoDuration();
        MoveToWorld(tornado.Owner(), start + towardsTarget * (settings.TornadoSpeed() * duration),
                    {.Seconds = duration, .Curve = Ease::Linear});
        Pool::ReleaseAfter(tornado.Owner(), duration);
        Sound::Play("whirlwind", Owner());
    }

    // Repeatedly creates blades that circle the hero for a while. Starts as soon as the hero has the ultimate, and
    // pauses while the hero is a titan, because titans have no ultimates.
    Routine SpawnBlades() {
        for (;;) {
            co_await Until([this] { return HasUltimate(); });
            const Strike strike = MakeNonCriticalStrike(GetFullDamage() * settings.BladeDamageFactor());
            const float size = settings.BladeSize() * GetSize();
            Overlap& blades = AttachBlast(hero->Owner(), settings.CirclingBlades(), strike, size);
            Pool::ReleaseAfter(blades.Owner(), GetDuration(settings.BladeDuration()));
            Sound::Play("blades", Owner());
            co_await Seconds(settings.BladeInterval());
        }
    }

    GaleSettings settings;
    int countAttack = 0;  // slashes
    RoutineHandle bladeSpawning;
};
using HeroYasuoAbility = GaleAbility;  // the name in template files
COMPONENT(HeroYasuoAbility);
}  // namespace
