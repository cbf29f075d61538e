#include "battle/attacks/Blasts.h"
#include "battle/attacks/Shield.h"
#include "battle/map/SupportPlane.h"
#include "battle/sets/AbstractSetEquipmentAbility.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "framework/Events.h"

// A hero who wears six items of the same set gets one of these bonuses. They add special effects.
namespace {
// Critical hits cause an explosion, at most once per cooldown.
class Iron6Ability : public AbstractSetEquipmentAbility {
public:
    const Template* fireExplode = nullptr;
    float sizeFireExplodeMul = .6f, cooldown = 2;
    FIELDS(fireExplode, sizeFireExplodeMul, cooldown)

private:
    void OnWake() override { Listen(On::CritDamage, &Iron6Ability::OnCritDamage); }
    void OnCritDamage(const HeroActionData& hit) {
        bool isReady = Time::Now() >= readyTime;
        if (hit.Source != hero || !isReady) return;
        readyTime = Time::Now() + cooldown;
        float damage = hero->Dmg * (1 + Tuning().Iron6_FireDmgMul / 100);
        SpawnBlast(*fireExplode, hit.Position, MakeNonCriticalStrike(*hero, damage), sizeFireExplodeMul);
    }
    double readyTime = 0;
};
COMPONENT(Iron6Ability);

// Increases the hero's critical rate until the hero is hit. There is a cooldown before each bonus, including the first.
class Wukong6Ability : public AbstractSetEquipmentAbility {
public:
    const Template* buffWukong6Eff = nullptr;
    FIELDS(buffWukong6Eff)

private:
    void OnWake() override { Listen(On::HeroTakeDmgEvent, &Wukong6Ability::OnHeroTakeDmgEvent); }
    void OnHeroTakeDmgEvent(Hero& hitHero) {
        if (&hitHero == hero) wasHit = true;
    }

    void Apply() override { RunAbilityRoutine(RunCriticalBonus()); }
    Routine RunCriticalBonus() {
        for (;;) {
            const float cooldown = Tuning().Wukong6_TimeNotGetDmgAffect;
            co_await Seconds(cooldown);
            co_await IncreaseCritRateUntilHit();
        }
    }

    // Ignores hits before the start of the bonus.
    Routine IncreaseCritRateUntilHit() {
        ScopedHold aura = hero->AttachEffect(buffWukong6Eff);
        ScopedHold critBonus = IncreaseCritRate(Tuning().Wukong6_IncreaseCritChanceAffect);
        wasHit = false;
        co_await Until([this] { return wasHit; });
    }

    ScopedHold IncreaseCritRate(float amount) {
        hero->RateCrit += amount;
        return ScopedHold([hero = Ref<Hero>(hero), amount] {
            if (hero) hero->RateCrit -= amount;
        });
    }

    bool wasHit = false;
};
COMPONENT(Wukong6Ability);

// An area that heals the hero. It shrinks until it disappears.
class HealAreaAffect : public Component {
public:
    Object* timeLeft = nullptr;
    FIELDS(timeLeft)

    void StartHealing(Hero& hero, float size, float duration) {
        Owner().SetWorldPosition(hero.Position());
        Owner().Scale = {size, size};
        timeLeft->Scale = {1, 1};
        ScaleTo(*timeLeft, {}, {.Seconds = duration, .Curve = Ease::Linear});
        RunWhileActive(Heal(&hero, size, duration));
        Pool::ReleaseAfter(Owner(), duration);
    }

private:
    Routine Heal(Ref<Hero> hero, float radius, float duration) {
        for (float elapsedSeconds = 0; hero && elapsedSeconds < duration; elapsedSeconds++) {
            bool isInside = Distance(hero->Position(), Owner().WorldPosition()) < radius;
            if (isInside && !hero->IsDead())
                hero->IncreaseHp(hero->MaxHp * Tuning().Super6_IncreaseHealPerSecondAffect / 100);
            co_await Seconds(1);
        }
    }
};
COMPONENT(HealAreaAffect);

// Creates a healing area when the hero has not moved for some time.
class Super6Ability : public AbstractSetEquipmentAbility {
public:
    const Template* healAreaPrefab = nullptr;
    float sizeHealArea = 1.5f;
    FIELDS(healAreaPrefab, sizeHealArea)

private:
    void Apply() override { RunAbilityRoutine(CreateHealAreasWhileStanding()); }
    Routine CreateHealAreasWhileStanding() {
        float standingTime = 0;
        for (;;) {
            const bool isStanding = hero->Status == HumanStatus::Idle;
            standingTime = isStanding ? standingTime + Time::Delta() : 0;
            const float requiredStandingTime = Tuning().Super6_TimeNotMoveAffect;
            const bool isPreviousAreaGone = !latestArea;
            if (standingTime > requiredStandingTime && isPreviousAreaGone) {
                standingTime = 0;
                CreateHealArea();
            }
            co_await NextStep();
        }
    }

    void CreateHealArea() {
        const float duration = Tuning().Super6_TimeExitHealArea;
        latestArea = Pool::Spawn<HealAreaAffect>(*healAreaPrefab, World::GetScene());
        latestArea->StartHealing(*hero, sizeHealArea, duration);
    }

    Ref<HealAreaAffect> latestArea;  // becomes null when the area disappears
};
COMPONENT(Super6Ability);

// Creates a shield when the hero is hit, and pushes enemies away. The shield already absorbs this hit. A cooldown
// follows.
class Captain6Ability : public AbstractSetEquipmentAbility {
public:
    const Template* shieldPrefab = nullptr;
    FIELDS(shieldPrefab)

private:
    void OnWake() override { Listen(On::BeforeHitHero, &Captain6Ability::OnBeforeHitHero); }
    void OnBeforeHitHero(const HeroHitData& hit) {
        if (&hit.Target != hero || hero->IsTitan) return;
        if (!amulet.IsRunning()) Run(amulet, ApplyAmulet(), hero->GetRoutineGroupTag("Ability"));
        if (shield) hit.Damage.Value = shield->Hit(hit.Damage.Value);
    }

    Routine ApplyAmulet() {
        float duration = Tuning().Captain6_CooldownAmulet;  // of the shield and of the cooldown
        float shieldHealth = hero->MaxHp * Tuning().Captain6_ShieldMulAffect / 100;
        if (!shield) shield = Pool::Spawn<Shield>(*shieldPrefab, *hero->content);
        shield->Set(*hero, shieldHealth, duration);
        hero->CreateAmulet();
        co_await Seconds(duration);
    }
    Ref<Shield> shield;
    RoutineHandle amulet;
};
COMPONENT(Captain6Ability);

// Calls a supply plane at regular intervals.
class Swat6Ability : public AbstractSetEquipmentAbility {
public:
    const Template* supportPlane = nullptr;
    float cooldown = 20;
    int numberBox = 2;
    FIELDS(supportPlane, cooldown, numberBox)

private:
    void Apply() override { RunAbilityRoutine(ApplyProvision()); }
    Routine ApplyProvision() {
        for (;;) {
            SupportPlane::CrateDelivery delivery = CreateRandomDelivery();
            Pool::Spawn<SupportPlane>(*supportPlane, World::GetScene())->StartDelivery(delivery);
            co_await Seconds(cooldown);
        }
    }

    SupportPlane::CrateDelivery CreateRandomDelivery() const {
        SupportPlane::CrateDelivery delivery{.DistanceRange = Tuning().RadiusDropProvision,
                                             .CrateInterval = Tuning().DelayDropProvision,
                                             .FallSpeed = Tuning().Swat6_BoxIncreaseSpeedMul,
                                             .OpensCratesInBossLevels = false,
                                             .Recipient = hero};
        for (int i = 0; i < numberBox; i++) delivery.SequentialCrates.push_back(DrawLoot());
        return delivery;
    }
    static LootData DrawLoot() {
        auto& config = Tuning();
        // `bombChance` applies only if the first draw gives no shoe.
        constexpr double shoeChance = .3, bombChance = .6;
        if (MathExtension::RollChance(shoeChance)) return {LootType::Shoe, config.PerSpeedShoeProvisionEl};
        if (MathExtension::RollChance(bombChance)) return {LootType::Bomb, config.Swat6_BoxHitDmgMul / 100};
        return {LootType::Ice, config.TimeIceProvisionEl};
    }
};
COMPONENT(Swat6Ability);

// Increases the hero's damage and size as the hero loses health.
class Thor6Ability : public AbstractSetEquipmentAbility {
    void Apply() override { RunAbilityRoutine(CalculateBuffHero()); }

    // Keeps the boosts up to date.
    Routine CalculateBuffHero() {
        ScopedHold damageBoost, sizeBoost;
        int currentBoostSteps = 0;
        for (;;) {
            const int boostSteps = GetBoostSteps();
            if (boostSteps != currentBoostSteps) {
                currentBoostSteps = boostSteps;
                damageBoost.Release();  // the new boost is a share of the damage without the previous boost
                damageBoost = BoostDamage(boostSteps);
                sizeBoost.Release();
                sizeBoost = BoostSize(boostSteps);
            }
            co_await NextStep();
        }
    }

    // Returns the number of boost steps for the health that the hero has lost.
    int GetBoostSteps() const {
        const int lostPercentage = int((1 - hero->Hp / hero->MaxHp) * 100);
        const int percentagePerStep = int(Tuning().Thor6_AmountHpLoss);  // 0 = no boost
        return percentagePerStep == 0 ? 0 : lostPercentage / percentagePerStep;
    }

    ScopedHold BoostDamage(int boostSteps) const {
        return hero->Dmg.AddTemporarily(hero->Dmg * Tuning().Thor6_AmountDmgIncrease / 100 * float(boostSteps));
    }
    ScopedHold BoostSize(int boostSteps) const {
        const float sizePerStep = Tuning().Thor6_AmountSizeIncrease / 100;
        return hero->AddSizeBonus(sizePerStep * float(boostSteps));
    }
};
COMPONENT(Thor6Ability);

// Heals the hero after a certain number of killed enemies.
class Bat6Ability : public AbstractSetEquipmentAbility {
    void OnWake() override { Listen(On::DieEnemy, &Bat6Ability::OnDieEnemy); }
    void OnDieEnemy() {
        enemyCount++;
        bool hasKilledEnough = float(enemyCount) >= Tuning().Bat6_AmountEnemyDefeat;
        if (!hasKilledEnough) return;
        enemyCount = 0;
        if (!hero->IsDead()) hero->Heal(hero->MaxHp * Tuning().Bat6_AmountHeal / 100);
    }
    int enemyCount = 0;
};
COMPONENT(Bat6Ability);
}  // namespace
