#include "engine/view/Puppet.h"
#include "save/player/Hero.h"

namespace {
// Shows the chosen hero with the puppet of the same object. Updates whenever the object becomes active.
class ChosenHero : public Component {
    void OnEnable() override { Get<Puppet>()->puppet = Figure::Find("Hero/" + std::to_string(Save::Hero.Skin)); }
};
COMPONENT(ChosenHero)
}  // namespace
