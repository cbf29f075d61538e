#pragma once
#include "content/arena/Tournament.h"
#include "modes/shared/SideBattle.h"
#include "modes/tournament/duel/TournamentBattleData.h"

// A ranked duel between the player and a bot. The first side to win two rounds wins. Each round starts with a choice of
// abilities. When the time of a round is up, both heroes burn until one of them dies.
class TournamentGameManager : public SideBattle {
public:
    // Returns the current duel, or nullptr outside of duels.
    static TournamentGameManager* GetCurrent();
    static TournamentGameManager* S() { return GetCurrent(); }

    const TournamentBattleData& GetBattleData() const { return battleData; }
    Player& GetPlayer() const { return *player; }
    Bot& GetBot() const { return *bot; }
    // Returns the configuration of the current round, or of the last round after the duel.
    const TournamentConfigEntity& GetCurrentTournamentEntity() const;

    // Ends a running duel because one side surrenders. The loser dies, and all remaining rounds count for the winner.
    void EndDuelBySurrender(TournamentRoundResult playerResult);
    void QuickEndGame(TournamentRoundResult playerResult) { EndDuelBySurrender(playerResult); }
    // Called when the game moves to the background. Counts a running duel as lost and posts the result immediately,
    // because the game may be closed in the background.
    void OnAppBackgrounded();

    Direction GetBotAimDirection(const Hero& bot) override;
    void FreezeOpponents(const Hero& hero, float duration) override;
    void ApplyNuclearExplosion(DamageData damage) override;

    bool CanSeeTarget(const Bot& bot) override;
    float GetFleeChance(float defaultChance) override { return GetCurrentTournamentEntity().RarityBotAttack; }
    Point GetAttackPosition(const Bot& bot) override;
    std::optional<Point> FindNextRoamPosition(const Bot& bot) override;

protected:
    void OnWake() override;
    Routine PlayBattle() override;
    void OnCardPicked() override;

private:
    static constexpr int PlayerIndex = 0, BotIndex = 1;  // of the start positions and of the name colors

    Routine FreezeHero(Ref<Hero> hero, float duration);
    void SpawnHeroes();
    // Allows the bot to surrender if the bot is much weaker than the player.
    void AllowWeakBotToSurrender();
    Routine PrepareRound();
    void ResetHeroes();
    Routine OfferAbilitiesForRound();
    Routine PlayRound();
    Routine FinishRound();
    Routine WaitUntilAnyHeroDies();
    void EndDuelAfterLastRound();
    // Waits for a random time. Then the bot may surrender, which ends the duel. The round may already be over by then.
    Routine LetBotSurrenderAtRandomTime();
    // Decides at random whether the bot surrenders.
    bool RollBotSurrenderChance();
    void OnClockTick(int secondsLeft) { On::UpdateHUDTimerTournament.Post(secondsLeft); }
    void OnTimeUp();
    void StopRound(TournamentRoundResult playerResult);
    // Stops the clock, the alarm, and all burning and freezing effects.
    void StopRoundEffects();
    // Whether one side has won enough rounds.
    bool IsDuelDecided() const;
    // Stops the battle and saves the player's result. Check IsOver() first, because a duel is decided only once.
    // `isGivenUp` is true if the player surrendered in the first round.
    void DecideDuel(TournamentRoundResult playerResult, bool isGivenUp = false);
    void ShowSurrender(TournamentRoundResult playerResult);
    Routine ShowDuelResult();
    void PostDuelResultEvent();
    Hero& GetOpponentOf(const Human* fighter) const;

    Player* player = nullptr;
    Bot* bot = nullptr;
    TournamentBattleData battleData;
    bool botCanSurrender = false;
    TournamentRoundResult pendingResult = TournamentRoundResult::None;
    ScopedHold pauseBetweenRounds;              // held except during PlayRound()
    std::vector<RoutineHandle> freezeRoutines;  // routines that keep a hero frozen
};
