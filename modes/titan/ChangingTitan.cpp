// How heroes become the titan, and score as the titan or against the titan. If a hero kills the titan, this hero is the
// next titan. If the titan dies in another way, a random hero is. The battle calls OnHeroDying() and then
// OnHeroKilled() at each death, and OnHeroRevived() some seconds later.
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "modes/titan/TitanGameManager.h"
#include "save/MissionManager.h"

namespace {
// Colors of the heroes' names.
constexpr Color neutralColor{1, 1, 1}, enemyColor{1, .42f, .37f}, playerColor{.55f, .92f, .35f};

// Returns the color of the name above a hero. The names of the player's enemies are red.
Color GetFighterNameColor(const Hero& hero, const Hero& titan) {
    if (hero.IsPlayer) return titan.IsPlayer ? neutralColor : playerColor;
    const bool isEnemyOfPlayer = titan.IsPlayer || &hero == &titan;
    return isEnemyOfPlayer ? enemyColor : neutralColor;
}

// Makes the hero immune. The shield shows the immunity, and is so strong that no hit can break it before its end.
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

// Returns the color of a hero's name in the ranking, which does not show who is an enemy.
Color TitanGameManager::GetNameColor(const Hero& hero) const { return hero.IsPlayer ? playerColor : neutralColor; }

Hero* TitanGameManager::GetTitan() const {
    for (Hero* hero : GetHeroes())
        if (hero->IsTitan && !hero->IsDead()) return hero;
    return nullptr;
}

void TitanGameManager::SetTitan(Hero& hero) {
    hero.BecomeTitan();
    records[&hero].Streak = 0;
    if (hero.IsPlayer) MissionManager::AddBecomeTitan();
    ProtectLivingHeroes();
    for (Hero* other : GetHeroes()) other->nameHero->Tint = GetFighterNameColor(*other, /*titan=*/hero);
    On::TitanShowTextBecomeTitan.Post(hero);
    On::TitanSetNewTitan.Post(hero);
}

void TitanGameManager::ProtectLivingHeroes() {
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
    const bool wasKilledByOtherHero = killer && killer != &titan;
    if (wasKilledByOtherHero) CountKilledTitan(*killer);
    records[&titan].Streak = 0;
    const bool canKillerBecomeTitan = killer && !killer->IsDead();
    Hero* newTitan = canKillerBecomeTitan ? killer : PickRandomLivingHero();
    if (newTitan) SetTitan(*newTitan);
    On::TitanTitanDie.Post(killer);
}

// Returns nullptr if all heroes are dead.
Hero* TitanGameManager::PickRandomLivingHero() const {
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

void TitanGameManager::CountKillByTitan(Hero& titan) {
    TitanDataHeroBattle& record = records[&titan];
    record.KillHero++;
    record.Streak++;
    if (titan.IsPlayer) MissionManager::AddKillPlayerByTitan();
    UpdatePoints(titan);
    if (record.HasJustEarnedHealing()) HealTitan(titan);
}

// Sets the streak to the number of heroes that the killer has killed as the titan. Other kills do not count.
void TitanGameManager::OnHeroKilled(Hero& killer, const HeroDieData&) { killer.Streak = records[&killer].Streak; }

void TitanGameManager::UpdatePoints(Hero& hero) {
    hero.Points = records[&hero].Score();
    CalculateRank();
}
