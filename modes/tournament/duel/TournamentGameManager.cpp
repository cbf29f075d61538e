// The course of a duel, which PlayBattle() shows. RoundOfDuel.cpp contains the course of a round.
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

bool TournamentGameManager::IsMatchDecided() const {
    return battleData.GetBattleCurrentResult() != TournamentRoundResult::None;
}
