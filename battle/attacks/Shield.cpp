#include "battle/attacks/Shield.h"

#include "battle/fight/Strike.h"
#include "engine/world/Pool.h"

COMPONENT(Shield)

void Shield::Set(Hero& hero, float hp, float seconds, bool hurts) {
    Hp = hp;
    Run(ending, Ending(seconds));
    auto* spikes = Get<Overlap>();
    if (!spikes) return;
    spikes->SetEnabled(hurts);  // those of the shield before end with it
    if (!hurts) return;
    spikes->Agent = ObjectTag::Hero;
    spikes->Source = &hero;
    spikes->Damage = hero.Damage();
    spikes->Ray();
}

float Shield::Hit(float value) {
    float taken = std::clamp(value, 0.f, std::max(Hp, 0.f));
    Hp -= taken;
    if (Hp <= 0) Pool::Release(Owner());
    return value - taken;
}

Routine Shield::Ending(float seconds) {
    co_await Seconds(seconds);
    Pool::Release(Owner());
}
