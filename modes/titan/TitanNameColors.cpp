// The colors of the heroes' names in the titan battle.
#include "modes/titan/TitanGameManager.h"

namespace {
constexpr Color neutralColor{1, 1, 1}, enemyColor{1, .42f, .37f}, playerColor{.55f, .92f, .35f};

// Returns the color of the name above a hero. The names of the player's enemies are red.
Color GetFighterNameColor(const Hero& hero, const Hero& titan) {
    if (hero.IsPlayer) return titan.IsPlayer ? neutralColor : playerColor;
    const bool isEnemyOfPlayer = titan.IsPlayer || &hero == &titan;
    return isEnemyOfPlayer ? enemyColor : neutralColor;
}
}  // namespace

void TitanGameManager::ColorNamesAboveHeroes(const Hero& titan) {
    for (Hero* hero : GetHeroes()) hero->nameHero->Tint = GetFighterNameColor(*hero, titan);
}

// Returns the color of a hero's name in the ranking, which does not show who is an enemy.
Color TitanGameManager::GetNameColor(const Hero& hero) const { return hero.IsPlayer ? playerColor : neutralColor; }
