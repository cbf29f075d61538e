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
BotType DrawBotType() { return BotType(Base::GetRankForPoints(Save::Tournament.Point).TypeChance.DrawIndex()); }
}  // namespace

SideBattle* SideBattle::S() { return current; }

void SideBattle::Init(GameMode mode, AbilityTable& abilities) {
    BattleRules::OnWake();
    current = this;
    GameManager::LastBattle = mode;
    Abilities = &abilities;
    HasSmallField = true;
    OffersMergedAgain = true;
    SavesRun = false;
    CanReplay = false;
    DropsLoot = false;
    GrantsMoney = false;
    HasLevelUps = false;
    ShowsLearntAbilities = false;
    UltimateNeedsSupporter = false;
    Listen(On::Surrender, &SideBattle::LeaveToMenu);
    Listen(On::DieEnemy, &SideBattle::ForwardKill);
}

// Posts KillEnemy for abilities that react to kills. The campaign posts this event itself.
void SideBattle::ForwardKill(const EnemyDieData& death) { On::KillEnemy.Post(death); }

void SideBattle::OnStart() {
    Sound::PlayMusic(Music);
    Camera::S()->Size = Constant::DefaultCameraSize;
    GetPanel<UIPickBatch>().OnPicked.Connect(*this, &SideBattle::OnCardPicked);
    Run(course, PlayBattle());
}

void SideBattle::OnDestroy() { DatasaveManager::Save(); }

Point SideBattle::GetStartPosition(int heroIndex) const {
    auto& positions = posHeroes->Children();
    return positions[size_t(heroIndex) % positions.size()]->WorldPosition();
}

Player& SideBattle::SpawnPlayer(Point position, int color, bool withWeapon) {
    Player& player = *playerPrb->Instantiate(World::GetScene()).Get<Player>();
    player.Owner().SetWorldPosition(position);
    player.Name = GetPlayerName();
    player.NameColor = color;
    player.Set();
    player.PickStartAbilities(withWeapon);
    Camera::S()->Follow(player.Owner());
    return player;
}

Bot& SideBattle::SpawnBot(const HeroPvpData& data, Point position, int color, bool withWeapon) {
    Bot& bot = *botPrb->Instantiate(World::GetScene()).Get<Bot>();
    bot.Owner().SetWorldPosition(position);
    bot.PvpInfo = data;
    bot.Type = DrawBotType();
    bot.Tactics = this;
    bot.NameColor = color;
    bot.Set();
    bot.Get<ApplyAbility>()->ApplySkill(withWeapon ? data.MainWeaponId : -1);
    bot.Picks.AddHeadStart();
    bots.push_back(&bot);
    return bot;
}

void SideBattle::AddHeadStart() {
    for (Hero* hero : Hero::GetAll()) hero->Picks.AddHeadStart();
}

void SideBattle::PickForBots(const std::vector<int>& abilityIndices) {
    for (Bot* bot : bots) bot->PickRandomAbility(abilityIndices);
}

Routine SideBattle::OfferCards(int count, int timeLimit) {
    Hold pause = PauseRoutinesAndHeroes();
    SideScene::S()->CloseOpenDialogs();  // open dialogs would cover the cards
    co_await GetPanel<UIPickBatch>().OfferCards(count, timeLimit);
}

bool SideBattle::TryEndBattle() {
    if (IsOver()) return false;
    endPause = PauseRoutinesAndHeroes();
    course.Kill();
    GetClock().Stop();
    SideScene::S()->CloseOpenDialogs();
    return true;
}

void SideBattle::LeaveToMenu() {
    if (std::exchange(hasLeft, true)) return;
    std::ignore = TryEndBattle();
    GetPanel<UILoading>().LoadingSceneAsync("Menu", true);
}

COMPONENT(SideBattle, BattleRules)
