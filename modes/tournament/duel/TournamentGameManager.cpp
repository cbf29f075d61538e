#include "modes/tournament/duel/TournamentGameManager.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/Factory.h"
#include "content/arena/Bot.h"
#include "engine/base/Log.h"
#include "framework/Draws.h"
#include "framework/TimingTag.h"
#include "modes/shared/PlayersEqual.h"
#include "modes/shared/SideScene.h"
#include "modes/tournament/duel/BattleBehavior.h"
#include "modes/tournament/duel/Duel.h"
#include "modes/tournament/duel/screens/UITournamentRedAlert.h"
#include "modes/tournament/duel/screens/UITournamentToast.h"
#include "modes/tournament/duel/screens/UITournamentWaitParticipant.h"
#include "panels/SceneRoot.h"
#include "save/Tuning.h"

COMPONENT(TournamentGameManager, SideBattle)

using enum TournamentRoundResult;

namespace {
constexpr int playerColor = 0, botColor = 1;      // of their names
constexpr float botPonders = 2, afterResult = 1;  // seconds

// Whom the matchmaking has found; without one, the player's equal.
HeroPvpData Opponent() {
    if (!Live::ZoneTour.HeroPvpDatas.empty()) return Live::ZoneTour.HeroPvpDatas[0];
    Strength equal = PlayersEqual(0);
    return {.Name = Base::GetRandomBotName(), .Hp = int(equal.Hp), .Damage = int(equal.Damage)};
}

float PowerOf(const Hero& hero) {
    constexpr float damageWeight = 5;
    return hero.Dmg * damageWeight + hero.Hp;
}
}  // namespace

TournamentGameManager* TournamentGameManager::S() { return dynamic_cast<TournamentGameManager*>(SideBattle::S()); }

void TournamentGameManager::OnWake() {
    Wake(GameMode::Tournament, Base::AbilityTournament);
    MaxHitShare = Tuning().Tournament_MaxPercentDamageHP / 100.f;
    ShowsNames = MeteorsSeek = MergesWithAnyone = true;
    Clock().Ticked.Connect(*this, &TournamentGameManager::OnTick);
    Clock().Ended.Connect(*this, &TournamentGameManager::OnTimeUp);
}

const TournamentConfigEntity& TournamentGameManager::GetCurrentTournamentEntity() const {
    auto* round = Base::TournamentConfig.Find(battleData.CurrentBattleIndex + 1);
    return round ? *round : Base::TournamentConfig[TournamentUserData::Rounds];
}

Hero& TournamentGameManager::Other(const Human* than) const {
    if (than == bot) return *player;
    return *bot;
}

Direction TournamentGameManager::AimOfBot(const Hero& who) { return Direction(player->Position() - who.Position()); }
void TournamentGameManager::HitByNuclear(DamageData damage) { Other(damage.Source).Hit(damage); }

void TournamentGameManager::FreezeEnemies(const Hero& of, float seconds) {
    SideBattle::FreezeEnemies(of, seconds);
    Run(ices.emplace_back(), KeepFrozen(&Other(&of), seconds), TimingTag::Update);
}

// A hero thaws sooner than the ice lasts.
Routine TournamentGameManager::KeepFrozen(Ref<Hero> who, float seconds) {
    constexpr float step = .2f;
    for (; seconds > 0; seconds -= step) {
        who->Freeze(seconds, ObjectTag::Hero);
        co_await Seconds(step);
    }
}

bool TournamentGameManager::Sees(const Bot& who) {
    return Distance(who.Position(), PlayerFor(who)) <= Tuning().Tournament_VisionBot;
}

// Now and then he comes straight on: at a player who stands still, or who is worse off than himself.
Point TournamentGameManager::AttackGoal(const Bot& who) {
    auto& fight = *Get<BattleBehavior>();
    bool isTempted = fight.HasHpBotHigher() || !fight.HasPlayerInput();
    if (isTempted && fight.HasApproachPlayer()) return who.GroundAround(PlayerFor(who), 2);
    return SideBattle::AttackGoal(who);
}

std::optional<Point> TournamentGameManager::RoamGoal(const Bot& who) {
    constexpr float far = 4;
    if (Distance(who.Position(), player->Position()) < far) return {};
    return player->Position();
}

Routine TournamentGameManager::Course() {
    BringHeroes();
    betweenRounds = Suspend();
    On::RunGame.Post();
    On::EnterTournament.Post(GetCurrentTournamentEntity());
    for (;;) {
        co_await Prepare();
        co_await Fight();
        TournamentRoundResult round = bot->IsDead() ? Win : Lose;  // if both fall together, it is the player's
        EndRound(round);
        if (battleData.GetBattleCurrentResult() != None) break;
        co_await Panel<UITournamentToast>().EndRoundResult(round);
        co_await Seconds(afterResult);
    }
    TournamentRoundResult match = battleData.GetBattleCurrentResult();
    Log(std::string("End Batlle Winner is: ") + (match == Win ? "You" : "Competitor"));
    if (End(match)) Run(Announce());
}

void TournamentGameManager::BringHeroes() {
    constexpr bool isArmed = true;
    player = &SpawnPlayer(PlaceOf(0), playerColor, isArmed);
    bot = &SpawnBot(Opponent(), PlaceOf(1), botColor, isArmed);
    bot->SetLayers(TagTeam::Enemy);
    GiveHeadStart();
    for (Hero* hero : std::initializer_list<Hero*>{player, bot})
        hero->Get<ApplyAbility>()->Follow();  // whoever weighs their strength counts what they have learnt
    Get<BattleBehavior>()->SetHeros(*bot, *player);
    battleData.Player = {player->Name, player->Skin};
    battleData.Competitor = {bot->Name, bot->Skin};
    botCanSurrender = CheckBotCanSurrender();
    if (botCanSurrender) Log("BOT CAN SURRENDER !!!!!");
}

bool TournamentGameManager::CheckBotCanSurrender() const {
    float weaker = (1 - PowerOf(*bot) / PowerOf(*player)) * 100;
    return weaker > Tuning().Tournament_AutoSurrender_MaxLessPowerToSurrender;
}

Routine TournamentGameManager::Prepare() {
    const TournamentConfigEntity& round = GetCurrentTournamentEntity();
    player->Owner().SetWorldPosition(PlaceOf(0));
    bot->Owner().SetWorldPosition(PlaceOf(1));
    player->Refresh();
    bot->Refresh();
    bot->Rethink();
    Clock().Set(round.BattleTime);
    On::EnterNewRoundTournament.Post(round);
    co_await Panel<UITournamentToast>().EnterNewRound(battleData.CurrentBattleIndex + 1);

    On::ShowAbilityTournament.Post(round);
    co_await Pick(round.AbilityAmount, round.PrepareTime);
    bool wasLate = Panel<UIPickBatch>().IsTimeUp();
    On::EndChooseAbilityTournament.Post(wasLate);
    bool isBotReady = wasLate || MathExtension::RandomBool();  // one time in three
    if (!isBotReady) co_await Panel<UITournamentWaitParticipant>().Wait(botPonders);
    co_await Panel<UITournamentToast>().StartCooldown();
}

void TournamentGameManager::OnPicked() {
    On::AutoApplyAbilityBotTournament.Post();
    BotsPick(Tuning().ListIdAbilityTournament);
}

Routine TournamentGameManager::Fight() {
    betweenRounds.Release();
    On::StartBattleTournament.Post();
    Panel<UITournamentToast>().ShowStartBattle();
    RoutineHandle doubting;
    Run(doubting, BotMayGiveUp());
    Hold doubts([doubting] { doubting.Kill(); });
    Clock().Start(GetCurrentTournamentEntity().BattleTime);
    co_await Until([this] { return player->IsDead() || bot->IsDead(); });
    co_await NextStep();  // the other's burn of the same step still counts
}

// In the first round he may think again later; in any other he decides for good.
Routine TournamentGameManager::BotMayGiveUp() {
    if (!botCanSurrender) co_return;
    const GameConfig& t = Tuning();
    co_await Seconds(MathExtension::Random(t.Tournament_AutoSurrender_TimeSurrender));
    bool isFirst = battleData.CurrentBattleIndex == 0;
    float percent = isFirst ? t.Tournament_AutoSurrender_Percent_Round_1 : t.Tournament_AutoSurrender_Percent_Round_2;
    botCanSurrender = isFirst;
    if (MathExtension::RandomInRange(percent / 100) && End(Win)) Run(BotGivesUp());
}

Routine TournamentGameManager::BotGivesUp() {
    co_await Panel<UITournamentToast>().ShowToast("Tournament/Game_Surrender_Bot");
    Forfeit(Win);
}

void TournamentGameManager::OnTimeUp() {
    Panel<UITournamentRedAlert>().Show();
    Panel<UITournamentToast>().ShowTieBreakBattle();
    float percent = Tuning().Tournament_BurningRatio;
    On::EndTimerEffectTournament.Post(percent);
    player->BurnTime(percent);
    bot->BurnTime(percent);
}

void TournamentGameManager::EndRound(TournamentRoundResult result) {
    betweenRounds = Suspend();
    SideScene::S()->CloseQuestions();
    Calm();
    battleData.SetEndRound(result);
    On::EndRoundTournament.Post(result);
    On::UpdateHudInfoTournament.Post();
}

void TournamentGameManager::Calm() {
    Clock().Stop();
    Panel<UITournamentRedAlert>().Hide();
    for (Hero* hero : std::initializer_list<Hero*>{player, bot}) {
        hero->RemoveBurn();
        hero->EndImmunity();
    }
    Factory::S()->StopFreeze();
    for (RoutineHandle ice : std::exchange(ices, {})) ice.Kill();
}

bool TournamentGameManager::End(TournamentRoundResult result, bool isGivenUp) {
    if (!Decide()) return false;
    toHandOver = result;
    GameManager::EndedWell = result == Win;
    Calm();
    On::DuelDecided.Post({.Won = result == Win, .IsGivenUp = isGivenUp});
    return true;
}

void TournamentGameManager::QuickEndGame(TournamentRoundResult result) {
    bool isGivenUp = result == Lose && battleData.CurrentBattleIndex == 0;
    if (End(result, isGivenUp)) Forfeit(result);
}

void TournamentGameManager::Forfeit(TournamentRoundResult result) {
    if (result == Win) bot->Die(nullptr, true);
    else player->Die(nullptr, true);
    while (battleData.CurrentBattleIndex < TournamentUserData::Rounds) battleData.SetEndRound(result);
    On::UpdateHudInfoTournament.Post();
    Run(Announce());
}

Routine TournamentGameManager::Announce() {
    if (toHandOver == None) co_return;
    co_await Panel<UITournamentToast>().EndMatchResult(toHandOver);
    HandOver();
}

void TournamentGameManager::OnBackground() {
    End(Lose);
    HandOver();
}

void TournamentGameManager::HandOver() {
    TournamentRoundResult result = std::exchange(toHandOver, None);
    if (result == Win) On::TournamentVictory.Post();
    if (result == Lose) On::TournamentDefeat.Post();
}
