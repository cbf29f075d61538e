#include "battle/enemies/kinds/passing/PassingEnemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/RandomPositions.h"
#include "content/Loot.h"
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// A reindeer that runs past the hero and drops gifts when it loses health. It escapes after a while and comes back
// later with its remaining health. Only after a kill, the next reindeer has full health.
//
// There is only one reindeer at a time. Between two appearances, its object waits in the pool and keeps its members.
class EnemyReindeer : public PassingEnemy {
public:
    void StartNewLife() override {
        PassingEnemy::StartNewLife();
        if (!healthOfSurvivor) healthOfSurvivor = healthAtLastDrop = MaxHp;
        SetHp(*healthOfSurvivor);
    }

protected:
    // Drops gifts once, however strong the hit was.
    void OnDamaged() override {
        healthOfSurvivor = IsDead() ? std::nullopt : std::optional(Hp);
        const float lossPerDrop = Tuning().EnemyReindeer_HealthLoss_AmountHealthLossToDropGift;  // percent
        const float lostHealthPercent = (healthAtLastDrop - Hp) / MaxHp * 100;
        if (lostHealthPercent < lossPerDrop) return;
        healthAtLastDrop = Hp;
        DropGifts();
    }

    // Instead of an animation, the reindeer appears at once on one side of the hero, and faces the hero.
    Routine PlaySpawnAnimation() override {
        const float distanceX = Tuning().Christmas_ReindeerSpawnOffsetX;
        const auto [minOffsetY, maxOffsetY] = Tuning().Christmas_ReindeerSpawnRadius;
        const float offsetX = MathExtension::RandomBool() ? distanceX : -distanceX;
        const int offsetY = MathExtension::Random(int(minOffsetY), int(maxOffsetY));
        PlaceBesideHero(offsetX, float(offsetY));
        StartFighting();
        co_return;
    }

    // Runs straight ahead, past the hero, until it has escaped.
    Routine RunPastHero() override {
        SetStatus(HumanStatus::Move);
        float runningTime = 0;  // seconds, without the time in which the reindeer is frozen or stunned
        while (!HasEscaped(runningTime)) {
            if (CanAct()) {
                StepForward();
                runningTime += Time::Delta();
            }
            co_await NextStep();
        }
        EscapeOrExplode(/*animation=*/"Disappear");
    }

private:
    // The reindeer escapes after a certain time or distance.
    bool HasEscaped(float runningTime) const {
        const float maxTime = Tuning().EnemyReindeer_MaxTimePlayerCanFollowEnemy;
        const float maxDistance = Tuning().EnemyReindeer_MaxDistancePlayerCanFollowEnemy;
        return runningTime > maxTime || Distance(Position(), GetHeroPosition()) > maxDistance;
    }

    void DropGifts() {
        constexpr float dropRadius = 5;
        const int boxesPerGift = Tuning().Christmas_ReindeerDropBoxMul * Tuning().Christmas_DropChristmasBox;
        const LootData gift(LootType::ChristmasBox, boxesPerGift);
        for (int i = 0; i < Tuning().EnemyReindeer_AmountDropGift; i++)
            BattleRules::GetCurrent().DropLoot(gift, GetFreePositionAround(Position(), dropRadius));
    }

    // These values outlast an escape.
    std::optional<float> healthOfSurvivor;  // nullopt = the previous reindeer was killed, or there was none
    float healthAtLastDrop = 0;
};
COMPONENT(EnemyReindeer, Enemy);  // inherits its fields, because PassingEnemy has none
