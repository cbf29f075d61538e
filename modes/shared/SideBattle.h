#pragma once
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Bot.h"
#include "battle/fighters/Player.h"
#include "framework/GameManager.h"
#include "modes/shared/BattleClock.h"
#include "modes/shared/UIPickBatch.h"

struct EnemyDieData;

// Base class for all battles outside of the campaign. Creates the heroes, offers ability cards, and has a clock.
// Derived classes set the rules in OnWake() and run the battle in PlayBattle().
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
    // Returns to the menu. If the battle is not over, it ends without a result.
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
    // Creates the player's hero with its first abilities, and makes the camera follow the hero. `withWeapon` adds the
    // ability of the main weapon.
    Player& SpawnPlayer(Point position, int color = 0, bool withWeapon = true);
    // Creates a bot that uses the tactics of this battle. Doubles the effective level of its abilities. `withWeapon`
    // adds the ability of its main weapon.
    Bot& SpawnBot(const HeroPvpData& data, Point position, int color, bool withWeapon = false);
    const std::vector<Bot*>& GetBots() const { return bots; }
    // Adds the current level of each ability to its effective level, for all heroes. Cards ignore these additional
    // levels.
    void AddHeadStart();
    // Lets each bot pick a random ability from this list or the special ability of its hero.
    void PickForBots(const std::vector<int>& abilityIndices);

    // Offers cards `count` times while the battle is paused. `timeLimit` is in seconds; 0 = no limit.
    Routine OfferCards(int count, int timeLimit = 0);
    // Called each time the player has picked a card.
    virtual void OnCardPicked() {}

    // Ends the battle: stops the clock and all heroes, and closes open dialogs. Returns false if the battle was already
    // over. In this case, the caller must not grant rewards.
    [[nodiscard]] bool TryEndBattle();

private:
    void ForwardKill(const EnemyDieData& death);

    std::vector<Bot*> bots;
    RoutineHandle course;
    bool hasLeft = false;
    Hold endPause;  // pauses the battle after its end
};
