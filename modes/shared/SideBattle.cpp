// What all battles outside of the campaign have in common. Their PlayBattle() describes the course of a battle.
#include "modes/shared/SideBattle.h"

#include "battle/abilities/ApplyAbility.h"
#include "content/arena/Arena.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "framework/Constant.h"
#include "modes/shared/PlayerName.h"
#include "modes/shared/SideScene.h"
#include "panels/dialogs/UILoading.h"
#include "save/DatasaveManager.h"
#include "save/events/Tournament.h"

namespace {
Ref<SideBattle> current;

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

SideBattle* SideBattle::GetCurrent() { return current; }

void SideBattle::InitBattle(GameMode mode, AbilityTable& abilityTable) {
    BattleRules::OnWake();
    current = this;
    GameManager::MenuTabAfterBattle = mode;
    Abilities = &abilityTable;
    SetDefaultRules();
    Listen(On::Surrender, &SideBattle::ReturnToMenu);
    Listen(On::DieEnemy, &SideBattle::NotifyAbilitiesOfKill);
}

void SideBattle::SetDefaultRules() {
    HasSmallBattlefield = true;
    OffersAbilitiesOfUltimates = true;
    SavesRun = false;
    CanReplay = false;
    DropsLoot = false;
    GrantsMoney = false;
    HasLevelUps = false;
    ShowsLearntAbilities = false;
    UltimateNeedsSupportAbility = false;
}

// Posts On::KillEnemy for abilities that react to kills. In the campaign, ZoneLevels posts this event instead.
void SideBattle::NotifyAbilitiesOfKill(const EnemyDieData& death) { On::KillEnemy.Post(death); }

void SideBattle::OnStart() {
    Sound::PlayMusic(Music);
    GetPanel<UIPickBatch>().OnPicked.Connect(*this, &SideBattle::OnCardPicked);
    Run(course, PlayBattle());
}

void SideBattle::OnDestroy() { DatasaveManager::Save(); }

Point SideBattle::GetStartPosition(int heroIndex) const {
    auto& positions = posHeroes->Children();
    return positions[size_t(heroIndex) % positions.size()]->WorldPosition();
}

Player& SideBattle::SpawnPlayer(Point position, int nameColorIndex, StartAbilities startAbilities) {
    auto& player = CreateHero<Player>(*playerPrb, position);
    player.Name = GetPlayerName();
    player.NameColorIndex = nameColorIndex;
    player.StartNewLife();  // loads the stats and the appearance, which depend on the members above
    LearnStartAbilities(player, startAbilities);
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
    bot.StartNewLife();  // loads the stats and the appearance, which depend on the members above
    LearnStartAbilities(bot, startAbilities);
    bots.push_back(&bot);
    return bot;
}

void SideBattle::LearnStartAbilities(Player& player, StartAbilities startAbilities) const {
    const bool withWeaponAbility = startAbilities == StartAbilities::HeroAndWeaponAbility;
    player.LearnStartAbilities(withWeaponAbility);
    if (DoublesStartAbilities) player.LearntAbilities.AddCurrentLevelsAsBonus();
}

void SideBattle::LearnStartAbilities(Bot& bot, StartAbilities startAbilities) const {
    const bool learnsWeaponAbility = startAbilities == StartAbilities::HeroAndWeaponAbility;
    const int learntWeaponId = learnsWeaponAbility ? bot.PvpInfo.MainWeaponId : ApplyAbility::NoWeapon;
    bot.GetComponent<ApplyAbility>()->LearnStartAbilities(learntWeaponId);
    if (DoublesStartAbilities) bot.LearntAbilities.AddCurrentLevelsAsBonus();
}

void SideBattle::PickAbilityForEachBot(const std::vector<int>& abilityIndices) {
    for (Bot* bot : bots) bot->LearnRandomAbility(abilityIndices);
}

Routine SideBattle::OfferAbilityCards(int choiceCount, int timeLimit) {
    ScopedHold pause = PauseRoutinesAndHeroes();
    SideScene::GetCurrentSideScene()->CloseOpenDialogs();  // open dialogs would cover the cards
    co_await GetPanel<UIPickBatch>().OfferAbilityCards(choiceCount, timeLimit);
    pause.Release();
    co_await WaitForPlayer();
}

void SideBattle::StopFight() {
    endPause = PauseRoutinesAndHeroes();
    course.Kill();
    GetClock().Stop();
    SideScene::GetCurrentSideScene()->CloseOpenDialogs();
}

void SideBattle::ReturnToMenu() {
    if (hasLeft) return;
    hasLeft = true;
    if (!IsOver()) StopFight();
    GetPanel<UILoading>().LoadingSceneAsync("Menu", true);
}

COMPONENT(SideBattle, BattleRules);
