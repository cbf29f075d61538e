#include "modes/shared/Stature.h"

#include "battle/fighters/Hero.h"
#include "engine/view/DrawWorld.h"

namespace {
// Among fighters of his size the player is drawn over all others, or he would not find himself there. Whoever has
// outgrown them would hide those who fight him, so all who stand before his picture are drawn over it.
class Stature : public Component {
    void OnWake() override {
        hero = Get<Hero>();
        group = Get<SortingGroup>();
    }

    void LateUpdate() override {
        constexpr float outgrown = 1.3f;
        constexpr float head = 1.2f;  // where the usual figure ends, from his middle
        float size = hero->giantation->Scale.Y;
        bool isGreat = size > outgrown;
        group->Order = OrderOfFighters + (hero->IsPlayer && !isGreat);
        group->Depth = isGreat ? head * size : 0;
    }

    Hero* hero = nullptr;
    SortingGroup* group = nullptr;
};
COMPONENT(Stature)
}  // namespace
