#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"

namespace {
// Ability of Gale (hero 10): sword slashes in front of the hero, which can create echoes and tornadoes.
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
            SlashForwards(evolutions);
            if (evolutions[Echoing]) RunAbilityRoutine(SlashBackwards(evolutions));
            co_await Seconds(baseTimeBtw2Slash);
        }
    }

    void SlashForwards(const Evolutions& evolutions) {
        float directionX = hero->IsFacingRight() ? 1 : -1;
        Slash(directionX, baseDmgMul, evolutions);
    }
    // Creates an echo of a slash behind the hero.
    Routine SlashBackwards(Evolutions evolutions) {
        co_await Seconds(timeBtwSlashReserve);
        float directionX = hero->IsFacingRight() ? -1 : 1;
        Slash(directionX, dmgSlashReserveMul, evolutions);
    }

    // Creates a slash on the right side of the hero if `directionX` is 1, or on the left side if it is -1.
    void Slash(float directionX, float damageFactor, const Evolutions& evolutions) {
        const Strike strike = MakeStrike(GetBaseDmg() * damageFactor);
        SpawnSlash(directionX, strike, evolutions);
        countAttack++;
        const bool isTornadoDue = countAttack % attackCountSpawnTornado == 0;
        if (isTornadoDue && evolutions[Tornado]) SendTornado();
    }

    void SpawnSlash(float directionX, const Strike& strike, const Evolutions& evolutions) const {
        constexpr float maxTilt = 15;  // degrees
        const float size = GetSizeFactorInTitanForm();
        const Template& prefab = evolutions[Wider] ? *slashEvolution1Prefab : *slashBasePrefab;
        const Point position = GetProjectileOrigin() + Vec{directionX * slashReach * size, 0};
        Object& slash = SpawnBlast(prefab, position, strike, size).Owner();
        const bool isBackhand = MathExtension::RandomBool();
        const float verticalMirroring = isBackhand ? 1 : -1;  // the picture shows a backhand slash
        slash.Scale = Vec{directionX, verticalMirroring} * size;
        slash.Rotation = MathExtension::Random(-maxTilt, maxTilt);
        PlaySlashSound(isBackhand);
    }

    void PlaySlashSound(bool isBackhand) const {
        Sound::Play(isBackhand ? "SFX/Yasuo chém 2" : "SFX/Yasuo chém", Owner());
    }

    // Sends a slow tornado towards an enemy in range. It stuns everything that it touches.
    void SendTornado() const {
        const std::vector<Ref<Collider>> targets = FindTargetsInRadius(tornadoRadiusFindEnemy);
        if (targets.empty()) return;
        Strike strike = MakeStrike(GetBaseDmg() * tornadoDmgMul);
        strike.Stun = tornadoStunDuration;
        Overlap& tornado = SpawnRepeatingBlast(*tornadoPrefab, hero->Position(), strike, tornadoSizeMul * GetSize(),
                                               tornadoTimeIntervalDmg);
        MoveTornado(tornado.Owner(), Direction(targets.front()->Owner().WorldPosition() - hero->Position()));
        Sound::Play("SFX/Yasuo chém ra lốc", Owner());
    }

    void MoveTornado(Object& tornado, Direction direction) const {
        const Point goal = hero->Position() + direction * (tornadoSpeedMove * tornadoTimeExit);
        MoveToWorld(tornado, goal, {.Seconds = tornadoTimeExit, .Curve = Ease::Linear});
        Pool::ReleaseAfter(tornado, tornadoTimeExit);
    }

    // Creates blades around the hero. Stops when the hero becomes a titan, because titans have no evolutions.
    Routine SpawnBlades() {
        while (GetUnlockedEvolutions(Entity->Index)[Ultimate]) {
            Strike strike = MakeNonCriticalStrike(GetBaseDmg() * swordBattleDmgMul);
            Overlap& blades = AttachBlast(hero->Owner(), *swordBattlePrefab, strike, swordBattleSizeMul * GetSize());
            Pool::ReleaseAfter(blades.Owner(), GetDuration(swordBattleTimeExit));
            Sound::Play("SFX/Kiếm trận yasuo", Owner());
            co_await Seconds(swordBattleCooldown);
        }
    }

    int countAttack = 0;
    RoutineHandle bladeSpawning;
};
COMPONENT(HeroYasuoAbility);
}  // namespace
