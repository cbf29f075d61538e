#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/DoughSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"

namespace {
// Ability of Mama Dough (hero 8). She walks in jumps, and each landing causes a shock wave:
// 1. The walking animation of her figure reports the landing (OnAnimationEvent()).
// 2. The ability, which waits for this, activates in this simulation step or the next one (Activate()).
// 3. Land() causes the shock wave. Every third or fourth one is special, depending on the branches and the ultimate.
class DoughAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Crescendo, Aftershock, Stunning };  // improvements that the player can choose

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForStrongerAttack(); }

    // Returns the minimum time between two shock waves in seconds. Landings during this time have no effect.
    float GetActivationInterval(const Evolutions&) const override { return .3f; }

    // Reads the evolutions again after the landing, because they may have changed while the ability was waiting.
    Routine Activate(Evolutions) override {
        ObserveJumps();
        co_await Until([this] { return HasJustLanded(); });
        Land(GetUnlockedEvolutions());
    }

    // Listens to the animation of the hero's figure, which announces each landing. The figure changes with the skin.
    void ObserveJumps() {
        if (observedFigure == hero->GetFigure()) return;
        observedFigure = hero->GetFigure();
        observedFigure->EventReached.Connect(*this, &DoughAbility::OnAnimationEvent);
        observedFigure->Completed.Connect(*this, &DoughAbility::OnAnimationCompleted);
    }

    void OnAnimationEvent(const std::string& event) {
        const bool hasLanded = event == "attack" && hero->Status != HumanStatus::Idle;
        if (hasLanded) lastLandingTime = Time::Now();
    }

    // Whether the hero has landed in this simulation step or in the previous one. Figures may be animated after the
    // abilities have been updated, so the ability can notice a landing one step later.
    bool HasJustLanded() const {
        constexpr double maxSteps = 1.5;  // between 1 and 2, so that rounding errors do not matter
        return Time::Now() - lastLandingTime < maxSteps * Time::Step;
    }

    // Called at the end of each jump. The hero jumps higher before the strongest shock wave.
    void OnAnimationCompleted(const std::string& animation) {
        if (animation == "Move_Strong") observedFigure->PlayLooping("Move");
        else if (animation == "Move" && IsStrongestShockWaveNext()) observedFigure->Play("Move_Strong");
    }

    // The last shock wave of each series is the strongest.
    bool IsStrongestShockWaveNext() const {
        const bool isLastOfSeriesNext = GetPositionInSeries(jumpCount + 1) == settings.JumpsPerSeries();
        return GetUnlockedEvolutions()[Crescendo] && isLastOfSeriesNext;
    }

    // Returns the position of a jump in its series. Both start at 1. If a series has 0 jumps, it never ends.
    int GetPositionInSeries(int jumpNumber) const {
        const int seriesLength = settings.JumpsPerSeries();
        return seriesLength == 0 ? jumpNumber : (jumpNumber - 1) % seriesLength + 1;
    }

    // Causes the shock wave of a landing. Each special effect has its own interval, counted in jumps.
    void Land(const Evolutions& evolutions) {
        jumpCount++;
        auto isEveryNthJump = [this](int n) { return IsEveryNth(jumpCount, n); };
        const int strength = evolutions[Crescendo] ? GetPositionInSeries(jumpCount) : 0;
        const bool isStunning = evolutions[Stunning] && isEveryNthJump(settings.JumpsPerStun());
        CreateShockWave(strength, isStunning);
        if (evolutions[Aftershock] && isEveryNthJump(settings.JumpsPerAftershock()))
            CreateAftershock(settings.ShockWaveSize(strength));
        if (evolutions[Ultimate] && isEveryNthJump(settings.JumpsPerStar()))
            RunAbilityRoutine(CreateStarOfExplosions(hero->Position()));
    }

    void CreateShockWave(int strength, bool isStunning) const {
        constexpr float volume = .4f;
        Strike strike = MakeNonCriticalStrike(GetFullDamage() * settings.ShockWaveDamageFactor(strength));
        if (isStunning) {
            strike.Force = settings.StunPushForce();
            strike.Stun = settings.StunDuration();
        }
        Sound::Play("explosion", Owner(), volume);
        SpawnBlast(settings.ShockWave(), hero->Position(), strike, settings.ShockWaveSize(strength) * GetSize());
    }

    void CreateAftershock(float size) const {
        const Strike strike = MakeNonCriticalStrike(GetFullDamage() * settings.AftershockDamageFactor());
        Overlap& area = SpawnBlast(settings.Aftershock(), hero->Position(), strike, size);
        Pool::ReleaseAfter(area.Owner(), GetDuration(settings.AftershockDuration()));
    }

    // The explosions of a star move outwards from its center.
    Routine CreateStarOfExplosions(Point center) {
        for (int i = 1; i <= settings.ExplosionsPerRay(); i++) {
            ExplodeOnEachRay(center, settings.ExplosionSpacing() * float(i));
            co_await Seconds(settings.ExplosionInterval());
        }
    }

    void ExplodeOnEachRay(Point center, float distance) const {
        const float size = GetSizeWithBonusAppliedTwice(settings.ExplosionSize(), /*factor=*/1);
        const Strike strike = MakeNonCriticalStrike(GetFullDamage() * settings.ExplosionDamageFactor());
        for (int ray = 0; ray < settings.RaysPerStar(); ray++) {
            const Direction direction = GetEvenlySpacedDirection(ray, settings.RaysPerStar());
            SpawnBlast(settings.Explosion(), center + direction * distance, strike, size);
        }
    }

    DoughSettings settings;
    Ref<Puppet> observedFigure;   // the figure whose animation events are connected
    double lastLandingTime = -1;  // game time
    int jumpCount = 0;
};
using HeroHulkAbility = DoughAbility;  // the name in template files
COMPONENT(HeroHulkAbility);
}  // namespace
