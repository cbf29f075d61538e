#include "battle/fighters/Player.h"

namespace {
// Sides change in the titan battle: a bot stands in his red ring only while he is against the player.
class FoeSigns : public Component {
public:
    Object* ring = nullptr;
    FIELDS(ring)

private:
    void LateUpdate() override { ring->SetActive(!Get<Hero>()->IsAllyOf(Player::S())); }
};
COMPONENT(FoeSigns)
}  // namespace
