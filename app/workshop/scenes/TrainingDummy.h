#pragma once
#include <vector>

#include "battle/fight/Human.h"
#include "engine/world/Template.h"

// A training dummy that cannot die and strikes back at the nearest enemy within `Reach`.
class TrainingDummy : public Human {
public:
    static constexpr float DefaultReach = 2.5f;
    float Reach = DefaultReach;
    const Template* spark = nullptr;
    FIELDS_AFTER(Human, Reach, spark)

    std::vector<DamageData> Hits;  // all hits that the dummy has taken
    Vec WalkDirection;             // the dummy walks at the speed of a hero; zero = it stands still

    // Returns the dummy of the current scene. Throws a ScriptError if there is none.
    static TrainingDummy& GetCurrent();
    void Hit(DamageData damage) override;

protected:
    void Update() override;

private:
    void OnWake() override;
    void OnStart() override;
    Routine StrikeRepeatedly();
    void StrikeNearestEnemy();
    // Returns nullptr if no enemy is within `Reach`.
    const Object* FindNearestEnemy();
};
