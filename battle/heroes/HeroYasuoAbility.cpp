#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"

namespace {
// Ability of Gale (hero 10, working title Yasuo): sword slashes in front of the hero. Branches add echoes behind the
// hero and tornadoes, and the ultimate adds blades that circle the hero.
class HeroYasuoAbility : public RepeatingAbility {
public:
    struct {
        const Template *Normal = nullptr, *Wide = nullptr;
        float DamageFactor = 1;
        float Interval = .2f;  // seconds between two slashes of an attack
        float Reach = 1.3f;    // distance from the hero
    } slash;
    struct {
        float Delay = .3f, DamageFactor = .6f;
    } echo;
    struct {
        const Template* Prefab = nullptr;
        int SlashInterval = 3;  // every third slash creates a tornado
        float SearchRadius = 7, Speed = 1.2f, Size = 1.2f, Duration = 8;
        float DamageFactor = 1.2f, StunDuration = 2, StrikeInterval = .15f;
    } tornado;
    struct {
        const Template* Prefab = nullptr;
        float Size = 1, DamageFactor = 1.2f, Duration = 3, Interval = 3;
    } blades;
    FIELDS(StoredAs("slashBasePrefab") = slash.Normal, StoredAs("slashEvolution1Prefab") = slash.Wide,
           StoredAs("baseDmgMul") = slash.DamageFactor, StoredAs("baseTimeBtw2Slash") = slash.Interval,
           StoredAs("slashReach") = slash.Reach, StoredAs("timeBtwSlashReserve") = echo.Delay,
           StoredAs("dmgSlashReserveMul") = echo.DamageFactor, StoredAs("tornadoPrefab") = tornado.Prefab,
           StoredAs("attackCountSpawnTornado") = tornado.SlashInterval,
           StoredAs("tornadoRadiusFindEnemy") = tornado.SearchRadius, StoredAs("tornadoSpeedMove") = tornado.Speed,
           StoredAs("tornadoSizeMul") = tornado.Size, StoredAs("tornadoTimeExit") = tornado.Duration,
           StoredAs("tornadoDmgMul") = tornado.DamageFactor, StoredAs("tornadoStunDuration") = tornado.StunDuration,
           StoredAs("tornadoTimeIntervalDmg") = tornado.StrikeInterval, StoredAs("swordBattlePrefab") = blades.Prefab,
           StoredAs("swordBattleSizeMul") = blades.Size, StoredAs("swordBattleDmgMul") = blades.DamageFactor,
           StoredAs("swordBattleTimeExit") = blades.Duration, StoredAs("swordBattleCooldown") = blades.Interval)

private:
    enum Branch { Wider, Echoing, Tornado };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForStrongerAttack(); }

    Routine Activate(Evolutions evolutions) override {
        if (evolutions[Ultimate] && !bladeSpawning.IsRunning()) RunAbilityRoutine(bladeSpawning, SpawnBlades());
        RunAbilityRoutine(SlashRepeatedly(evolutions));
        co_return;
    }

    Routine SlashRepeatedly(Evolutions evolutions) {
        for (int i = 0; i < Attributes.Number; i++) {
            const float forwards = hero->IsFacingRight() ? 1 : -1;
            Slash(forwards, slash.DamageFactor, evolutions);
            if (evolutions[Echoing]) RunAbilityRoutine(SlashBehindHeroAfterDelay(evolutions));
            co_await Seconds(slash.Interval);
        }
    }

    Routine SlashBehindHeroAfterDelay(Evolutions evolutions) {
        co_await Seconds(echo.Delay);
        const float backwards = hero->IsFacingRight() ? -1 : 1;
        Slash(backwards, echo.DamageFactor, evolutions);
    }

    // Slashes to the right if `directionX` is 1, or to the left if it is -1. Some of the slashes also send a tornado.
    // Echoes count as slashes.
    void Slash(float directionX, float damageFactor, const Evolutions& evolutions) {
        SpawnSlash(directionX, MakeStrike(GetBaseDmg() * damageFactor), evolutions);
        slashCount++;
        const bool isTornadoDue = slashCount % tornado.SlashInterval == 0;
        if (isTornadoDue && evolutions[Tornado]) SendTornado();
    }

    void SpawnSlash(float directionX, const Strike& strike, const Evolutions& evolutions) const {
        constexpr float maxTilt = 15;  // degrees
        const float size = GetSizeFactorInTitanForm();
        const Point position = GetProjectileOrigin() + Vec{directionX * slash.Reach * size, 0};
        Object& blast = SpawnBlast(evolutions[Wider] ? *slash.Wide : *slash.Normal, position, strike, size).Owner();
        const bool isBackhand = MathExtension::RandomBool();
        const float verticalMirroring = isBackhand ? 1 : -1;  // the picture shows a backhand slash
        blast.Scale = Vec{directionX, verticalMirroring} * size;
        blast.Rotation = MathExtension::Random(-maxTilt, maxTilt);
        Sound::Play(isBackhand ? "backhand" : "slash", Owner());
    }

    // Sends a slow tornado towards an enemy in range. It stuns everything that it touches.
    void SendTornado() const {
        const std::vector<Ref<Collider>> targets = FindTargetsInRadius(tornado.SearchRadius);
        if (targets.empty()) return;
        Strike strike = MakeStrike(GetBaseDmg() * tornado.DamageFactor);
        strike.Stun = tornado.StunDuration;
        Object& area = SpawnRepeatingBlast(*tornado.Prefab, hero->Position(), strike, tornado.Size * GetSize(),
                                           tornado.StrikeInterval)
                           .Owner();
        const Direction direction(targets.front()->Owner().WorldPosition() - hero->Position());
        const Point goal = hero->Position() + direction * (tornado.Speed * tornado.Duration);
        MoveToWorld(area, goal, {.Seconds = tornado.Duration, .Curve = Ease::Linear});
        Pool::ReleaseAfter(area, tornado.Duration);
        Sound::Play("whirlwind", Owner());
    }

    // Repeatedly creates blades that circle the hero for a while. Stops when the hero becomes a titan, because titans
    // have no evolutions.
    Routine SpawnBlades() {
        while (GetUnlockedEvolutions(Entity->Index)[Ultimate]) {
            const Strike strike = MakeNonCriticalStrike(GetBaseDmg() * blades.DamageFactor);
            Overlap& area = AttachBlast(hero->Owner(), *blades.Prefab, strike, blades.Size * GetSize());
            Pool::ReleaseAfter(area.Owner(), GetDuration(blades.Duration));
            Sound::Play("blades", Owner());
            co_await Seconds(blades.Interval);
        }
    }

    int slashCount = 0;
    RoutineHandle bladeSpawning;
};
COMPONENT(HeroYasuoAbility);
}  // namespace
