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
    int ultimate_affectInJumpCount = 4;                                    // jumps between two stars of explosions
    int ultimate_numberAngleJumpForce = 5, ultimate_numberForceSpawn = 5;  // rays of a star, explosions on each ray
    float ultimate_distanceBtwForce = 2, ultimate_timeBtwForce = .4f;      // between two explosions on a ray
    FIELDS(baseHulkJumpPrefab, baseHulkJumpDmgMul, baseHulkJumpSizeMul, evolution1_maxJumpReset,
           evolution1_jumpSizeIncrease, evolution1_jumpDmgIncrease, evolution2_afterShockPrefab,
           evolution2_jumpCountSpawnAfterShock, evolution2_afterShockDmgMul, evolution2_afterShockTimeExit,
           evolution3_stunDuration, evolution3_explodeForce, evolution3_affectInJumpCount, ultimate_hulkUltimatePrefab,
           ultimate_dmgMul, ultimate_sizeMul, ultimate_affectInJumpCount, ultimate_numberAngleJumpForce,
           ultimate_numberForceSpawn, ultimate_distanceBtwForce, ultimate_timeBtwForce)

private:
    enum Branch { Crescendo, Aftershock, Stunning };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForStrongerAttack(); }

    // Returns the minimum interval between two shock waves in seconds. Footsteps during this time have no effect.
    float GetActivationInterval(const Evolutions&) const override { return .3f; }
    Routine Activate(Evolutions) override {
        ObserveFootsteps();
        co_await Until([this] { return HasJustStepped(); });
        CreateShockWave(GetUnlockedEvolutions(Entity->Index));
    }

    // Listens to the animation events of the hero's figure, which announce each footstep. Does nothing if the figure is
    // already observed. A new skin has a new figure.
    void ObserveFootsteps() {
        if (observedPuppet == hero->figure) return;
        observedPuppet = hero->figure;
        observedPuppet->EventReached.Connect(*this, &HeroHulkAbility::OnAnimationEvent);
        observedPuppet->Completed.Connect(*this, &HeroHulkAbility::OnCompleted);
    }

    // Whether a foot has hit the ground in this simulation step or in the previous one.
    bool HasJustStepped() const { return Time::Now() - lastStepTime < 1.5 * Time::Step; }

    void OnAnimationEvent(const std::string& event) {
        if (event == "attack" && hero->Status != HumanStatus::Idle) lastStepTime = Time::Now();
    }

    // Plays a higher jump for the last step of a series.
    void OnCompleted(const std::string& animation) {
        bool isLastStepNext = jumpCount % evolution1_maxJumpReset == evolution1_maxJumpReset - 1;
        bool hasCrescendo = GetUnlockedEvolutions(Entity->Index)[Crescendo];
        if (animation == "Move" && isLastStepNext && hasCrescendo) observedPuppet->Play("Move_Strong");
        if (animation == "Move_Strong") observedPuppet->PlayLooping("Move");
    }

    void CreateShockWave(const Evolutions& evolutions) {
        constexpr float volume = .4f;
        jumpCount++;
        const int crescendoLevel = evolutions[Crescendo] ? GetCrescendoLevel() : 0;
        const float size = baseHulkJumpSizeMul * (1 + evolution1_jumpSizeIncrease * float(crescendoLevel));
        const Strike strike = CreateShockWaveStrike(crescendoLevel, evolutions);
        Sound::Play("explosion", Owner(), volume);
        SpawnBlast(*baseHulkJumpPrefab, hero->Position(), strike, size * GetSize());
        CreateAdditionalExplosions(size, evolutions);
    }

    // After a certain number of jumps, creates an aftershock or a star of explosions.
    void CreateAdditionalExplosions(float aftershockSize, const Evolutions& evolutions) {
        if (evolutions[Aftershock] && IsEveryNthJump(evolution2_jumpCountSpawnAfterShock))
            CreateAftershock(aftershockSize);
        if (evolutions[Ultimate] && IsEveryNthJump(ultimate_affectInJumpCount))
            RunAbilityRoutine(CreateStarOfExplosions(hero->Position()));
    }

    Strike CreateShockWaveStrike(int crescendoLevel, const Evolutions& evolutions) const {
        const float damageFactor = 1 + evolution1_jumpDmgIncrease * float(crescendoLevel);
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * baseHulkJumpDmgMul * damageFactor);
        if (evolutions[Stunning] && IsEveryNthJump(evolution3_affectInJumpCount)) {
            strike.Force = evolution3_explodeForce;
            strike.Stun = evolution3_stunDuration;
        }
        return strike;
    }

    bool IsEveryNthJump(int interval) const { return jumpCount % interval == 0; }

    // Returns the strength of the current jump. It increases by 1 with each jump and starts again at 1 after the
    // strongest jump.
    int GetCrescendoLevel() const { return (jumpCount - 1) % evolution1_maxJumpReset + 1; }

    void CreateAftershock(float size) const {
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * evolution2_afterShockDmgMul);
        Overlap& aftershock = SpawnBlast(*evolution2_afterShockPrefab, hero->Position(), strike, size);
        Pool::ReleaseAfter(aftershock.Owner(), GetDuration(evolution2_afterShockTimeExit));
    }

    // Creates explosions along the rays of a star. The explosions closest to the center come first.
    Routine CreateStarOfExplosions(Point center) {
        for (int i = 1; i <= ultimate_numberForceSpawn; i++) {
            ExplodeOnEachRay(center, ultimate_distanceBtwForce * float(i));
            co_await Seconds(ultimate_timeBtwForce);
        }
    }

    void ExplodeOnEachRay(Point center, float distance) const {
        const float size = GetSizeWithBonusAppliedTwice(ultimate_sizeMul, 1);
        const Strike strike = MakeNonCriticalStrike(GetBaseDmg() * ultimate_dmgMul);
        for (int ray = 0; ray < ultimate_numberAngleJumpForce; ray++) {
            const Direction direction = GetEvenlySpacedDirection(ray, ultimate_numberAngleJumpForce);
            SpawnBlast(*ultimate_hulkUltimatePrefab, center + direction * distance, strike, size);
        }
    }

    Ref<Puppet> observedPuppet;  // the puppet whose animation events are connected
    double lastStepTime = -1;    // time at which a foot last hit the ground
    int jumpCount = 0;
};
COMPONENT(HeroHulkAbility);
}  // namespace
