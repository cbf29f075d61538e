#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"

namespace {
// Ability of Mama Dough (hero 8): shock waves when her feet hit the ground.
class HeroHulkAbility : public RepeatingAbility {
public:
    const Template* baseHulkJumpPrefab = nullptr;
    float baseHulkJumpDmgMul = 1, baseHulkJumpSizeMul = 1.2f;
    int evolution1_maxJumpReset = 3;
    float evolution1_jumpSizeIncrease = .4f, evolution1_jumpDmgIncrease = .4f;
    const Template* evolution2_afterShockPrefab = nullptr;
    int evolution2_jumpCountSpawnAfterShock = 3;
    float evolution2_afterShockDmgMul = 1.4f, evolution2_afterShockTimeExit = 4;
    float evolution3_stunDuration = 3, evolution3_explodeForce = 50;
    int evolution3_affectInJumpCount = 3;
    const Template* ultimate_hulkUltimatePrefab = nullptr;  // a single explosion of the ultimate
    float ultimate_dmgMul = 1.2f, ultimate_sizeMul = 1.2f;
    int ultimate_affectInJumpCount = 4, ultimate_numberAngleJumpForce = 5, ultimate_numberForceSpawn = 5;
    float ultimate_distanceBtwForce = 2, ultimate_timeBtwForce = .4f;
    FIELDS(baseHulkJumpPrefab, baseHulkJumpDmgMul, baseHulkJumpSizeMul, evolution1_maxJumpReset,
           evolution1_jumpSizeIncrease, evolution1_jumpDmgIncrease, evolution2_afterShockPrefab,
           evolution2_jumpCountSpawnAfterShock, evolution2_afterShockDmgMul, evolution2_afterShockTimeExit,
           evolution3_stunDuration, evolution3_explodeForce, evolution3_affectInJumpCount, ultimate_hulkUltimatePrefab,
           ultimate_dmgMul, ultimate_sizeMul, ultimate_affectInJumpCount, ultimate_numberAngleJumpForce,
           ultimate_numberForceSpawn, ultimate_distanceBtwForce, ultimate_timeBtwForce)

private:
    enum Branch { Crescendo, Aftershock, Stunning };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::MakeLargerAndStronger(); }

    // Returns the minimum interval between two shock waves in seconds. Footsteps during this time have no effect.
    float GetActivationInterval(const Evolutions&) const override { return .3f; }
    Routine Activate(Evolutions) override {
        if (observedPuppet != hero->sa) {
            observedPuppet = hero->sa;
            observedPuppet->EventReached.Connect(*this, &HeroHulkAbility::OnAnimationEvent);
            observedPuppet->Completed.Connect(*this, &HeroHulkAbility::OnCompleted);
        }
        // Waits until a foot hits the ground.
        co_await Until([this] { return Time::Now() - lastStepTime < 1.5 * Time::Step; });
        CreateShockWave(GetUnlockedEvolutions(Entity->Index));
    }

    void OnAnimationEvent(const std::string& event) {
        if (event == "attack" && hero->Status != HumanStatus::Idle) lastStepTime = Time::Now();
    }

    // Plays a higher jump for the last step of a series.
    void OnCompleted(const std::string& animation) {
        bool isLast = jumpCount % evolution1_maxJumpReset == evolution1_maxJumpReset - 1;
        if (animation == "Move" && isLast && GetUnlockedEvolutions(Entity->Index)[Crescendo])
            observedPuppet->Play("Move_Strong");
        if (animation == "Move_Strong") observedPuppet->PlayLooping("Move");
    }

    void CreateShockWave(const Evolutions& evolutions) {
        jumpCount++;
        // Each step of a series is stronger than the previous one.
        auto seriesStep = float(evolutions[Crescendo] ? (jumpCount - 1) % evolution1_maxJumpReset + 1 : 0);
        float size = baseHulkJumpSizeMul * (1 + evolution1_jumpSizeIncrease * seriesStep);
        Strike strike =
            MakeNonCriticalStrike(GetBaseDmg() * baseHulkJumpDmgMul * (1 + evolution1_jumpDmgIncrease * seriesStep));
        if (evolutions[Stunning] && jumpCount % evolution3_affectInJumpCount == 0) {
            strike.Force = evolution3_explodeForce;
            strike.Stun = evolution3_stunDuration;
        }
        Sound::Play("explosion", Owner(), .4f);
        SpawnBlast(*baseHulkJumpPrefab, hero->Position(), strike, size * GetSize());
        if (evolutions[Aftershock] && jumpCount % evolution2_jumpCountSpawnAfterShock == 0) {
            Strike aftershockStrike = MakeNonCriticalStrike(GetBaseDmg() * evolution2_afterShockDmgMul);
            Overlap& aftershock = SpawnBlast(*evolution2_afterShockPrefab, hero->Position(), aftershockStrike, size);
            Pool::Release(aftershock.Owner(), GetDuration(evolution2_afterShockTimeExit));
        }
        if (evolutions[Ultimate] && jumpCount % ultimate_affectInJumpCount == 0)
            RunAbilityRoutine(CreateStar(hero->Position()));
    }

    Routine CreateStar(Point center) {
        for (int i = 1; i <= ultimate_numberForceSpawn; i++) {
            for (int ray = 0; ray < ultimate_numberAngleJumpForce; ray++) {
                auto direction = GetEvenlySpacedDirection(ray, ultimate_numberAngleJumpForce);
                Point position = center + direction * (ultimate_distanceBtwForce * float(i));
                Strike strike = MakeNonCriticalStrike(GetBaseDmg() * ultimate_dmgMul);
                SpawnBlast(*ultimate_hulkUltimatePrefab, position, strike, GetSize(ultimate_sizeMul) * GetSize());
            }
            co_await Seconds(ultimate_timeBtwForce);
        }
    }

    Ref<Puppet> observedPuppet;  // the puppet whose animation events are connected
    double lastStepTime = -1;    // time at which a foot last hit the ground
    int jumpCount = 0;
};
COMPONENT(HeroHulkAbility)
}  // namespace
