// How heroes become the titan. If a hero kills the titan, this hero is the next titan. If the titan dies in another
// way, a random hero is. The previous titan is an ordinary hero again after OnHeroDying(), see Hero::EndTitanForm().
// TitanScore.cpp counts the points.
#include "framework/Draws.h"
#include "modes/titan/TitanGameManager.h"
#include "save/MissionManager.h"

namespace {
// Makes the hero immune. The shield shows the immunity, and is so strong that no hit can break it before its end.
void ProtectHero(Hero& hero) {
    constexpr float shieldHealthFactor = 10000;  // multiple of the hero's health
    const float duration = float(Base::TitanConfig().ImmuneTime);
    hero.StartImmunity(duration);
    hero.CreateShield(shieldHealthFactor, duration);
}
}  // namespace

Hero* TitanGameManager::GetTitan() const {
    for (Hero* hero : GetHeroes())
        if (hero->IsTitan && !hero->IsDead()) return hero;
    return nullptr;
}

void TitanGameManager::SetTitan(Hero& hero) {
    hero.BecomeTitan();
    for (auto& [anyHero, record] : records) record.Streak = 0;  // streaks count only the kills of the current titan
    if (hero.IsPlayer) MissionManager::AddBecomeTitan();
    ProtectLivingHeroes();
    ColorNamesAboveHeroes(/*titan=*/hero);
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
    const bool canKillerBecomeTitan = wasKilledByOtherHero && !killer->IsDead();
    Hero* newTitan = canKillerBecomeTitan ? killer : PickRandomLivingHero();  // the old titan already counts as dead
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
