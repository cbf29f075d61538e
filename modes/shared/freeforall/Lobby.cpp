// Generates the opponents of free-for-all battles. Their strength depends on the player's points. Each opponent has
// another name than the player and the opponents before, and another hero if it does not use the default hero.
#include "modes/shared/freeforall/Lobby.h"

#include "content/arena/Bot.h"
#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "framework/Draws.h"
#include "save/player/Hero.h"
#include "save/player/User.h"

using MathExtension::Random;
using MathExtension::RandomInRange;

namespace {
// Returns a random name that neither the player nor another opponent has.
std::string PickRandomUnusedName(const std::vector<HeroPvpData>& opponents) {
    std::vector<std::string> unusedNames;
    for (const BotNameEntity& row : Base::BotName) {
        const bool isPlayerName = row.BotName == Save::User.name;
        const bool isOpponentName = std::ranges::count(opponents, row.BotName, &HeroPvpData::Name) > 0;
        if (!isPlayerName && !isOpponentName) unusedNames.push_back(row.BotName);
    }
    return Random(unusedNames);
}

// Returns a random hero that neither the player nor another opponent uses.
int PickRandomUnusedHero(const std::vector<HeroPvpData>& opponents) {
    std::vector<int> unusedHeroes;
    for (const HeroEntity& hero : Base::Hero) {
        const bool isPlayerHero = hero.Id == Save::Hero.SelectedHero();
        const bool isOpponentHero = std::ranges::count(opponents, hero.Id, &HeroPvpData::IdHero) > 0;
        if (!isPlayerHero && !isOpponentHero) unusedHeroes.push_back(hero.Id);
    }
    return Random(unusedHeroes);
}

int PickHero(float chanceOfRandomHero, const std::vector<HeroPvpData>& opponents) {
    constexpr int defaultHeroId = 0;
    const bool isRandomHero = RandomInRange(chanceOfRandomHero);
    return isRandomHero ? PickRandomUnusedHero(opponents) : defaultHeroId;
}

int PickPet(float petChance) {
    const bool hasPet = RandomInRange(petChance);
    return hasPet ? Random(Base::Pet).Id : HeroSave::NoPet;
}

int RollPower(const RankPvPEntity& rank) { return Random(rank.PowerRangeMin, rank.PowerRangeMax); }

HeroPvpData GenerateOpponent(const RankPvPEntity& rank, float chanceOfRandomHero,
                             const std::vector<HeroPvpData>& existingOpponents) {
    constexpr int noWeapon = -1;
    return {.IdHero = PickHero(chanceOfRandomHero, existingOpponents),
            .Name = PickRandomUnusedName(existingOpponents),
            .Hp = Random(rank.HpMin, rank.HpMax),
            .Damage = Random(rank.DamageMin, rank.DamageMax),
            .NumAbility = Random(rank.CountAbilityMin, rank.CountAbilityMax),
            .PowerRange = RollPower(rank),
            .IdPet = PickPet(rank.petChance),
            .MainWeaponId = noWeapon};
}
}  // namespace

HeroPvpData Lobby::GetHeroData(int playerPoints, const std::vector<HeroPvpData>& existingOpponents,
                               std::optional<float> chanceOfRandomHero) {
    const RankPvPEntity& rank = Base::GetRankForPoints(playerPoints);
    return GenerateOpponent(rank, chanceOfRandomHero.value_or(rank.HeroChance), existingOpponents);
}
