#include "battle/fighters/Player.h"

namespace {
// Shows the hero that has just fought on a puppet of the screen. In a template, this component must come before the
// Puppet, so that the puppet's first animation already shows the hero.
class Fighter : public Component {
public:
    std::string Looks = "Hero";  // folder of the figure: "Hero" or "Beaten"
    FIELDS(Looks)

private:
    void OnEnable() override {
        if (Player::S()) Get<Puppet>()->puppet = Figure::Find(Looks + "/" + std::to_string(Player::S()->Skin));
    }
};
COMPONENT(Fighter)
}  // namespace
