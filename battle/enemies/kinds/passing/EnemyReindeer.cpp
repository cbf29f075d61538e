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
        if (lastHp <= 0) lastHp = healthAtLastDrop = MaxHp;
        SetHp(lastHp);
    }

protected:
    void OnDamaged() override {
        lastHp = Hp;
        const GameConfig& config = Tuning();
        float lostShare = (healthAtLastDrop - Hp) / MaxHp;
        if (lostShare * 100 < config.EnemyReindeer_HealthLoss_AmountHealthLossToDropGift) return;
        healthAtLastDrop = Hp;
        constexpr float dropRadius = 5;
        LootData gift(LootType::ChristmasBox, config.Christmas_ReindeerDropBoxMul * config.Christmas_DropChristmasBox);
        for (int i = 0; i < config.EnemyReindeer_AmountDropGift; i++)
            BattleRules::GetCurrent().DropLoot(gift, GetFreePositionAround(Position(), dropRadius));
    }
    Routine PlaySpawnAnimation() override {
        const GameConfig& config = Tuning();
        float offsetX = config.Christmas_ReindeerSpawnOffsetX;
        Vec heightRange = config.Christmas_ReindeerSpawnRadius;
        PlaceBesideHero(MathExtension::RandomBool() ? offsetX : -offsetX,
                        float(MathExtension::Random(int(heightRange.X), int(heightRange.Y))));
        StartFighting();
        co_return;
    }
    Routine RunPastHero() override {
        const GameConfig& config = Tuning();
        SetStatus(HumanStatus::Move);
        float elapsed = 0;  // seconds of movement
        while (elapsed <= config.EnemyReindeer_MaxTimePlayerCanFollowEnemy &&
               Distance(Position(), GetHeroPosition()) <= config.EnemyReindeer_MaxDistancePlayerCanFollowEnemy) {
            StepForward();
            if (CanAct()) elapsed += Time::Delta();
            co_await NextStep();
        }
        EndLifeWithoutKill("Disappear");
    }

private:
    float lastHp = -1, healthAtLastDrop = 0;
};
COMPONENT(EnemyReindeer, Enemy)
