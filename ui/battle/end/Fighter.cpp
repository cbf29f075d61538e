#include "battle/fighters/Player.h"

namespace {
// Turns a puppet on the screen into the hero who has just fought. It stands before the puppet, which then begins to
// move.
class Fighter : public Component {
    void OnEnable() override {
        if (Player::S()) Get<Puppet>()->puppet = Figure::Find("Hero/" + std::to_string(Player::S()->Skin));
    }
};
COMPONENT(Fighter)
}  // namespace
