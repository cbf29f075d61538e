#pragma once
#include "content/arena/Tournament.h"
#include "modes/shared/SideBattle.h"
#include "modes/tournament/duel/TournamentBattleData.h"

// The ranked duel: the player against one bot, best of three rounds. Each round begins with picks; when its clock has
// run out both burn until one falls. Duel.h says how a match is begun and handed over.
class TournamentGameManager : public SideBattle {
public:
    // The one of this duel; nothing elsewhere.
    static TournamentGameManager* S();

    const TournamentBattleData& GetData() const { return battleData; }
    Player& GetPlayer() const { return *player; }
    Bot& GetBot() const { return *bot; }
    // The round that is on; the third once all are played.
    const TournamentConfigEntity& GetCurrentTournamentEntity() const;

    // Ends an undecided match at once: the loser falls, and all rounds that are left count for the other.
    void QuickEndGame(TournamentRoundResult result);
    // The player looks away. An undecided match is lost, and the result is handed over now, for he may never be back.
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
    // The clock, the alarm, the fire and the ice stop.
    void StopRoundEffects();
    // False: the match was over already.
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
    std::vector<RoutineHandle> freezeRoutines;  // that somebody has picked up, and that still last
};
