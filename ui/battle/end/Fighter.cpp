#include "battle/fighters/Player.h"

namespace {
// Turns a puppet on the screen into the hero who has just fought. It is written before the Puppet, so that the hero is
// there when his move begins.
class Fighter : public Component {
public:
    std::string Looks = "Hero";  // or "Beaten"
    FIELDS(Looks)

private:
    void OnEnable() override {
        if (Player::S()) Get<Puppet>()->puppet = Figure::Find(Looks + "/" + std::to_string(Player::S()->Skin));
    }
};
COMPONENT(Fighter)
}  // namespace
