// Creates the heroes of battles outside of the campaign: the player and the bots.
#include "battle/abilities/ApplyAbility.h"
#include "content/arena/Arena.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "modes/shared/PlayerName.h"
#include "modes/shared/SideBattle.h"
#include "save/events/Tournament.h"

namespace {
// Returns a random bot type. The probabilities depend on the player's tournament points.
BotType PickRandomBotType() {
    const RankPvPEntity& playerRank = Base::GetRankForPoints(Save::Tournament.Point);
    return BotType(playerRank.TypeChance.PickRandomIndex());
}

template <class HeroClass>
HeroClass& CreateHero(const Template& heroTemplate, Point position) {
    Object& hero = heroTemplate.Instantiate(World::GetScene());
    hero.SetWorldPosition(position);
    return *hero.GetComponent<HeroClass>();
}
}  // namespace

Point SideBattle::GetStartPosition(int heroIndex) const {
    auto& positions = posHeroes->Children();
    return positions[size_t(heroIndex) % positions.size()]->WorldPosition();
}

Player& SideBattle::SpawnPlayer(Point position, int nameColorIndex, StartAbilities startAbilities) {
    auto& player = CreateHero<Player>(*playerPrb, position);
    player.Name = GetPlayerName();
    player.NameColorIndex = nameColorIndex;
    player.Set();  // loads the stats and the appearance, which depend on the members above
    player.LearnStartAbilities(startAbilities == StartAbilities::HeroAndWeaponAbility);
    if (DoublesStartAbilities) player.LearntAbilities.AddCurrentLevelsAsBonus();
    Camera::GetCurrent()->Follow(player.Owner());
    return player;
}

Bot& SideBattle::SpawnBot(const HeroPvpData& heroData, Point position, int nameColorIndex,
                          StartAbilities startAbilities) {
    BotTactics& tacticsOfThisMode = *this;
    auto& bot = CreateHero<Bot>(*botPrb, position);
    bot.PvpInfo = heroData;
    bot.Type = PickRandomBotType();
    bot.Tactics = &tacticsOfThisMode;
    bot.NameColorIndex = nameColorIndex;
    bot.Set();  // loads the stats and the appearance, which depend on the members above
    const bool hasWeaponAbility = startAbilities == StartAbilities::HeroAndWeaponAbility;
    bot.GetComponent<ApplyAbility>()->ApplySkill(hasWeaponAbility ? bot.PvpInfo.MainWeaponId : ApplyAbility::NoWeapon);
    if (DoublesStartAbilities) bot.LearntAbilities.AddCurrentLevelsAsBonus();
    bots.push_back(&bot);
    return bot;
}

void SideBattle::PickAbilityForEachBot(const std::vector<int>& abilityIndices) {
    for (Bot* bot : bots) bot->LearnRandomAbility(abilityIndices);
}
