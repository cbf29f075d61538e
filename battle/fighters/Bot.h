#pragma once
#include "battle/fighters/BotTactics.h"
#include "battle/fighters/Hero.h"
#include "content/arena/Bot.h"
#include "engine/physics/Agent.h"
#include "save/run/Level.h"

// A hero that the computer controls. It chooses its own abilities, attacks or flees at random, and walks around
// obstacles.
class Bot : public Hero {
public:
    // Set the following three members before calling StartNewLife().
    HeroPvpData PvpInfo;
    BotType Type = BotType::Noob;
    Ref<BotTactics> Tactics;  // nullptr = default tactics

    // Loads the hero and pet from PvpInfo and starts the bot.
    void StartNewLife() override;
    // Learns or improves a random ability. Chooses from `abilityIndices` and the ability that belongs to the bot's
    // hero. New abilities start at level 2. Returns nullptr if no ability is available.
    const AbilityEntity* LearnRandomAbility(std::vector<int> abilityIndices);
    // Earns points every few seconds, depending on the bot's type and rank.
    void StartEarningPoints();
    // Cancels the current decision and makes a new one.
    void RestartDecisionLoop();

    // Returns the direction of the weapon in degrees. The direction contains a random error that differs in each call.
    float GetWeaponAngle() const override;
    // Returns a random walkable position that is `preferredDistance` away from `position`. If no position at this
    // distance is walkable, tries shorter distances. If all attempts fail, returns `position`, clamped to the map.
    Point GetWalkablePositionAround(Point position, float preferredDistance) const;

protected:
    void OnWake() override;
    void LoadStats() override;
    Routine StayFrozen(float duration) override;
    void Update() override;

private:
    BotTactics& GetTactics() const;
    // Returns nullptr if the hero can learn none of the abilities.
    const AbilityEntity* ChooseRandomAbility(std::vector<int> abilityIndices) const;
    // Learns a random branch of `ability`. Returns false if no branch is available yet.
    bool LearnRandomBranch(const AbilityEntity& ability);
    // Raises the level of an ability. If an attack already has its highest level, unlocks its ultimate instead.
    void LearnNextLevel(const AbilityEntity& ability);
    Routine RunDecisionLoop();
    // Decides at random between fleeing and attacking.
    bool ShouldFlee() const;
    Routine AttackTarget();
    // Flees for a limited time or until a wall is close.
    Routine FleeFromPlayer();
    Routine WalkToRandomPosition();
    Routine EarnPoints();
    // Returns a random number of points to earn. It depends on the bot's type and rank.
    int RollEarnedPoints() const;
    // Waits until the bot has arrived at its goal, but at most `timeout` seconds.
    Routine WaitForArrival(float timeout);
    // Walks to `goal`, or in the opposite direction if `goal` is blocked.
    void WalkToOrTurnBack(Point goal);
    void WalkAwayFrom(Point position);
    // Aims attacks in this direction, and mirrors the figure if the bot walks to the other side.
    void TurnTowards(Direction direction);
    bool IsNearWall() const;

    Agent* agent = nullptr;    // path finding
    float nextFleeChance = 0;  // probability of fleeing next, 0 to 1
    Point lastPosition;        // position in the previous update
    RoutineHandle thinking, earning;
};
