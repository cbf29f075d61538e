// How heroes score in the titan battle. The titan scores by killing heroes, and the others by killing the titan.
#include "engine/world/Pool.h"
#include "modes/titan/TitanGameManager.h"
#include "save/MissionManager.h"

namespace {
void HealTitan(Hero& titan) {
    titan.Heal(titan.MaxHp * Base::TitanConfig().GiantHealHpAfterKillHero / 100);
    Pool::Spawn(*titan.effHp, *titan.content);
    On::TitanHeal.Post(titan);
}
}  // namespace

void TitanGameManager::CountKilledTitan(Hero& killer) {
    records[&killer].KillTitan++;
    if (killer.IsPlayer) MissionManager::AddKillTitanByPlayer();
    UpdatePoints(killer);
}

void TitanGameManager::CountKillByTitan(Hero& titan) {
    TitanDataHeroBattle& record = records[&titan];
    record.KillHero++;
    record.Streak++;
    if (titan.IsPlayer) MissionManager::AddKillPlayerByTitan();
    UpdatePoints(titan);
    if (record.HasJustEarnedHealing()) HealTitan(titan);
}

// Each hero has a streak of kills, which the game announces. In this battle, it contains only kills as the titan.
void TitanGameManager::OnHeroKilled(Hero& killer, const HeroDieData&) { killer.Streak = records[&killer].Streak; }

void TitanGameManager::UpdatePoints(Hero& hero) {
    hero.Points = records[&hero].Score();
    CalculateRank();
}
