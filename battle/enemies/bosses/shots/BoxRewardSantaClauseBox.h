#pragma once
#include "battle/map/Breakable.h"
#include "engine/world/Template.h"

// A gift that falls from the sky and lies there for a while. Who opens it finds coins, diamonds or a ticking bomb.
class BoxRewardSantaClauseBox : public Breakable {
public:
    Object* body = nullptr;       // what can be touched and struck
    Object* wrappings = nullptr;  // one of its parts is shown
    const Template* bomb = nullptr;
    FIELDS(body, wrappings, bomb)

    // Falls from one place to the other. It can be opened once it is there.
    void Set(Point start, Point end, float speed);

private:
    void OnEnable() override;
    void DropContent(Point position) override;
    Routine DisappearAfterTimeout();
    void SpawnBomb(Point position);
};
