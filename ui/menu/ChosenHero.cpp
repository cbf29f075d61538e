#include "engine/view/Puppet.h"
#include "save/player/Hero.h"

namespace {
// Shows the selected hero on the Puppet of the same object. Updates the hero whenever the object becomes active.
class ChosenHero : public Component {
public:
    std::string Looks = "Hero";  // folder of the figure: "Hero" or "Attacker"
    FIELDS(Looks)

private:
    void OnEnable() override {
        GetComponent<Puppet>()->puppet = Figure::Find(Looks + "/" + std::to_string(Save::Hero.SelectedHero()));
    }
};
COMPONENT(ChosenHero);
}  // namespace
