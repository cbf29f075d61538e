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
    struct {
        const Template* Blast = nullptr;
        float DamageFactor = 1, Size = 1.2f;
    } shockWave;
    // Branch `Crescendo`: the shock waves of a series become stronger from step to step.
    struct {
        int StepsPerSeries = 3;
        float SizeIncrease = .4f, DamageIncrease = .4f;  // for each step of a series
    } crescendo;
    // Branch `Aftershock`: the ground trembles for a while after some of the steps.
    struct {
        const Template* Area = nullptr;
        int StepInterval = 3;  // every third step
        float DamageFactor = 1.4f, Duration = 4;
    } aftershock;
    // Branch `Stunning`: some of the shock waves stun enemies and push them away.
    struct {
        int StepInterval = 3;
        float Duration = 3, Force = 50;
    } stun;
    // Ultimate: after some of the steps, explosions spread from the hero along the rays of a star.
    struct {
        const Template* Explosion = nullptr;
        int StepInterval = 4;
        int RayCount = 5, ExplosionsPerRay = 5;
        float Spacing = 2, Interval = .4f;  // between two explosions on a ray
        float DamageFactor = 1.2f, Size = 1.2f;
    } star;
    FIELDS(StoredAs("baseHulkJumpPrefab") = shockWave.Blast, StoredAs("baseHulkJumpDmgMul") = shockWave.DamageFactor,
           StoredAs("baseHulkJumpSizeMul") = shockWave.Size,
           StoredAs("evolution1_maxJumpReset") = crescendo.StepsPerSeries,
           StoredAs("evolution1_jumpSizeIncrease") = crescendo.SizeIncrease,
           StoredAs("evolution1_jumpDmgIncrease") = crescendo.DamageIncrease,
           StoredAs("evolution2_afterShockPrefab") = aftershock.Area,
           StoredAs("evolution2_jumpCountSpawnAfterShock") = aftershock.StepInterval,
           StoredAs("evolution2_afterShockDmgMul") = aftershock.DamageFactor,
           StoredAs("evolution2_afterShockTimeExit") = aftershock.Duration,
           StoredAs("evolution3_affectInJumpCount") = stun.StepInterval,
           StoredAs("evolution3_stunDuration") = stun.Duration, StoredAs("evolution3_explodeForce") = stun.Force,
           StoredAs("ultimate_hulkUltimatePrefab") = star.Explosion,
           StoredAs("ultimate_affectInJumpCount") = star.StepInterval,
           StoredAs("ultimate_numberAngleJumpForce") = star.RayCount,
           StoredAs("ultimate_numberForceSpawn") = star.ExplosionsPerRay,
           StoredAs("ultimate_distanceBtwForce") = star.Spacing, StoredAs("ultimate_timeBtwForce") = star.Interval,
           StoredAs("ultimate_dmgMul") = star.DamageFactor, StoredAs("ultimate_sizeMul") = star.Size)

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
        if (observedFigure == hero->figure) return;
        observedFigure = hero->figure;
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
        const bool isLastStepNext = stepCount % crescendo.StepsPerSeries == crescendo.StepsPerSeries - 1;
        if (animation == "Move" && hasCrescendo && isLastStepNext) observedFigure->Play("Move_Strong");
        if (animation == "Move_Strong") observedFigure->PlayLooping("Move");
    }

    void TakeStep(const Evolutions& evolutions) {
        stepCount++;
        const int strength = evolutions[Crescendo] ? GetPositionInSeries() : 0;
        const float size = shockWave.Size * (1 + crescendo.SizeIncrease * float(strength));
        const float damageFactor = shockWave.DamageFactor * (1 + crescendo.DamageIncrease * float(strength));
        const bool isStunning = evolutions[Stunning] && IsEveryNthStep(stun.StepInterval);
        CreateShockWave(size, damageFactor, isStunning);
        if (evolutions[Aftershock] && IsEveryNthStep(aftershock.StepInterval)) CreateAftershock(size);
        if (evolutions[Ultimate] && IsEveryNthStep(star.StepInterval))
            RunAbilityRoutine(CreateStarOfExplosions(hero->Position()));
    }

    // Returns 1 for the first step of a series.
    int GetPositionInSeries() const { return (stepCount - 1) % crescendo.StepsPerSeries + 1; }
    bool IsEveryNthStep(int interval) const { return stepCount % interval == 0; }

    void CreateShockWave(float size, float damageFactor, bool isStunning) const {
        constexpr float volume = .4f;
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * damageFactor);
        if (isStunning) {
            strike.Force = stun.Force;
            strike.Stun = stun.Duration;
        }
        Sound::Play("explosion", Owner(), volume);
        SpawnBlast(*shockWave.Blast, hero->Position(), strike, size * GetSize());
    }

    void CreateAftershock(float size) const {
        const Strike strike = MakeNonCriticalStrike(GetBaseDmg() * aftershock.DamageFactor);
        Overlap& area = SpawnBlast(*aftershock.Area, hero->Position(), strike, size);
        Pool::ReleaseAfter(area.Owner(), GetDuration(aftershock.Duration));
    }

    Routine CreateStarOfExplosions(Point center) {
        for (int i = 1; i <= star.ExplosionsPerRay; i++) {
            ExplodeOnEachRay(center, star.Spacing * float(i));
            co_await Seconds(star.Interval);
        }
    }

    void ExplodeOnEachRay(Point center, float distance) const {
        const float size = GetSizeWithBonusAppliedTwice(star.Size, 1);
        const Strike strike = MakeNonCriticalStrike(GetBaseDmg() * star.DamageFactor);
        for (int ray = 0; ray < star.RayCount; ray++) {
            const Direction direction = GetEvenlySpacedDirection(ray, star.RayCount);
            SpawnBlast(*star.Explosion, center + direction * distance, strike, size);
        }
    }

    Ref<Puppet> observedFigure;  // the figure whose animation events are connected
    double lastStepTime = -1;    // time at which a foot last hit the ground
    int stepCount = 0;
};
COMPONENT(HeroHulkAbility);
}  // namespace
