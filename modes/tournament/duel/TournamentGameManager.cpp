// The course of a duel, which PlayBattle() shows. RoundOfDuel.cpp contains the course of a round, and EndOfDuel.cpp the
// end of the duel.
#include "modes/tournament/duel/TournamentGameManager.h"

#include "battle/abilities/ApplyAbility.h"
#include "content/arena/Bot.h"
#include "modes/shared/BotStrength.h"
#include "modes/tournament/duel/BattleBehavior.h"
#include "save/Tuning.h"

COMPONENT(TournamentGameManager, SideBattle);

namespace {
// Returns the opponent from the matchmaking. If there is none, creates an opponent as strong as the player.
HeroPvpData GetOpponentData() {
    const std::vector<HeroPvpData>& foundOpponents = Live::ZoneTour.HeroPvpDatas;
    if (!foundOpponents.empty()) return foundOpponents.front();
    constexpr int defaultHeroId = 0;
    const BotStats playerStrength = GetBotStatsMatchingPlayer(defaultHeroId);
    return {.Name = Base::GetRandomBotName(), .Hp = int(playerStrength.Hp), .Damage = int(playerStrength.Damage)};
}
}  // namespace

TournamentGameManager* TournamentGameManager::GetCurrent() {
    return dynamic_cast<TournamentGameManager*>(SideBattle::GetCurrent());
}

void TournamentGameManager::OnWake() {
    InitBattle(GameMode::Tournament, Base::AbilityTournament);
    MaxHitFraction = Tuning().Tournament_MaxPercentDamageHP / 100.f;  // a single hit cannot decide a round
    ShowsNames = true;
    AimsAllMeteors = true;    // random meteors would rarely hit a single opponent
    MergesAtAnyLevel = true;  // a duel is too short to bring all abilities to their highest level
    GetClock().OnTick.Connect(*this, &TournamentGameManager::OnClockTick);
    GetClock().OnEnd.Connect(*this, &TournamentGameManager::OnTimeUp);
}

const TournamentConfigEntity& TournamentGameManager::GetCurrentTournamentEntity() const {
    const bool areAllRoundsOver = battleData.CurrentBattleIndex >= TournamentUserData::Rounds;
    const int roundNumber = areAllRoundsOver ? TournamentUserData::Rounds : battleData.CurrentBattleIndex + 1;
    return Base::TournamentConfig[roundNumber];
}

Routine TournamentGameManager::PlayBattle() {
    SpawnHeroes();
    ActivateStartAbilities();
    AllowWeakBotToSurrender();  // during the rounds
    pauseBetweenRounds = PauseRoutinesAndHeroes();
    On::RunGame.Post();
    On::EnterTournament.Post(GetCurrentTournamentEntity());
    while (!IsMatchDecided()) {
        co_await PrepareRound();
        pauseBetweenRounds.Release();
        co_await PlayRound();
        pauseBetweenRounds = PauseRoutinesAndHeroes();
        co_await FinishRound();
    }
    EndMatchAfterLastRound();
}

void TournamentGameManager::SpawnHeroes() {
    player = &SpawnPlayer(GetStartPosition(PlayerIndex), PlayerIndex, StartAbilities::HeroAndWeaponAbility);
    bot = &SpawnBot(GetOpponentData(), GetStartPosition(BotIndex), BotIndex, StartAbilities::HeroAndWeaponAbility);
    bot->SetCollisionLayers(TagTeam::Enemy);
    GetComponent<BattleBehavior>()->SetFighters(*bot, *player);
    battleData.Player = {.Name = player->Name, .Skin = player->Skin};
    battleData.Competitor = {.Name = bot->Name, .Skin = bot->Skin};
}

// In duels, the start abilities of the player act at twice their level, and those of the bot at three times their
// level. SpawnPlayer() and SpawnBot() have already doubled both, so only the bot gets the bonus once more.
void TournamentGameManager::ActivateStartAbilities() {
    bot->LearntAbilities.AddCurrentLevelsAsBonus();
    player->GetComponent<ApplyAbility>()->ApplyLearntAbilities();
    bot->GetComponent<ApplyAbility>()->ApplyLearntAbilities();
}

bool TournamentGameManager::IsMatchDecided() const {
    return battleData.GetMatchResult() != TournamentRoundResult::None;
}
