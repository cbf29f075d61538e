#include "battle/fighters/Player.h"

namespace {
// Shows a red ring around a bot while the bot is an enemy of the player. Enemies can change whenever there is a new
// titan.
class FoeSigns : public Component {
public:
    Object* ring = nullptr;
    FIELDS(ring)

private:
    void LateUpdate() override { ring->SetActive(!GetComponent<Hero>()->IsAllyOf(GetPlayer())); }
};
COMPONENT(FoeSigns);
}  // namespace
