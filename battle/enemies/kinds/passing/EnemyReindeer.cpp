#include "battle/enemies/kinds/passing/PassingEnemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/RandomPositions.h"
#include "content/Loot.h"
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// A reindeer that drops gifts when it loses health, and escapes after a while. Its remaining health carries over to its
// next appearance.
class EnemyReindeer : public PassingEnemy {
public:
    void Set() override {
        Enemy::Set();
        const bool isFirstAppearance = remainingHealth <= 0;
        if (isFirstAppearance) {
            remainingHealth = MaxHp;
            healthAtLastDrop = MaxHp;
        }
        SetHp(remainingHealth);
    }

protected:
    void OnDamaged() override {
        remainingHealth = Hp;
        const float lostHealthPercent = (healthAtLastDrop - Hp) / MaxHp * 100;
        if (lostHealthPercent < Tuning().EnemyReindeer_HealthLoss_AmountHealthLossToDropGift) return;
        healthAtLastDrop = Hp;
        DropGifts();
    }
    Routine PlaySpawnAnimation() override {
        const float distanceX = Tuning().Christmas_ReindeerSpawnOffsetX;
        const auto [minOffsetY, maxOffsetY] = Tuning().Christmas_ReindeerSpawnRadius;
        const float offsetX = MathExtension::RandomBool() ? distanceX : -distanceX;
        const int offsetY = MathExtension::Random(int(minOffsetY), int(maxOffsetY));
        PlaceBesideHero(offsetX, float(offsetY));
        StartFighting();
        co_return;
    }
    Routine RunPastHero() override {
        SetStatus(HumanStatus::Move);
        float runningTime = 0;  // seconds
        while (!HasEscaped(runningTime)) {
            if (CanAct()) {
                StepForward();
                runningTime += Time::Delta();
            }
            co_await NextStep();
        }
        EscapeOrExplode("Disappear");
    }

private:
    // The reindeer escapes after a certain time or distance.
    bool HasEscaped(float runningTime) const {
        return runningTime > Tuning().EnemyReindeer_MaxTimePlayerCanFollowEnemy ||
               Distance(Position(), GetHeroPosition()) > Tuning().EnemyReindeer_MaxDistancePlayerCanFollowEnemy;
    }

    void DropGifts() {
        constexpr float dropRadius = 5;
        const int boxesPerGift = Tuning().Christmas_ReindeerDropBoxMul * Tuning().Christmas_DropChristmasBox;
        const LootData gift(LootType::ChristmasBox, boxesPerGift);
        for (int i = 0; i < Tuning().EnemyReindeer_AmountDropGift; i++)
            BattleRules::GetCurrent().DropLoot(gift, GetFreePositionAround(Position(), dropRadius));
    }

    float remainingHealth = -1;  // -1 before the first appearance
    float healthAtLastDrop = 0;
};
COMPONENT(EnemyReindeer, Enemy);
