#include "modes/shared/FighterDrawOrder.h"

#include "battle/fighters/Player.h"
#include "engine/view/DrawWorld.h"

namespace {
enum Order { BelowPlayer = 3, OfPlayer, OverPlayer };

float SizeOf(const Hero& hero) { return hero.giantation->Scale.Y; }

// Sorts a hero in front of or behind other fighters. Larger heroes are drawn as if they were farther back, so that they
// do not hide smaller fighters.
class Stature : public Component {
    void LateUpdate() override {
        constexpr float height = 2;  // of a hero of normal size
        const Hero& hero = *Get<Hero>();
        SortingGroup& group = *Get<SortingGroup>();
        group.Order = hero.IsPlayer ? OfPlayer : GetFighterDrawOrder(SizeOf(hero));
        group.Depth = height * (SizeOf(hero) - 1);
    }
};
COMPONENT(Stature)
}  // namespace

int GetFighterDrawOrder(float size) {
    constexpr float outgrown = 1.3f;
    return SizeOf(*Player::S()) > outgrown * size ? OverPlayer : BelowPlayer;
}
