#include "battle/enemies/kinds/passing/PassingEnemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/RandomPositions.h"
#include "content/Loot.h"
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// Pulls a sleigh of gifts: some fall for each tenth of its health. It gets away in the end, and may come again with its
// wounds.
class EnemyReindeer : public PassingEnemy {
public:
    void Set() override {
        Enemy::Set();
        if (lastHp <= 0) lastHp = lastHealthToDropGift = MaxHp;
        SetHp(lastHp);
    }

protected:
    void OnDamaged() override {
        lastHp = Hp;
        const GameConfig& t = Tuning();
        float lost = (lastHealthToDropGift - Hp) / MaxHp;
        if (lost * 100 < t.EnemyReindeer_HealthLoss_AmountHealthLossToDropGift) return;
        lastHealthToDropGift = Hp;
        constexpr float scattered = 5;
        LootData gift(LootType::ChristmasBox, t.Christmas_ReindeerDropBoxMul * t.Christmas_DropChristmasBox);
        for (int i = 0; i < t.EnemyReindeer_AmountDropGift; i++)
            BattleRules::S().DropLoot(gift, GetFreePositionAround(Position(), scattered));
    }
    Routine Appear() override {
        const GameConfig& t = Tuning();
        float aside = t.Christmas_ReindeerSpawnOffsetX;
        Vec height = t.Christmas_ReindeerSpawnRadius;
        PlaceBesideHero(MathExtension::RandomBool() ? aside : -aside,
                        float(MathExtension::Random(int(height.X), int(height.Y))));
        StartFighting();
        co_return;
    }
    Routine RunPastHero() override {
        const GameConfig& t = Tuning();
        SetStatus(HumanStatus::Move);
        float ran = 0;  // seconds
        while (ran <= t.EnemyReindeer_MaxTimePlayerCanFollowEnemy &&
               Distance(Position(), GetHeroPosition()) <= t.EnemyReindeer_MaxDistancePlayerCanFollowEnemy) {
            StepAhead();
            if (CanAct()) ran += Time::Delta();
            co_await NextStep();
        }
        EndOwnLife("Disappear");
    }

private:
    float lastHp = -1, lastHealthToDropGift = 0;
};
COMPONENT(EnemyReindeer, Enemy)
