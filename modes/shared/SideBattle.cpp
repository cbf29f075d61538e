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
BotType DrawBotType() {
    const RankPvPEntity& playerRank = Base::GetRankForPoints(Save::Tournament.Point);
    return BotType(playerRank.TypeChance.PickRandomIndex());
}

// Loads the hero's stats and appearance. Both depend on members of the hero, which must be set before this call.
void InitializeFromMembers(Hero& hero) { hero.Set(); }
}  // namespace

SideBattle* SideBattle::GetCurrent() { return current; }

void SideBattle::Init(GameMode mode, AbilityTable& abilityTable) {
    BattleRules::OnWake();
    current = this;
    GameManager::LastBattle = mode;
    Abilities = &abilityTable;
    HasSmallBattlefield = true;
    OffersMergedAbilitiesAgain = true;
    SavesRun = false;
    CanReplay = false;
    DropsLoot = false;
    GrantsMoney = false;
    HasLevelUps = false;
    ShowsLearntAbilities = false;
    UltimateNeedsSupportAbility = false;
    Listen(On::Surrender, &SideBattle::ReturnToMenu);
    Listen(On::DieEnemy, &SideBattle::PostKillEvent);
}

// Posts KillEnemy for abilities that react to kills. The campaign posts this event itself.
void SideBattle::PostKillEvent(const EnemyDieData& death) { On::KillEnemy.Post(death); }

void SideBattle::OnStart() {
    Sound::PlayMusic(Music);
    Camera::GetCurrent()->Size = Constant::DefaultCameraSize;
    GetPanel<UIPickBatch>().OnPicked.Connect(*this, &SideBattle::OnCardPicked);
    Run(course, PlayBattle());
}

void SideBattle::OnDestroy() { DatasaveManager::Save(); }

Point SideBattle::GetStartPosition(int heroIndex) const {
    auto& positions = posHeroes->Children();
    return positions[size_t(heroIndex) % positions.size()]->WorldPosition();
}

Player& SideBattle::SpawnPlayer(Point position, int nameColorIndex, StartAbilities startAbilities) {
    Player& player = *playerPrb->Instantiate(World::GetScene()).GetComponent<Player>();
    player.Owner().SetWorldPosition(position);
    player.Name = GetPlayerName();
    player.NameColor = nameColorIndex;
    InitializeFromMembers(player);
    const bool withWeaponAbility = startAbilities == StartAbilities::HeroAndWeapon;
    player.LearnStartAbilities(withWeaponAbility);
    Camera::GetCurrent()->Follow(player.Owner());
    return player;
}

Bot& SideBattle::SpawnBot(const HeroPvpData& heroData, Point position, int nameColorIndex,
                          StartAbilities startAbilities) {
    Bot& bot = *botPrb->Instantiate(World::GetScene()).GetComponent<Bot>();
    bot.Owner().SetWorldPosition(position);
    bot.PvpInfo = heroData;
    bot.Type = DrawBotType();
    bot.Tactics = this;
    bot.NameColor = nameColorIndex;
    InitializeFromMembers(bot);
    LearnStartAbilities(bot, startAbilities);
    bots.push_back(&bot);
    return bot;
}

void SideBattle::LearnStartAbilities(Bot& bot, StartAbilities startAbilities) {
    constexpr int noWeapon = -1;
    const bool learnsWeaponAbility = startAbilities == StartAbilities::HeroAndWeapon;
    const int learntWeaponId = learnsWeaponAbility ? bot.PvpInfo.MainWeaponId : noWeapon;
    bot.GetComponent<ApplyAbility>()->ApplySkill(learntWeaponId);
    bot.LearntAbilities.AddBonusLevels();
}

void SideBattle::AddBonusAbilityLevels() {
    for (Hero* hero : Hero::GetAll()) hero->LearntAbilities.AddBonusLevels();
}

void SideBattle::PickAbilityForEachBot(const std::vector<int>& abilityIndices) {
    for (Bot* bot : bots) bot->LearnRandomAbility(abilityIndices);
}

Routine SideBattle::OfferAbilityCards(int choiceCount, int timeLimit) {
    const Hold pause = PauseRoutinesAndHeroes();
    SideScene::GetCurrentSideScene()->CloseOpenDialogs();  // open dialogs would cover the cards
    co_await GetPanel<UIPickBatch>().OfferAbilityCards(choiceCount, timeLimit);
}

void SideBattle::EndBattle() {
    endPause = PauseRoutinesAndHeroes();
    course.Kill();
    GetClock().Stop();
    SideScene::GetCurrentSideScene()->CloseOpenDialogs();
}

void SideBattle::ReturnToMenu() {
    if (hasLeft) return;
    hasLeft = true;
    if (!IsOver()) EndBattle();
    GetPanel<UILoading>().LoadingSceneAsync("Menu", true);
}

COMPONENT(SideBattle, BattleRules);
