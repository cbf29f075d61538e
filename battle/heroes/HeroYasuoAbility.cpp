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
    const Template *slashBasePrefab = nullptr, *slashEvolution1Prefab = nullptr;
    float baseDmgMul = 1, baseTimeBtw2Slash = .2f, slashReach = 1.3f;  // `slashReach` is the distance from the hero
    float timeBtwSlashReserve = .3f, dmgSlashReserveMul = .6f;
    const Template* tornadoPrefab = nullptr;
    int attackCountSpawnTornado = 3;
    float tornadoRadiusFindEnemy = 7, tornadoSpeedMove = 1.2f, tornadoSizeMul = 1.2f, tornadoDmgMul = 1.2f;
    float tornadoStunDuration = 2, tornadoTimeExit = 8, tornadoTimeIntervalDmg = .15f;
    const Template* swordBattlePrefab = nullptr;
    float swordBattleSizeMul = 1, swordBattleDmgMul = 1.2f, swordBattleTimeExit = 3, swordBattleCooldown = 3;
    FIELDS(slashBasePrefab, slashEvolution1Prefab, baseDmgMul, baseTimeBtw2Slash, slashReach, timeBtwSlashReserve,
           dmgSlashReserveMul, tornadoPrefab, attackCountSpawnTornado, tornadoRadiusFindEnemy, tornadoSpeedMove,
           tornadoSizeMul, tornadoDmgMul, tornadoStunDuration, tornadoTimeExit, tornadoTimeIntervalDmg,
           swordBattlePrefab, swordBattleSizeMul, swordBattleDmgMul, swordBattleTimeExit, swordBattleCooldown)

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
            Slash(forwards, baseDmgMul, evolutions);
            if (evolutions[Echoing]) RunAbilityRoutine(SlashBehindHeroAfterDelay(evolutions));
            co_await Seconds(baseTimeBtw2Slash);
        }
    }

    Routine SlashBehindHeroAfterDelay(Evolutions evolutions) {
        co_await Seconds(timeBtwSlashReserve);
        const float backwards = hero->IsFacingRight() ? -1 : 1;
        Slash(backwards, dmgSlashReserveMul, evolutions);
    }

    // Slashes to the right if `directionX` is 1, or to the left if it is -1. Some of the slashes also send a tornado.
    // Echoes count as slashes.
    void Slash(float directionX, float damageFactor, const Evolutions& evolutions) {
        SpawnSlash(directionX, MakeStrike(GetBaseDmg() * damageFactor), evolutions);
        countAttack++;
        const bool isTornadoDue = countAttack % attackCountSpawnTornado == 0;
        if (isTornadoDue && evolutions[Tornado]) SendTornado();
    }

    void SpawnSlash(float directionX, const Strike& strike, const Evolutions& evolutions) const {
        constexpr float maxTilt = 15;  // degrees
        const float size = GetSizeFactorInTitanForm();
        const Point position = GetProjectileOrigin() + Vec{directionX * slashReach * size, 0};
        Object& blast =
            SpawnBlast(evolutions[Wider] ? *slashEvolution1Prefab : *slashBasePrefab, position, strike, size).Owner();
        const bool isBackhand = MathExtension::RandomBool();
        const float verticalMirroring = isBackhand ? 1 : -1;  // the picture shows a backhand slash
        blast.Scale = Vec{directionX, verticalMirroring} * size;
        blast.Rotation = MathExtension::Random(-maxTilt, maxTilt);
        Sound::Play(isBackhand ? "backhand" : "slash", Owner());
    }

    // Sends a slow tornado towards an enemy in range. It stuns everything that it touches.
    void SendTornado() const {
        const std::vector<Ref<Collider>> targets = FindTargetsInRadius(tornadoRadiusFindEnemy);
        if (targets.empty()) return;
        Strike strike = MakeStrike(GetBaseDmg() * tornadoDmgMul);
        strike.Stun = tornadoStunDuration;
        Object& area = SpawnRepeatingBlast(*tornadoPrefab, hero->Position(), strike, tornadoSizeMul * GetSize(),
                                           tornadoTimeIntervalDmg)
                           .Owner();
        const Direction direction(targets.front()->Owner().WorldPosition() - hero->Position());
        const Point goal = hero->Position() + direction * (tornadoSpeedMove * tornadoTimeExit);
        MoveToWorld(area, goal, {.Seconds = tornadoTimeExit, .Curve = Ease::Linear});
        Pool::ReleaseAfter(area, tornadoTimeExit);
        Sound::Play("whirlwind", Owner());
    }

    // Repeatedly creates blades that circle the hero for a while. Stops when the hero becomes a titan, because titans
    // have no evolutions.
    Routine SpawnBlades() {
        while (GetUnlockedEvolutions(Entity->Index)[Ultimate]) {
            const Strike strike = MakeNonCriticalStrike(GetBaseDmg() * swordBattleDmgMul);
            Overlap& area = AttachBlast(hero->Owner(), *swordBattlePrefab, strike, swordBattleSizeMul * GetSize());
            Pool::ReleaseAfter(area.Owner(), GetDuration(swordBattleTimeExit));
            Sound::Play("blades", Owner());
            co_await Seconds(swordBattleCooldown);
        }
    }

    int countAttack = 0;
    RoutineHandle bladeSpawning;
};
COMPONENT(HeroYasuoAbility);
}  // namespace
