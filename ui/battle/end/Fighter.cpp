#include "battle/fighters/Player.h"

namespace {
// Displays the player's hero with the Puppet component of the same object. Templates must list this component before
// the Puppet, so that the first animation already shows the hero.
class Fighter : public Component {
public:
    std::string Looks = "Hero";  // folder of the figure: "Hero", "Winner" or "Beaten"
    FIELDS(Looks)

private:
    void OnEnable() override {
        if (GetPlayer()) GetComponent<Puppet>()->puppet = Figure::Find(Looks + "/" + std::to_string(GetPlayer()->Skin));
    }
};
COMPONENT(Fighter);
}  // namespace
