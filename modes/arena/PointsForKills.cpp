// How heroes earn and lose points in the arena. The points decide the ranking, and heroes with a high rank get bonuses.
#include "battle/enemies/EnemyDieData.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "modes/arena/Contender.h"
#include "modes/arena/LostPoints.h"
#include "modes/arena/PvpGameManager.h"
#include "save/Tuning.h"

namespace {
const TopPvPEntity& GetBonus(const Hero& hero) { return hero.GetComponent<Contender>()->GetRankBonuses(); }

LostPoints::FightType GetFightType(const Hero& killer, const HeroDieData& death) {
    if (death.Auto) return LostPoints::FightType::Simulated;
    if (killer.IsPlayer) return LostPoints::FightType::PlayerWins;
    return death.Victim->IsPlayer ? LostPoints::FightType::PlayerLoses : LostPoints::FightType::AmongBots;
}
}  // namespace

void PvpGameManager::AddPoints(Hero& hero, int points) {
    if (IsOver()) return;
    hero.GetComponent<Contender>()->IncreasePoint(points);
    CalculateRank();
}

void PvpGameManager::AddAndShowPoints(Hero& hero, int points, Point textPosition) {
    if (IsOver()) return;
    AddPoints(hero, points);
    if (!hero.IsPlayer) return;
    Object& pointText = Pool::Spawn(*txtExp, World::GetScene());
    pointText.SetWorldPosition(textPosition);
    pointText.FindComponentInChildren<Text>()->SetText("+" + std::to_string(points));
}

void PvpGameManager::OnEnemyKilled(const EnemyDieData& death) {
    auto* killer = dynamic_cast<Hero*>(death.Agent.Get());
    if (!killer) return;
    const TopPvPEntity& rankBonus = GetBonus(*killer);
    const int points = RoundHalfToEven((1 + rankBonus.BonusExp) * float(Base::Enemy[death.Id].ExpPvp));
    AddAndShowPoints(*killer, points, death.Position);
    const bool dropsHealth = MathExtension::RollChance(rankBonus.BonusDropHp + Tuning().RateDropKillEnemyPvp);
    if (dropsHealth) DropHealthPickup(death.Position);
}

void PvpGameManager::DropHealthPickup(Point position) {
    const LootData health(LootType::Hp, Tuning().PerHpDropKillEnemyPvp);
    DropLoot(health, position, {.Offset = DropMotion::NoOffset});
}

void PvpGameManager::OnHeroKilled(Hero& killer, const HeroDieData& death) {
    if (IsOver()) return;
    const LostPoints lostPoints = LostPoints::Calculate(death.Victim->Points, GetFightType(killer, death));
    death.Victim->GetComponent<Contender>()->DecreasePoint(lostPoints.Total);
    AddAndShowPoints(killer, Tuning().ExpKillHero, death.Position);
    if (lostPoints.GivenToKiller > 0) AddPoints(killer, lostPoints.GivenToKiller);
    DropStars(death.Position, lostPoints.DroppedAsStars);
}

void PvpGameManager::DropStars(Point position, int totalPoints) {
    const int maxStarCount = MathExtension::Random(int(Tuning().NumberStar.X), int(Tuning().NumberStar.Y));
    for (int starPoints : LostPoints::SplitPointsAcrossStars(totalPoints, maxStarCount))
        DropLoot({LootType::Star, starPoints}, position, {.Lifetime = Tuning().ExitTimeStar});
}

float PvpGameManager::GetDamageTaken(const Hero& hero, const DamageData& damage) {
    return FreeForAll::GetDamageTaken(hero, damage) * (1 + GetBonus(hero).BonusHit);
}
