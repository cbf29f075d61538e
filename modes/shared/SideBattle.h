#pragma once
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Bot.h"
#include "battle/fighters/Player.h"
#include "framework/GameManager.h"
#include "modes/shared/BattleClock.h"
#include "modes/shared/UIPickBatch.h"

struct EnemyDieData;

// Base class for all battles outside of the campaign. Creates the heroes, offers cards, and has a clock and a single
// end. A mode changes the rules in OnWake() and runs the battle in PlayBattle().
//
//     Scene/Tournament   SideMap  TournamentGameManager playerPrb=Prefabs/Player botPrb=Prefabs/Bot
class SideBattle : public BattleRules, public BotTactics {
public:
    const Template *playerPrb = nullptr, *botPrb = nullptr;
    Object* posHeroes = nullptr;  // contains the start positions of the heroes
    std::string Music = "Main";
    FIELDS(playerPrb, botPrb, posHeroes, Music)

    // Returns nullptr in the campaign and outside of battles.
    static SideBattle* S();

    BattleClock& GetClock() const { return *Get<BattleClock>(); }
    // Whether the battle has been decided or the player has left.
    bool IsOver() const { return bool(endPause); }
    // Returns to the menu. If the battle is not over, it ends without a result. Also called for On::Surrender.
    void LeaveToMenu();

protected:
    // Sets the mode and its ability table. Must be called first in OnWake().
    void Init(GameMode mode, AbilityTable& abilities);
    void OnStart() override;
    void OnDestroy() override;
    // Runs the battle. The routine is stopped when the battle is over.
    virtual Routine PlayBattle() { co_return; }

    // Returns the start position of a hero. The positions repeat if there are more heroes.
    Point GetStartPosition(int heroIndex) const;
    // Creates the player's hero with its own ability, and makes the camera follow the hero. `withWeapon` adds the
    // ability of the main weapon.
    Player& SpawnPlayer(Point position, int color = 0, bool withWeapon = true);
    // Creates a bot that uses the tactics of this battle. Its abilities get a head start. `withWeapon` adds the ability
    // of its main weapon.
    Bot& SpawnBot(const HeroPvpData& data, Point position, int color, bool withWeapon = false);
    const std::vector<Bot*>& GetBots() const { return bots; }
    // Increases the head start of each hero's abilities by their current level. This doubles the effective levels, or
    // triples the levels of bots, which already have a head start from SpawnBot().
    void AddHeadStart();
    // Lets each bot pick a random ability from this list, or its own ability.
    void PickForBots(const std::vector<int>& abilityIndices);

    // Offers cards `count` times while the battle is paused. `timeLimit` is in seconds; 0 = no limit.
    Routine OfferCards(int count, int timeLimit = 0);
    // Called each time the player has picked a card.
    virtual void OnCardPicked() {}

    // Ends the battle: stops its routine and its clock, closes open dialogs, and pauses everything permanently. Returns
    // false if the battle was already over. The caller must not grant rewards in this case.
    [[nodiscard]] bool TryEndBattle();

private:
    void ForwardKill(const EnemyDieData& death);

    std::vector<Bot*> bots;
    RoutineHandle course;
    bool hasLeft = false;
    Hold endPause;  // held since the end of the battle
};
