#include "battle/fighters/Player.h"

namespace {
// Shows a red ring around a bot while it is an enemy of the player. Sides change whenever there is a new titan.
class FoeSigns : public Component {
public:
    Object* ring = nullptr;
    FIELDS(ring)

private:
    void LateUpdate() override { ring->SetActive(!Get<Hero>()->IsAllyOf(Player::S())); }
};
COMPONENT(FoeSigns)
}  // namespace
