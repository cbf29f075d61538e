// The course of a duel, which established names call a tournament. PlayBattle() shows its rounds. RoundOfDuel.cpp
// contains the functions of a round, and EndOfDuel.cpp the end of the duel.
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

// Makes the hero's abilities act at `factor` times their level. Ability cards still show the original level.
void ActivateStartAbilities(Hero& hero, int factor) {
    AbilityModel& abilities = hero.LearntAbilities;
    for (auto& [abilityId, level] : abilities.Ability) abilities.BonusLevels[abilityId] = (factor - 1) * level;
    hero.GetComponent<ApplyAbility>()->ApplyLearntAbilities();
}
}  // namespace

TournamentGameManager* TournamentGameManager::GetCurrent() {
    return dynamic_cast<TournamentGameManager*>(SideBattle::GetCurrent());
}

void TournamentGameManager::OnWake() {
    InitBattle(GameMode::Tournament, Base::AbilityTournament);
    MaxHitFraction = Tuning().Tournament_MaxPercentDamageHP / 100.f;  // a single hit cannot decide a round
    ShowsNames = true;
    AimsAllMeteors = true;          // random meteors would rarely hit a single opponent
    MergesAtAnyLevel = true;        // a duel is too short to bring all abilities to their highest level
    DoublesStartAbilities = false;  // PlayBattle() sets the factors for both heroes
    GetClock().OnTick.Connect(*this, &TournamentGameManager::OnClockTick);
    GetClock().OnEnd.Connect(*this, &TournamentGameManager::OnTimeUp);
}

const TournamentConfigEntity& TournamentGameManager::GetCurrentTournamentEntity() const {
    const int roundNumber =
        battleData.AreAllRoundsOver() ? TournamentUserData::Rounds : battleData.CurrentRoundIndex() + 1;
    return Base::TournamentConfig[roundNumber];
}

Routine TournamentGameManager::PlayBattle() {
    SpawnHeroes();
    ActivateStartAbilities(*player, /*factor=*/2);
    ActivateStartAbilities(*bot, /*factor=*/3);
    AllowWeakBotToSurrender();  // during the rounds
    pauseBetweenRounds = PauseRoutinesAndHeroes();
    On::RunGame.Post();
    On::EnterTournament.Post(GetCurrentTournamentEntity());
    while (!IsDuelDecided()) {
        co_await PrepareRound();
        pauseBetweenRounds.Release();
        co_await PlayRound();
        pauseBetweenRounds = PauseRoutinesAndHeroes();
        co_await FinishRound();
    }
    EndDuelAfterLastRound();
}

void TournamentGameManager::SpawnHeroes() {
    player = &SpawnPlayer(GetStartPosition(PlayerIndex), PlayerIndex, StartAbilities::HeroAndWeaponAbility);
    bot = &SpawnBot(GetOpponentData(), GetStartPosition(BotIndex), BotIndex, StartAbilities::HeroAndWeaponAbility);
    bot->SetCollisionLayers(TagTeam::Enemy);
    GetComponent<BattleBehavior>()->SetFighters(*bot, *player);
    battleData.Player = {.Name = player->Name, .Skin = player->Skin};
    battleData.Competitor = {.Name = bot->Name, .Skin = bot->Skin};
}

bool TournamentGameManager::IsDuelDecided() const { return battleData.GetDuelResult() != TournamentRoundResult::None; }
