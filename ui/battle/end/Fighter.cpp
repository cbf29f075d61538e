#include "battle/fighters/Player.h"

namespace {
// Turns a puppet on the screen into the hero who has just fought. It is written before the Puppet, so that the hero is
// there when his move begins.
class Fighter : public Component {
    void OnEnable() override {
        if (Player::S()) Get<Puppet>()->puppet = Figure::Find("Hero/" + std::to_string(Player::S()->Skin));
    }
};
COMPONENT(Fighter)
}  // namespace
