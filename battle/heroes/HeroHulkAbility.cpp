#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"

namespace {
// Ability of Mama Dough (hero 8, working title Hulk): a shock wave each time one of her feet hits the ground.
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

    // Returns the minimum time between two shock waves in seconds. Steps during this time have no effect.
    float GetActivationInterval(const Evolutions&) const override { return .3f; }

    // Waits for the next step. Reads the evolutions after that, because they may have changed.
    Routine Activate(Evolutions) override {
        ObserveSteps();
        co_await Until([this] { return HasJustStepped(); });
        TakeStep(GetUnlockedEvolutions(Entity->Index));
    }

    // Listens to the animation of the hero's figure, which announces each step. The figure changes with the skin.
    void ObserveSteps() {
        if (observedFigure == hero->sa) return;
        observedFigure = hero->sa;
        observedFigure->EventReached.Connect(*this, &HeroHulkAbility::OnAnimationEvent);
        observedFigure->Completed.Connect(*this, &HeroHulkAbility::OnAnimationCompleted);
    }

    void OnAnimationEvent(const std::string& event) {
        if (event == "attack" && hero->Status != HumanStatus::Idle) lastStepTime = Time::Now();
    }

    // Whether a foot has hit the ground in this simulation step or in the previous one.
    bool HasJustStepped() const { return Time::Now() - lastStepTime < 1.5 * Time::Step; }

    // Lets the hero jump higher for the last step of a series.
    void OnAnimationCompleted(const std::string& animation) {
        const bool hasCrescendo = GetUnlockedEvolutions(Entity->Index)[Crescendo];
        const bool isLastStepNext = jumpCount % evolution1_maxJumpReset == evolution1_maxJumpReset - 1;
        if (animation == "Move" && hasCrescendo && isLastStepNext) observedFigure->Play("Move_Strong");
        if (animation == "Move_Strong") observedFigure->PlayLooping("Move");
    }

    void TakeStep(const Evolutions& evolutions) {
        jumpCount++;
        const int strength = evolutions[Crescendo] ? GetPositionInSeries() : 0;
        const float size = baseHulkJumpSizeMul * (1 + evolution1_jumpSizeIncrease * float(strength));
        const float damageFactor = baseHulkJumpDmgMul * (1 + evolution1_jumpDmgIncrease * float(strength));
        const bool isStunning = evolutions[Stunning] && IsEveryNthStep(evolution3_affectInJumpCount);
        CreateShockWave(size, damageFactor, isStunning);
        if (evolutions[Aftershock] && IsEveryNthStep(evolution2_jumpCountSpawnAfterShock)) CreateAftershock(size);
        if (evolutions[Ultimate] && IsEveryNthStep(ultimate_affectInJumpCount))
            RunAbilityRoutine(CreateStarOfExplosions(hero->Position()));
    }

    // Returns 1 for the first step of a series.
    int GetPositionInSeries() const { return (jumpCount - 1) % evolution1_maxJumpReset + 1; }
    bool IsEveryNthStep(int interval) const { return jumpCount % interval == 0; }

    void CreateShockWave(float size, float damageFactor, bool isStunning) const {
        constexpr float volume = .4f;
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * damageFactor);
        if (isStunning) {
            strike.Force = evolution3_explodeForce;
            strike.Stun = evolution3_stunDuration;
        }
        Sound::Play("explosion", Owner(), volume);
        SpawnBlast(*baseHulkJumpPrefab, hero->Position(), strike, size * GetSize());
    }

    void CreateAftershock(float size) const {
        const Strike strike = MakeNonCriticalStrike(GetBaseDmg() * evolution2_afterShockDmgMul);
        Overlap& area = SpawnBlast(*evolution2_afterShockPrefab, hero->Position(), strike, size);
        Pool::ReleaseAfter(area.Owner(), GetDuration(evolution2_afterShockTimeExit));
    }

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

    Ref<Puppet> observedFigure;  // the figure whose animation events are connected
    double lastStepTime = -1;    // time at which a foot last hit the ground
    int jumpCount = 0;
};
COMPONENT(HeroHulkAbility);
}  // namespace
