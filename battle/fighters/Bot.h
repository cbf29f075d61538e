#pragma once
#include "battle/fighters/BotTactics.h"
#include "battle/fighters/Hero.h"
#include "content/arena/Bot.h"
#include "engine/physics/Agent.h"
#include "save/run/Level.h"

// A hero whom nobody steers. He has picks of his own, closes in or flees by chance, and walks around what is in the
// way.
class Bot : public Hero {
public:
    // All three before Set.
    HeroPvpData PvpInfo;
    BotType Type = BotType::Noob;
    Ref<BotTactics> Tactics;  // the arena's, if nobody says otherwise

    // He becomes whom PvpInfo describes, pet and all, and sets out.
    void Set() override;
    // One level, branch or ultimate by chance, of these abilities or of his own. What is new to him acts at level 2.
    // Returns what he has raised.
    const AbilityEntity* PickRandomAbility(std::vector<int> abilityIndices);
    // From now on he gains points every few seconds, as many as his type and his place bring.
    void StartEarningPoints();
    // He forgets what he was about to do, and decides anew.
    void RestartThinking();

    // His hand is not steady: each call may answer otherwise.
    float GetWeaponAngle() const override;
    // Where he can stand, at that distance from a place or nearer to it; the place itself if there is no such ground.
    Point GetWalkablePositionNear(Point position, float radius) const;

protected:
    void OnWake() override;
    void GetData() override;
    Routine StayFrozen(float duration) override;
    void Update() override;

private:
    BotTactics& GetTactics() const;
    // Any branch that is left, if one is due. False: none is.
    bool PickRandomBranch(const AbilityEntity& ability);
    Routine Think();
    Routine AttackTarget();
    Routine FleeFromTarget();
    Routine WalkToRandomPosition();
    Routine EarnPoints();
    // Walks on for so long, or until he is there.
    Routine WalkFor(float duration);
    void WalkTo(Point goal);
    bool IsNearWall() const;

    Agent* agent = nullptr;  // of the same object
    float fleeChance = 0;    // how likely he flees next
    Point lastPosition;      // where he stood a step ago
    RoutineHandle thinking, earning;
};
