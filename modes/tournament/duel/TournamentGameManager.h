#pragma once
#include "content/arena/Tournament.h"
#include "modes/shared/SideBattle.h"
#include "modes/tournament/duel/TournamentBattleData.h"

// A ranked duel between the player and a bot. The first side to win two rounds wins. Each round starts with a choice of
// abilities. When the time of a round is up, both heroes burn until one of them dies.
class TournamentGameManager : public SideBattle {
public:
    // Returns nullptr outside of duels.
    static TournamentGameManager* S();

    const TournamentBattleData& GetData() const { return battleData; }
    Player& GetPlayer() const { return *player; }
    Bot& GetBot() const { return *bot; }
    // Returns the configuration of the current round, or of the last round after the match.
    const TournamentConfigEntity& GetCurrentTournamentEntity() const;

    // Ends a running match at once. The loser dies, and all remaining rounds count for the winner.
    void QuickEndGame(TournamentRoundResult result);
    // Called when the game moves to the background. Counts a running match as lost and posts the result immediately,
    // because the game may be closed in the background.
    void OnBackground();

    Direction GetBotAim(const Hero& bot) override;
    void FreezeOpponents(const Hero& hero, float duration) override;
    void ApplyNuclearHit(DamageData damage) override;

    bool CanSeeTarget(const Bot& bot) override;
    float GetFleeChance(float defaultChance) override { return GetCurrentTournamentEntity().RarityBotAttack; }
    Point GetAttackPosition(const Bot& bot) override;
    std::optional<Point> FindRoamPosition(const Bot& bot) override;

protected:
    void OnWake() override;
    Routine PlayBattle() override;
    void OnCardPicked() override;

private:
    Routine FreezeFor(Ref<Hero> hero, float duration);
    void SpawnHeroes();
    bool CheckBotCanSurrender() const;
    Routine PrepareRound();
    Routine PlayRound();
    Routine TrySurrenderBot();
    Routine SurrenderBot();
    void OnTick(int seconds) { On::UpdateHUDTimerTournament.Post(seconds); }
    void OnTimeUp();
    void EndRound(TournamentRoundResult result);
    // Stops the clock, the alarm, and all burning and freezing effects.
    void StopRoundEffects();
    // Ends the match. Returns false if the match was already over.
    bool EndMatch(TournamentRoundResult result, bool hasSurrendered = false);
    void ForfeitMatch(TournamentRoundResult result);
    Routine AnnounceResult();
    void PostResult();
    Hero& GetOpponentOf(const Human* fighter) const;

    Player* player = nullptr;
    Bot* bot = nullptr;
    TournamentBattleData battleData;
    bool botCanSurrender = false;
    TournamentRoundResult pendingResult = TournamentRoundResult::None;
    Hold roundPause;
    std::vector<RoutineHandle> freezeRoutines;  // routines that keep a hero frozen
};
