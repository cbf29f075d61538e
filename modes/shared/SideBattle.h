#pragma once
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Bot.h"
#include "battle/fighters/Player.h"
#include "framework/GameManager.h"
#include "modes/shared/BattleClock.h"
#include "modes/shared/UIPickBatch.h"

struct EnemyDieData;

// What all battles beside the campaign share: heroes who are brought in and pick in batches, a clock, and an end that
// comes once. A mode says in OnWake how its rules differ, and in Course what happens from the first moment on.
//
//     Scene/Tournament   SideMap  TournamentGameManager playerPrb=Prefabs/Player botPrb=Prefabs/Bot
class SideBattle : public BattleRules, public BotTactics {
public:
    const Template *playerPrb = nullptr, *botPrb = nullptr;
    Object* posHeroes = nullptr;  // its children are the places where heroes begin
    std::string Music = "Main";
    FIELDS(playerPrb, botPrb, posHeroes, Music)

    // The one of this battle; nothing in the campaign and outside of battles.
    static SideBattle* S();

    // Of the same object.
    BattleClock& GetClock() const { return *Get<BattleClock>(); }
    // Decided or left.
    bool IsOver() const { return bool(endPause); }
    // Out to the menu, without a result unless there is one already. On::Surrender does the same.
    void LeaveToMenu();

protected:
    // The mode and its own table of cards; a mode's own OnWake begins with it.
    void Init(GameMode mode, AbilityTable& abilities);
    void OnStart() override;
    void OnDestroy() override;
    // The battle from its beginning. It is ended, with all that it holds, as soon as the battle is over.
    virtual Routine PlayBattle() { co_return; }

    // Where the hero with that number begins.
    Point GetStartPosition(int heroIndex) const;
    // The player in his gear, whom the camera follows, with his own ability and, if he is `armed` and the mode knows
    // it, his weapon's.
    Player& SpawnPlayer(Point position, int color = 0, bool withWeapon = true);
    // A bot with his own ability, and with his weapon's if he is `armed`, each with a head start of its own. He goes by
    // this battle's tactics.
    Bot& SpawnBot(const HeroPvpData& data, Point position, int color, bool withWeapon = false);
    const std::vector<Bot*>& GetBots() const { return bots; }
    // What the heroes have learnt before the battle acts twice as high in it; for rivals who are there already, to whom
    // SpawnBot has given a head start, three times.
    void AddHeadStart();
    // Each bot picks once by chance, of these abilities and his own.
    void PickForBots(const std::vector<int>& abilityIndices);

    // So many picks of the player's, within so many seconds or without a limit for 0. The battle stands meanwhile.
    Routine OfferCards(int count, int timeLimit = 0);
    // The player has made one of them.
    virtual void OnCardPicked() {}

    // The one way to end: the course and the clock stop, open choices and questions close, and the battle stands for
    // good. False: it was over already, and nothing is to be told or paid.
    [[nodiscard]] bool TryEndBattle();

private:
    void ForwardKill(const EnemyDieData& death);

    std::vector<Bot*> bots;
    RoutineHandle course;
    bool hasLeft = false;
    Hold endPause;  // stands from the end on
};
