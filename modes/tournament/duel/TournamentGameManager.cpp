#include "modes/tournament/duel/TournamentGameManager.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/Factory.h"
#include "content/arena/Bot.h"
#include "engine/base/Log.h"
#include "framework/Draws.h"
#include "framework/TimingTag.h"
#include "modes/shared/BotStrength.h"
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
constexpr int playerColor = 0, botColor = 1;                  // indices of the name colors
constexpr float botChoiceDuration = 2, delayAfterResult = 1;  // seconds

// Returns the opponent from the matchmaking. If there is none, creates an opponent as strong as the player.
HeroPvpData GetOpponentData() {
    if (!Live::ZoneTour.HeroPvpDatas.empty()) return Live::ZoneTour.HeroPvpDatas[0];
    BotStats playerStrength = GetBotStatsMatchingPlayer(0);
    return {.Name = Base::GetRandomBotName(), .Hp = int(playerStrength.Hp), .Damage = int(playerStrength.Damage)};
}

float GetPower(const Hero& hero) {
    constexpr float damageWeight = 5;
    return hero.Dmg * damageWeight + hero.Hp;
}
}  // namespace

TournamentGameManager* TournamentGameManager::S() {
    return dynamic_cast<TournamentGameManager*>(SideBattle::GetCurrent());
}

void TournamentGameManager::OnWake() {
    Init(GameMode::Tournament, Base::AbilityTournament);
    MaxHitFraction = Tuning().Tournament_MaxPercentDamageHP / 100.f;
    ShowsNames = AimsAllMeteors = MergesAtAnyLevel = true;
    GetClock().OnTick.Connect(*this, &TournamentGameManager::OnClockTick);
    GetClock().OnEnd.Connect(*this, &TournamentGameManager::OnTimeUp);
}

const TournamentConfigEntity& TournamentGameManager::GetCurrentTournamentEntity() const {
    auto* round = Base::TournamentConfig.Find(battleData.CurrentBattleIndex + 1);
    return round ? *round : Base::TournamentConfig[TournamentUserData::Rounds];
}

Hero& TournamentGameManager::GetOpponentOf(const Human* fighter) const {
    if (fighter == bot) return *player;
    return *bot;
}

Direction TournamentGameManager::GetBotAimDirection(const Hero& bot) {
    return Direction(player->Position() - bot.Position());
}
void TournamentGameManager::ApplyNuclearExplosion(DamageData damage) { GetOpponentOf(damage.Source).Hit(damage); }

void TournamentGameManager::FreezeOpponents(const Hero& hero, float duration) {
    SideBattle::FreezeOpponents(hero, duration);
    Run(freezeRoutines.emplace_back(), FreezeHero(&GetOpponentOf(&hero), duration), TimingTag::Update);
}

// Freezes the hero for `duration` seconds. Repeats the freeze, because heroes stay frozen for only a fraction of the
// requested duration.
Routine TournamentGameManager::FreezeHero(Ref<Hero> hero, float duration) {
    constexpr float step = .2f;
    for (; duration > 0; duration -= step) {
        hero->Freeze(duration, ObjectTag::Hero);
        co_await Seconds(step);
    }
}

bool TournamentGameManager::CanSeeTarget(const Bot& bot) {
    return Distance(bot.Position(), GetPerceivedPlayerPosition(bot)) <= Tuning().Tournament_VisionBot;
}

// Returns the position that the bot moves to. If the player stands still or has less health than the bot, the bot
// sometimes approaches the player.
Point TournamentGameManager::GetAttackPosition(const Bot& bot) {
    auto& behavior = *GetComponent<BattleBehavior>();
    bool hasAdvantage = behavior.HasHpBotHigher() || !behavior.HasPlayerInput();
    if (hasAdvantage && behavior.HasApproachPlayer())
        return bot.GetWalkablePositionNear(GetPerceivedPlayerPosition(bot), 2);
    return SideBattle::GetAttackPosition(bot);
}

std::optional<Point> TournamentGameManager::FindNextRoamPosition(const Bot& bot) {
    constexpr float minDistance = 4;
    if (Distance(bot.Position(), player->Position()) < minDistance) return {};
    return player->Position();
}

Routine TournamentGameManager::PlayBattle() {
    SpawnHeroes();
    roundPause = PauseRoutinesAndHeroes();
    On::RunGame.Post();
    On::EnterTournament.Post(GetCurrentTournamentEntity());
    for (;;) {
        co_await PrepareRound();
        co_await PlayRound();
        // The player also wins if both die at the same time.
        TournamentRoundResult roundResult = bot->IsDead() ? Win : Lose;
        EndRound(roundResult);
        if (battleData.GetBattleCurrentResult() != None) break;
        co_await GetPanel<UITournamentToast>().EndRoundResult(roundResult);
        co_await Seconds(delayAfterResult);
    }
    TournamentRoundResult matchResult = battleData.GetBattleCurrentResult();
    Log(std::string("End Batlle Winner is: ") + (matchResult == Win ? "You" : "Competitor"));
    if (TryEndMatch(matchResult)) Run(ShowMatchResult());
}

void TournamentGameManager::SpawnHeroes() {
    constexpr bool withWeapon = true;
    player = &SpawnPlayer(GetStartPosition(0), playerColor, withWeapon);
    bot = &SpawnBot(GetOpponentData(), GetStartPosition(1), botColor, withWeapon);
    bot->SetCollisionLayers(TagTeam::Enemy);
    AddBonusAbilityLevels();
    for (Hero* hero : std::initializer_list<Hero*>{player, bot})
        hero->GetComponent<ApplyAbility>()
            ->ActivateNewAbilities();  // required for comparing the strength of both heroes
    GetComponent<BattleBehavior>()->SetHeros(*bot, *player);
    battleData.Player = {player->Name, player->Skin};
    battleData.Competitor = {bot->Name, bot->Skin};
    botCanSurrender = CheckBotCanSurrender();
    if (botCanSurrender) Log("BOT CAN SURRENDER !!!!!");
}

bool TournamentGameManager::CheckBotCanSurrender() const {
    float powerDeficit = (1 - GetPower(*bot) / GetPower(*player)) * 100;
    return powerDeficit > Tuning().Tournament_AutoSurrender_MaxLessPowerToSurrender;
}

Routine TournamentGameManager::PrepareRound() {
    const TournamentConfigEntity& round = GetCurrentTournamentEntity();
    player->Owner().SetWorldPosition(GetStartPosition(0));
    bot->Owner().SetWorldPosition(GetStartPosition(1));
    player->ResetForRound();
    bot->ResetForRound();
    bot->RestartDecisionLoop();
    GetClock().SetSecondsLeft(round.BattleTime);
    On::EnterNewRoundTournament.Post(round);
    co_await GetPanel<UITournamentToast>().EnterNewRound(battleData.CurrentBattleIndex + 1);

    On::ShowAbilityTournament.Post(round);
    co_await OfferAbilityCards(round.AbilityAmount, round.PrepareTime);
    bool wasTimeUp = GetPanel<UIPickBatch>().IsTimeUp();
    On::EndChooseAbilityTournament.Post(wasTimeUp);
    bool isBotReady =
        wasTimeUp || MathExtension::RandomBool();  // if the time was not up, true with a probability of 1/3
    if (!isBotReady) co_await GetPanel<UITournamentWaitParticipant>().ShowFor(botChoiceDuration);
    co_await GetPanel<UITournamentToast>().StartCooldown();
}

void TournamentGameManager::OnCardPicked() {
    On::AutoApplyAbilityBotTournament.Post();
    PickAbilityForEachBot(Tuning().ListIdAbilityTournament);
}

Routine TournamentGameManager::PlayRound() {
    roundPause.Release();
    On::StartBattleTournament.Post();
    GetPanel<UITournamentToast>().ShowStartBattle();
    RoutineHandle surrender;
    Run(surrender, DecideBotSurrender());
    Hold surrenderHold([surrender] { surrender.Kill(); });
    GetClock().Start(GetCurrentTournamentEntity().BattleTime);
    co_await Until([this] { return player->IsDead() || bot->IsDead(); });
    co_await NextStep();  // the other hero may die in the same step
}

// Lets a much weaker bot give up with a certain probability, in the first round or in one later round.
Routine TournamentGameManager::DecideBotSurrender() {
    if (!botCanSurrender) co_return;
    const GameConfig& tuning = Tuning();
    co_await Seconds(MathExtension::Random(tuning.Tournament_AutoSurrender_TimeSurrender));
    bool isFirstRound = battleData.CurrentBattleIndex == 0;
    botCanSurrender = isFirstRound;
    float surrenderPercentage = isFirstRound ? tuning.Tournament_AutoSurrender_Percent_Round_1
                                             : tuning.Tournament_AutoSurrender_Percent_Round_2;
    bool surrenders = MathExtension::RandomInRange(surrenderPercentage / 100);
    if (surrenders && TryEndMatch(Win)) Run(PlayBotSurrender());
}

Routine TournamentGameManager::PlayBotSurrender() {
    co_await GetPanel<UITournamentToast>().ShowToast("Tournament/Game_Surrender_Bot");
    ForfeitMatch(Win);
}

void TournamentGameManager::OnTimeUp() {
    GetPanel<UITournamentRedAlert>().Show();
    GetPanel<UITournamentToast>().ShowTieBreakBattle();
    float percent = Tuning().Tournament_BurningRatio;
    On::EndTimerEffectTournament.Post(percent);
    player->BurnTime(percent);
    bot->BurnTime(percent);
}

void TournamentGameManager::EndRound(TournamentRoundResult result) {
    roundPause = PauseRoutinesAndHeroes();
    SideScene::GetCurrentSideScene()->CloseOpenDialogs();
    StopRoundEffects();
    battleData.SetEndRound(result);
    On::EndRoundTournament.Post(result);
    On::UpdateHudInfoTournament.Post();
}

void TournamentGameManager::StopRoundEffects() {
    GetClock().Stop();
    GetPanel<UITournamentRedAlert>().Hide();
    for (Hero* hero : std::initializer_list<Hero*>{player, bot}) {
        hero->RemoveBurn();
        hero->EndImmunity();
    }
    Factory::GetCurrent()->UnfreezeEnemies();
    auto activeFreezes = std::exchange(freezeRoutines, {});
    for (RoutineHandle freeze : activeFreezes) freeze.Kill();
}

bool TournamentGameManager::TryEndMatch(TournamentRoundResult result, bool hasSurrendered) {
    if (!TryEndBattle()) return false;
    pendingResult = result;
    GameManager::WasLastBattleSuccessful = result == Win;
    StopRoundEffects();
    On::DuelDecided.Post({.Won = result == Win, .IsGivenUp = hasSurrendered});
    return true;
}

void TournamentGameManager::QuickEndGame(TournamentRoundResult playerResult) {
    bool isGivenUp = playerResult == Lose && battleData.CurrentBattleIndex == 0;
    if (TryEndMatch(playerResult, isGivenUp)) ForfeitMatch(playerResult);
}

void TournamentGameManager::ForfeitMatch(TournamentRoundResult result) {
    if (result == Win) bot->Die(nullptr, true);
    else player->Die(nullptr, true);
    while (battleData.CurrentBattleIndex < TournamentUserData::Rounds) battleData.SetEndRound(result);
    On::UpdateHudInfoTournament.Post();
    Run(ShowMatchResult());
}

Routine TournamentGameManager::ShowMatchResult() {
    if (pendingResult == None) co_return;
    co_await GetPanel<UITournamentToast>().ShowMatchResult(pendingResult);
    PostMatchResult();
}

void TournamentGameManager::OnAppBackgrounded() {
    TryEndMatch(Lose);
    PostMatchResult();
}

void TournamentGameManager::PostMatchResult() {
    TournamentRoundResult result = std::exchange(pendingResult, None);
    if (result == Win) On::TournamentVictory.Post();
    if (result == Lose) On::TournamentDefeat.Post();
}
