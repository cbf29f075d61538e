// How heroes become the titan, and score as the titan or against the titan. The hero that kills the titan is the next
// one.
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "modes/titan/TitanGameManager.h"
#include "save/MissionManager.h"

namespace {
// Colors of the heroes' names.
constexpr Color neutralColor{1, 1, 1}, enemyColor{1, .42f, .37f}, playerColor{.55f, .92f, .35f};

void ProtectHero(Hero& hero) {
    constexpr float shieldHealthFactor = 10000;  // multiple of the hero's health
    const float duration = float(Base::TitanConfig().ImmuneTime);
    hero.StartImmunity(duration);
    hero.CreateShield(shieldHealthFactor, duration);
}

void HealTitan(Hero& titan) {
    titan.Heal(titan.MaxHp * Base::TitanConfig().GiantHealHpAfterKillHero / 100);
    Pool::Spawn(*titan.effHp, *titan.content);
    On::TitanHeal.Post(titan);
}
}  // namespace

Hero* TitanGameManager::GetTitan() const {
    for (Hero* hero : GetHeroes())
        if (hero->IsTitan && !hero->IsDead()) return hero;
    return nullptr;
}

void TitanGameManager::SetTitan(Hero& hero) {
    hero.BecomeTitan();
    records[&hero].Streak = 0;
    if (hero.IsPlayer) MissionManager::AddBecomeTitan();
    MakeAllHeroesImmune();
    UpdateNameColors();
    On::TitanShowTextBecomeTitan.Post(hero);
    On::TitanSetNewTitan.Post(hero);
}

void TitanGameManager::MakeAllHeroesImmune() {
    for (Hero* hero : GetHeroes())
        if (!hero->IsDead()) ProtectHero(*hero);
}

void TitanGameManager::OnHeroDying(Hero& hero, Human* source) {
    if (IsOver()) return;
    auto* killer = dynamic_cast<Hero*>(source);
    if (hero.IsTitan) OnTitanKilled(hero, killer);
    else OnOrdinaryHeroKilled(killer);
}

void TitanGameManager::OnTitanKilled(Hero& titan, Hero* killer) {
    records[&titan].Streak = 0;
    const bool canKillerBecomeTitan = killer && !killer->IsDead();
    Hero* newTitan = canKillerBecomeTitan ? killer : GetHeroIsAlive();
    if (newTitan) SetTitan(*newTitan);
    const bool wasKilledByOtherHero = killer && killer != &titan;
    if (wasKilledByOtherHero) CountKilledTitan(*killer);
    On::TitanTitanDie.Post(killer);
}

// Returns a random hero that is alive, or nullptr if all heroes are dead.
Hero* TitanGameManager::GetHeroIsAlive() const {
    std::vector<Hero*> livingHeroes = GetHeroes();
    std::erase_if(livingHeroes, [](const Hero* hero) { return hero->IsDead(); });
    return MathExtension::Random(livingHeroes);
}

// If all heroes were dead, the first revived hero becomes the titan.
void TitanGameManager::OnHeroRevived(Hero& hero) {
    if (!GetTitan() && !IsOver()) SetTitan(hero);
}

void TitanGameManager::OnOrdinaryHeroKilled(Hero* killer) {
    const bool wasKilledByTitan = killer && killer->IsTitan;
    if (wasKilledByTitan) CountKillByTitan(*killer);
    On::TitanHeroDie.Post(killer);
}

void TitanGameManager::CountKilledTitan(Hero& killer) {
    records[&killer].KillTitan++;
    if (killer.IsPlayer) MissionManager::AddKillTitanByPlayer();
    UpdatePoints(killer);
}

// Counts a hero that the titan has killed. Heals the titan after a certain number of kills.
void TitanGameManager::CountKillByTitan(Hero& titan) {
    TitanDataHeroBattle& record = records[&titan];
    const bool earnsHealing = record.GetKillsUntilHeal() == 1;
    record.KillHero++;
    record.Streak++;
    if (titan.IsPlayer) MissionManager::AddKillPlayerByTitan();
    UpdatePoints(titan);
    if (earnsHealing) HealTitan(titan);
}

// Sets the streak to the number of heroes that the killer has killed as the titan. Other kills do not count.
void TitanGameManager::OnHeroKilled(Hero& killer, const HeroDieData&) { killer.Streak = records[&killer].Streak; }

void TitanGameManager::UpdatePoints(Hero& hero) {
    hero.Points = records[&hero].Score();
    CalculateRank();
}

Color TitanGameManager::GetNameColor(const Hero& hero) const { return hero.IsPlayer ? playerColor : neutralColor; }

// Shows the names of the player's enemies in red.
void TitanGameManager::UpdateNameColors() {
    const Hero* titan = GetTitan();
    for (Hero* hero : GetHeroes()) {
        const bool isEnemyOfPlayer = !hero->IsPlayer && (hero == titan || titan->IsPlayer);
        hero->nameHero->Tint = isEnemyOfPlayer ? enemyColor : neutralColor;
    }
    if (!titan->IsPlayer) GetPlayer()->nameHero->Tint = playerColor;
}
