#pragma once
#include "battle/map/Breakable.h"
#include "engine/world/Template.h"

// A gift from the Santa boss. It falls from the sky and disappears after a while. It contains coins, diamonds or a
// bomb.
class BoxRewardSantaClauseBox : public Breakable {
public:
    Object* body = nullptr;       // disabled while the gift falls
    Object* wrappings = nullptr;  // parent of the different wrappings, one of which is shown at random
    const Template* bomb = nullptr;
    FIELDS(body, wrappings, bomb)

    // Falls from `fallStart` to `landingPosition`. The gift can be opened after it has landed.
    void FallFromSky(Point fallStart, Point landingPosition, float fallSpeed);

private:
    void OnEnable() override;
    void DropContent(Point position) override;
    Routine DisappearAfterTimeout();
    static void DropCurrency(const LootData& currency, Point position);
    void SpawnBomb(Point position);
};
