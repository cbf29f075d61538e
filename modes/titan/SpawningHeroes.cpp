// Creates the heroes of a titan battle. All bots are about as strong as the player.
#include "framework/Draws.h"
#include "modes/titan/TitanGameManager.h"
#include "save/Tuning.h"

namespace {
// Returns one of two values: slightly more or slightly less than the player's health.
float RollHealthNear(float playerHealth) {
    const float difference = playerHealth * Base::TitanConfig().BattleHpBotDiffMain / 100;
    const bool isStrongerThanPlayer = MathExtension::RandomBool();  // true with a probability of 1/3
    return isStrongerThanPlayer ? playerHealth + difference : playerHealth - difference;
}

float RollDamageNear(float playerDamage) {
    const float maxDifference = playerDamage * Base::TitanConfig().BattleDmgBotDiffMain / 100;
    return MathExtension::Random(playerDamage - maxDifference, playerDamage + maxDifference);
}

// Replaces the bot's health and damage with values close to the player's strength.
HeroPvpData MatchPlayerStrength(HeroPvpData bot) {
    const Player& player = *GetPlayer();
    bot.Hp = int(RollHealthNear(player.MaxHp));
    bot.Damage = int(RollDamageNear(player.Dmg));
    return bot;
}
}  // namespace

void TitanGameManager::SpawnHeroes() {
    SpawnPlayerHero();
    SpawnOpponents();
    for (const Hero* hero : GetHeroes()) records.emplace(hero, TitanDataHeroBattle());
    for (Bot* bot : GetBots()) PickRandomAbilities(*bot);
}

void TitanGameManager::SpawnPlayerHero() {
    constexpr int startIndex = 0, nameColorIndex = 0;
    AddHeroToRanking(SpawnPlayer(GetStartPosition(startIndex), nameColorIndex, StartAbilities::HeroAbility));
}

void TitanGameManager::SpawnOpponents() {
    int startIndex = 1;  // the player has the first start position
    for (const HeroPvpData& opponent : FillMissingOpponents(Live::ZoneTitan.HeroPvpDatas)) {
        SpawnOpponent(opponent, startIndex);
        startIndex++;
    }
}

void TitanGameManager::SpawnOpponent(const HeroPvpData& opponent, int startPositionIndex) {
    const int nameColorIndex = startPositionIndex;
    Bot& bot = SpawnBot(MatchPlayerStrength(opponent), GetStartPosition(startPositionIndex), nameColorIndex);
    bot.nameHero->Tint = GetNameColor(bot);
    AddHeroToRanking(bot);
}

// Lets a bot pick random abilities. Afterwards, all abilities of the bot act at three times their level.
void TitanGameManager::PickRandomAbilities(Bot& bot) {
    for (int i = 0; i < Base::TitanConfig().BotAmountAbilities; i++) {
        const AbilityEntity* pickedAbility = bot.LearnRandomAbility(Tuning().ListIdAbilityTournament);
        // The start abilities already act at twice their level.
        if (pickedAbility) bot.LearntAbilities.BonusLevels[pickedAbility->Index]++;
    }
    bot.LearntAbilities.AddCurrentLevelsAsBonus();
}
