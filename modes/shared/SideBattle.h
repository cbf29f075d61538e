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
    static SideBattle* GetCurrent();

    BattleClock& GetClock() const { return *GetComponent<BattleClock>(); }
    // Whether the battle has been decided or the player has left.
    bool IsOver() const { return bool(endPause); }
    // Returns to the menu. If the battle is not over, it ends without a result.
    void ReturnToMenu();

protected:
    // Sets the mode, its ability table, and the rules that all battles outside of the campaign share. Must be called
    // first in OnWake(). Derived classes can then change single rules.
    void InitBattle(GameMode mode, AbilityTable& abilityTable);
    void OnStart() override;
    void OnDestroy() override;
    // Runs the battle. The routine is stopped when the battle is over.
    virtual Routine PlayBattle() { co_return; }

    // Returns the start position of a hero. The positions repeat if there are more heroes.
    Point GetStartPosition(int heroIndex) const;
    // Whether the abilities with which heroes start act at twice their level. Ability cards still show the original
    // level.
    bool DoublesStartAbilities = true;
    // The abilities with which a hero starts: only its own ability, or also that of its main weapon.
    enum class StartAbilities { HeroAbility, HeroAndWeaponAbility };
    // Creates the player's hero, and makes the camera follow the hero. `nameColorIndex` is an index into
    // Constant::NameColors.
    Player& SpawnPlayer(Point position, int nameColorIndex = 0,
                        StartAbilities startAbilities = StartAbilities::HeroAndWeaponAbility);
    // Creates a bot that uses the tactics of this battle.
    Bot& SpawnBot(const HeroPvpData& heroData, Point position, int nameColorIndex,
                  StartAbilities startAbilities = StartAbilities::HeroAbility);
    const std::vector<Bot*>& GetBots() const { return bots; }
    // Lets each bot learn a random ability: one of `abilityIndices` or the special ability of the bot's hero.
    void PickAbilityForEachBot(const std::vector<int>& abilityIndices);

    // Offers cards `choiceCount` times while the battle is paused. `timeLimit` is in seconds; 0 = no limit.
    Routine OfferAbilityCards(int choiceCount, int timeLimit = 0);
    // Called each time the player has picked a card.
    virtual void OnCardPicked() {}

    // Ends the battle: stops the clock and all heroes, and closes open dialogs. Check IsOver() first, because a battle
    // ends only once and grants rewards only once.
    void StopFight();

private:
    void SetDefaultRules();
    void NotifyAbilitiesOfKill(const EnemyDieData& death);

    std::vector<Bot*> bots;
    RoutineHandle course;
    bool hasLeft = false;
    ScopedHold endPause;  // pauses the battle after its end
};
