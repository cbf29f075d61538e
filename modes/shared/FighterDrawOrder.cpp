#include "modes/shared/FighterDrawOrder.h"

#include "battle/fighters/Player.h"
#include "engine/view/DrawWorld.h"

namespace {
enum Order { BelowPlayer = 3, OfPlayer, OverPlayer };

float GetSize(const Hero& hero) { return hero.giantation->Scale.Y; }

// Controls whether a hero is drawn in front of or behind other fighters. Larger heroes are drawn farther back, so that
// they do not hide smaller fighters.
class Stature : public Component {
    void LateUpdate() override {
        constexpr float depthPerSize = 3;  // units; must be greater than the distance by which the feet move down
        const Hero& hero = *GetComponent<Hero>();
        SortingGroup& group = *GetComponent<SortingGroup>();
        group.Order = hero.IsPlayer ? OfPlayer : GetFighterDrawOrder(GetSize(hero));
        group.Depth = depthPerSize * (GetSize(hero) - 1);
    }
};
COMPONENT(Stature);
}  // namespace

int GetFighterDrawOrder(float fighterSize) {
    constexpr float minSizeRatio = 1.3f;
    return GetSize(*GetPlayer()) > minSizeRatio * fighterSize ? OverPlayer : BelowPlayer;
}
