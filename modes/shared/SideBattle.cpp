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

// The more points the player has in the tournament, the better his opponents.
BotType AnyBotType() { return BotType(Base::GetRankForPoints(Save::Tournament.Point).TypeChance.DrawIndex()); }
}  // namespace

SideBattle* SideBattle::S() { return current; }

void SideBattle::Wake(GameMode mode, AbilityTable& abilities) {
    BattleRules::OnWake();
    current = this;
    GameManager::LastBattle = mode;
    Abilities = &abilities;
    SmallField = DealsMergedAgain = true;
    KeepsRun = CanReplay = DropsLoot = MoneyCounts = LevelsUp = ShowsLearnt = UltimateNeedsSupporter = false;
    Listen(On::Surrender, &SideBattle::Leave);
    Listen(On::DieEnemy, &SideBattle::PassOnKill);
}

// Some abilities feed on kills.
void SideBattle::PassOnKill(const EnemyDieData& death) { On::KillEnemy.Post(death); }

void SideBattle::OnStart() {
    Sound::PlayMusic(Music);
    Camera::S()->Size = Constant::DefaultCameraSize;
    Panel<UIPickBatch>().Picked.Connect(*this, &SideBattle::OnPicked);
    Run(course, Course());
}

void SideBattle::OnDestroy() { DatasaveManager::Save(); }

Point SideBattle::PlaceOf(int number) const {
    auto& places = posHeroes->Children();
    return places[size_t(number) % places.size()]->WorldPosition();
}

Player& SideBattle::SpawnPlayer(Point where, int color, bool armed) {
    Player& player = *playerPrb->Instantiate(World::GetScene()).Get<Player>();
    player.Owner().SetWorldPosition(where);
    player.Name = PlayerName();
    player.NameColor = color;
    player.Set();
    player.PickSkills(armed);
    Camera::S()->Follow(player.Owner());
    return player;
}

Bot& SideBattle::SpawnBot(const HeroPvpData& who, Point where, int color, bool armed) {
    Bot& bot = *botPrb->Instantiate(World::GetScene()).Get<Bot>();
    bot.Owner().SetWorldPosition(where);
    bot.PvpInfo = who;
    bot.Type = AnyBotType();
    bot.Tactics = this;
    bot.NameColor = color;
    bot.Set();
    bot.Get<ApplyAbility>()->ApplySkill(armed ? who.MainWeaponId : -1);
    bot.Picks.AddHeadStart();
    bots.push_back(&bot);
    return bot;
}

void SideBattle::GiveHeadStart() {
    for (Hero* hero : Hero::All()) hero->Picks.AddHeadStart();
}

void SideBattle::BotsPick(const std::vector<int>& abilities) {
    for (Bot* bot : bots) bot->PickAtRandom(abilities);
}

Routine SideBattle::Pick(int count, int seconds) {
    Hold still = Suspend();
    SideScene::S()->CloseQuestions();  // they would lie over the cards
    co_await Panel<UIPickBatch>().Pick(count, seconds);
}

bool SideBattle::Decide() {
    if (IsOver()) return false;
    ended = Suspend();
    course.Kill();
    Clock().Stop();
    SideScene::S()->CloseQuestions();
    return true;
}

void SideBattle::Leave() {
    if (std::exchange(left, true)) return;
    std::ignore = Decide();
    Panel<UILoading>().LoadingSceneAsync("Menu", true);
}

COMPONENT(SideBattle, BattleRules)
