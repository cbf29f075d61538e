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

    Direction AimOfBot(const Hero& who) override;
    void FreezeEnemies(const Hero& of, float seconds) override;
    void HitByNuclear(DamageData damage) override;

    bool Sees(const Bot& who) override;
    float Shyness(float usual) override { return GetCurrentTournamentEntity().RarityBotAttack; }
    Point AttackGoal(const Bot& who) override;
    std::optional<Point> RoamGoal(const Bot& who) override;

protected:
    void OnWake() override;
    Routine Course() override;
    void OnPicked() override;

private:
    Routine KeepFrozen(Ref<Hero> who, float seconds);
    void BringHeroes();
    bool CheckBotCanSurrender() const;
    Routine Prepare();
    Routine Fight();
    Routine BotMayGiveUp();
    Routine BotGivesUp();
    void OnTick(int seconds) { On::UpdateHUDTimerTournament.Post(seconds); }
    void OnTimeUp();
    void EndRound(TournamentRoundResult result);
    // The clock, the alarm, the fire and the ice stop.
    void Calm();
    // False: the match was over already.
    bool End(TournamentRoundResult result, bool isGivenUp = false);
    void Forfeit(TournamentRoundResult result);
    Routine Announce();
    void HandOver();
    Hero& Other(const Human* than) const;

    Player* player = nullptr;
    Bot* bot = nullptr;
    TournamentBattleData battleData;
    bool botCanSurrender = false;
    TournamentRoundResult toHandOver = TournamentRoundResult::None;
    Hold betweenRounds;
    std::vector<RoutineHandle> ices;  // that somebody has picked up, and that still last
};
