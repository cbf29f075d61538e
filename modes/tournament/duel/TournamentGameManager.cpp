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

COMPONENT(TournamentGameManager, SideBattle);

using enum TournamentRoundResult;

namespace {
// Indices of the start positions and of the name colors.
constexpr int PlayerIndex = 0, BotIndex = 1;

// Returns the opponent from the matchmaking. If there is none, creates an opponent as strong as the player.
HeroPvpData GetOpponentData() {
    const std::vector<HeroPvpData>& foundOpponents = Live::ZoneTour.HeroPvpDatas;
    if (!foundOpponents.empty()) return foundOpponents.front();
    constexpr int defaultHeroId = 0;
    const BotStats playerStrength = GetBotStatsMatchingPlayer(defaultHeroId);
    return {.Name = Base::GetRandomBotName(), .Hp = int(playerStrength.Hp), .Damage = int(playerStrength.Damage)};
}

float GetPower(const Hero& hero) {
    constexpr float damageWeight = 5;
    return hero.Dmg * damageWeight + hero.Hp;
}

void LogWinner(TournamentRoundResult matchResult) {
    const std::string winner = matchResult == Win ? "You" : "Competitor";
    Log("End Batlle Winner is: " + winner);
}

void KillByRules(Hero& hero) {
    constexpr Human* noAttacker = nullptr;
    hero.Die(noAttacker, DeathCause::RulesOfMode);
}
}  // namespace

TournamentGameManager* TournamentGameManager::S() {
    return dynamic_cast<TournamentGameManager*>(SideBattle::GetCurrent());
}

void TournamentGameManager::OnWake() {
    InitBattle(GameMode::Tournament, Base::AbilityTournament);
    MaxHitFraction = Tuning().Tournament_MaxPercentDamageHP / 100.f;
    ShowsNames = true;
    AimsAllMeteors = true;
    MergesAtAnyLevel = true;
    GetClock().OnTick.Connect(*this, &TournamentGameManager::OnClockTick);
    GetClock().OnEnd.Connect(*this, &TournamentGameManager::OnTimeUp);
}

const TournamentConfigEntity& TournamentGameManager::GetCurrentTournamentEntity() const {
    const int roundNumber = battleData.CurrentBattleIndex + 1;
    const TournamentConfigEntity* currentRound = Base::TournamentConfig.Find(roundNumber);
    constexpr int lastRoundNumber = TournamentUserData::Rounds;
    return currentRound ? *currentRound : Base::TournamentConfig[lastRoundNumber];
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
    Hero& opponent = GetOpponentOf(&hero);
    RoutineHandle& freezing = freezeRoutines.emplace_back();
    Run(freezing, FreezeHero(&opponent, duration), TimingTag::Update);
}

// Freezes the hero for `duration` seconds. Repeats the freeze, because heroes stay frozen for only a fraction of the
// requested duration.
Routine TournamentGameManager::FreezeHero(Ref<Hero> hero, float duration) {
    constexpr float interval = .2f;  // seconds
    float remainingDuration = duration;
    while (remainingDuration > 0) {
        hero->Freeze(remainingDuration, ObjectTag::Hero);
        co_await Seconds(interval);
        remainingDuration -= interval;
    }
}

bool TournamentGameManager::CanSeeTarget(const Bot& bot) {
    return Distance(bot.Position(), GetPerceivedPlayerPosition(bot)) <= Tuning().Tournament_VisionBot;
}

// Returns the position that the bot moves to. If the player stands still or has less health than the bot, the bot
// sometimes approaches the player.
Point TournamentGameManager::GetAttackPosition(const Bot& bot) {
    constexpr float maxDistanceFromPlayer = 2;
    const BattleBehavior& behavior = *GetComponent<BattleBehavior>();
    const bool hasAdvantage = behavior.HasHpBotHigher() || !behavior.HasPlayerInput();
    const bool approachesPlayer = hasAdvantage && behavior.HasApproachPlayer();
    if (!approachesPlayer) return SideBattle::GetAttackPosition(bot);
    return bot.GetWalkablePositionAround(GetPerceivedPlayerPosition(bot), maxDistanceFromPlayer);
}

std::optional<Point> TournamentGameManager::FindNextRoamPosition(const Bot& bot) {
    constexpr float minDistance = 4;
    const bool isNearPlayer = Distance(bot.Position(), player->Position()) < minDistance;
    return isNearPlayer ? std::nullopt : std::optional(player->Position());
}

Routine TournamentGameManager::PlayBattle() {
    SpawnHeroes();
    ActivateStartAbilities();
    AllowWeakBotToSurrender();
    pauseBetweenRounds = PauseRoutinesAndHeroes();
    On::RunGame.Post();
    On::EnterTournament.Post(GetCurrentTournamentEntity());
    while (!IsMatchDecided()) {
        co_await PrepareRound();
        co_await PlayRound();
        co_await FinishRound();
    }
    FinishMatch();
}

void TournamentGameManager::FinishMatch() {
    const TournamentRoundResult matchResult = battleData.GetBattleCurrentResult();
    LogWinner(matchResult);
    const bool hasEndedBySurrender = IsOver();
    if (hasEndedBySurrender) return;
    EndMatch(matchResult);
    Run(ShowMatchResult());
}

// Stores the result of the round. Shows the result unless it has decided the match.
Routine TournamentGameManager::FinishRound() {
    constexpr double delayAfterResult = 1;  // seconds
    // The player also wins if both heroes die at the same time.
    const TournamentRoundResult roundResult = bot->IsDead() ? Win : Lose;
    EndRound(roundResult);
    if (IsMatchDecided()) co_return;
    co_await GetPanel<UITournamentToast>().EndRoundResult(roundResult);
    co_await Seconds(delayAfterResult);
}

void TournamentGameManager::SpawnHeroes() {
    player = &SpawnPlayer(GetStartPosition(PlayerIndex), PlayerIndex, StartAbilities::HeroAndWeaponAbility);
    bot = &SpawnBot(GetOpponentData(), GetStartPosition(BotIndex), BotIndex, StartAbilities::HeroAndWeaponAbility);
    bot->SetCollisionLayers(TagTeam::Enemy);
    GetComponent<BattleBehavior>()->SetHeros(*bot, *player);
    battleData.Player = {.Name = player->Name, .Skin = player->Skin};
    battleData.Competitor = {.Name = bot->Name, .Skin = bot->Skin};
}

void TournamentGameManager::ActivateStartAbilities() {
    bot->LearntAbilities.AddCurrentLevelsAsBonus();  // the bot's start abilities act at three times their level
    player->GetComponent<ApplyAbility>()->ApplyLearntAbilities();
    bot->GetComponent<ApplyAbility>()->ApplyLearntAbilities();
}

// Requires that the start abilities of both heroes are active, because abilities change a hero's power.
void TournamentGameManager::AllowWeakBotToSurrender() {
    const float powerDeficitPercentage = (1 - GetPower(*bot) / GetPower(*player)) * 100;
    botCanSurrender = powerDeficitPercentage > Tuning().Tournament_AutoSurrender_MaxLessPowerToSurrender;
    if (botCanSurrender) Log("BOT CAN SURRENDER !!!!!");
}

Routine TournamentGameManager::PrepareRound() {
    const TournamentConfigEntity& round = GetCurrentTournamentEntity();
    ResetHeroes();
    GetClock().SetSecondsLeft(round.BattleTime);
    On::EnterNewRoundTournament.Post(round);
    co_await AnnounceRound();
    co_await OfferAbilitiesForRound();
    co_await CountDownToFight();
}

Routine TournamentGameManager::AnnounceRound() {
    const int roundNumber = battleData.CurrentBattleIndex + 1;
    co_await GetPanel<UITournamentToast>().EnterNewRound(roundNumber);
}

Routine TournamentGameManager::CountDownToFight() { co_await GetPanel<UITournamentToast>().StartCooldown(); }

void TournamentGameManager::ResetHeroes() {
    player->Owner().SetWorldPosition(GetStartPosition(PlayerIndex));
    bot->Owner().SetWorldPosition(GetStartPosition(BotIndex));
    player->ResetForRound();
    bot->ResetForRound();
    bot->RestartDecisionLoop();
}

// Offers abilities to the player. If the player picks quickly, sometimes waits as if the bot were still choosing.
Routine TournamentGameManager::OfferAbilitiesForRound() {
    constexpr float botChoiceDuration = 2;  // seconds
    const TournamentConfigEntity& round = GetCurrentTournamentEntity();
    On::ShowAbilityTournament.Post(round);
    co_await OfferAbilityCards(round.AbilityAmount, round.PrepareTime);
    const bool wasTimeUp = GetPanel<UIPickBatch>().IsTimeUp();
    On::EndChooseAbilityTournament.Post(wasTimeUp);
    const bool hasBotChosen = wasTimeUp || MathExtension::RandomBool();
    if (!hasBotChosen) co_await GetPanel<UITournamentWaitParticipant>().ShowFor(botChoiceDuration);
}

void TournamentGameManager::OnCardPicked() {
    On::AutoApplyAbilityBotTournament.Post();
    PickAbilityForEachBot(Tuning().ListIdAbilityTournament);
}

Routine TournamentGameManager::PlayRound() {
    pauseBetweenRounds.Release();
    On::StartBattleTournament.Post();
    GetPanel<UITournamentToast>().ShowStartBattle();
    if (botCanSurrender) Run(botSurrender, LetBotSurrenderAtRandomTime());
    GetClock().Start(GetCurrentTournamentEntity().BattleTime);
    co_await WaitUntilAnyHeroDies();
    botSurrender.Kill();
}

Routine TournamentGameManager::WaitUntilAnyHeroDies() {
    co_await Until([this] { return player->IsDead() || bot->IsDead(); });
    co_await NextStep();  // the other hero may die in the same step
}

Routine TournamentGameManager::LetBotSurrenderAtRandomTime() {
    constexpr TournamentRoundResult playerResult = Win;
    const float delay = MathExtension::Random(Tuning().Tournament_AutoSurrender_TimeSurrender);
    co_await Seconds(delay);
    if (IsOver() || !RollBotSurrenderChance()) co_return;
    EndMatch(playerResult);
    co_await GetPanel<UITournamentToast>().ShowToast("Tournament/Game_Surrender_Bot");
    SkipRemainingRounds(playerResult);
}

// Decides at random whether the bot surrenders. The bot gets at most two chances to surrender: one in the first round,
// and one in a later round.
bool TournamentGameManager::RollBotSurrenderChance() {
    const bool isFirstRound = battleData.CurrentBattleIndex == 0;
    botCanSurrender = isFirstRound;
    const float surrenderPercentage = isFirstRound ? Tuning().Tournament_AutoSurrender_Percent_Round_1
                                                   : Tuning().Tournament_AutoSurrender_Percent_Round_2;
    return MathExtension::RollChance(surrenderPercentage / 100);
}

void TournamentGameManager::OnTimeUp() {
    GetPanel<UITournamentRedAlert>().Show();
    GetPanel<UITournamentToast>().ShowTieBreakBattle();
    const float burnPercentage = Tuning().Tournament_BurningRatio;
    On::EndTimerEffectTournament.Post(burnPercentage);
    player->BurnToDeath(burnPercentage);
    bot->BurnToDeath(burnPercentage);
}

void TournamentGameManager::EndRound(TournamentRoundResult playerResult) {
    pauseBetweenRounds = PauseRoutinesAndHeroes();
    SideScene::GetCurrentSideScene()->CloseOpenDialogs();
    StopRoundEffects();
    battleData.SetEndRound(playerResult);
    On::EndRoundTournament.Post(playerResult);
    On::UpdateHudInfoTournament.Post();
}

void TournamentGameManager::StopRoundEffects() {
    GetClock().Stop();
    GetPanel<UITournamentRedAlert>().Hide();
    player->RemoveBurn();
    player->EndImmunity();
    bot->RemoveBurn();
    bot->EndImmunity();
    Factory::GetCurrent()->UnfreezeEnemies();
    for (const RoutineHandle& freezing : freezeRoutines) freezing.Kill();
    freezeRoutines.clear();
}

bool TournamentGameManager::IsMatchDecided() const { return battleData.GetBattleCurrentResult() != None; }

void TournamentGameManager::EndMatch(TournamentRoundResult playerResult, bool hasSurrenderedInFirstRound) {
    StopFight();
    const bool hasPlayerWon = playerResult == Win;
    pendingResult = playerResult;
    GameManager::WasLastBattleSuccessful = hasPlayerWon;
    StopRoundEffects();
    On::DuelDecided.Post({.Won = hasPlayerWon, .IsGivenUp = hasSurrenderedInFirstRound});
}

void TournamentGameManager::QuickEndGame(TournamentRoundResult playerResult) {
    const bool isFirstRound = battleData.CurrentBattleIndex == 0;
    const bool hasGivenUpEarly = playerResult == Lose && isFirstRound;
    if (IsOver()) return;
    EndMatch(playerResult, hasGivenUpEarly);
    SkipRemainingRounds(playerResult);
}

void TournamentGameManager::SkipRemainingRounds(TournamentRoundResult playerResult) {
    if (playerResult == Win) KillByRules(*bot);
    else KillByRules(*player);
    while (battleData.CurrentBattleIndex < TournamentUserData::Rounds) battleData.SetEndRound(playerResult);
    On::UpdateHudInfoTournament.Post();
    Run(ShowMatchResult());
}

Routine TournamentGameManager::ShowMatchResult() {
    if (pendingResult == None) co_return;
    co_await GetPanel<UITournamentToast>().ShowMatchResult(pendingResult);
    PostMatchResultEvent();
}

void TournamentGameManager::OnAppBackgrounded() {
    if (!IsOver()) EndMatch(Lose);
    PostMatchResultEvent();
}

void TournamentGameManager::PostMatchResultEvent() {
    const TournamentRoundResult result = pendingResult;
    pendingResult = None;  // posts the result only once
    if (result == Win) On::TournamentVictory.Post();
    if (result == Lose) On::TournamentDefeat.Post();
}
