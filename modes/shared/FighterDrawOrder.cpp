#include "modes/shared/FighterDrawOrder.h"

#include "battle/fighters/Player.h"
#include "engine/view/DrawWorld.h"

namespace {
enum Order { BelowPlayer = 3, OfPlayer, OverPlayer };

float SizeOf(const Hero& hero) { return hero.giantation->Scale.Y; }

// The bigger one is drawn as if he stood farther back, so all who stand before his picture are seen.
class Stature : public Component {
    void LateUpdate() override {
        constexpr float height = 2;  // of the usual figure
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
