#include "battle/enemies/bosses/EventBoss.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/Places.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"

COMPONENT(EventBoss, Boss)

void EventBoss::Set() {
    isDisappear = false;
    Boss::Set();
    lastHp = MaxHp;
}

void EventBoss::Hit(DamageData damage) {
    Boss::Hit(damage);
    Shedding sheds = Sheds();
    if (IsDead() || (lastHp - Hp) * 100 < sheds.Percent * MaxHp) return;
    lastHp = Hp;
    Shed(sheds.Number, sheds.Worth);
    OnShed();
}

void EventBoss::Shed(int number, int worth) {
    for (; number > 0; number--)
        BattleRules::S().Drop({Sheds().What, worth}, FreePlaceAround(Position(), {0, Sheds().Radius}));
}

void EventBoss::CountDown(int seconds, int panicAt) {
    if (IsDead() || !IsLive()) return;
    if (seconds == panicAt && IsFighting()) Act(Panic());
    if (seconds > 0) return;
    isDisappear = true;
    AnimDie = "Disappear";
    Pool::Spawn(*effDisappearPrefab, World::Scene()).SetWorldPosition(Position());
    Die(nullptr);
}

Routine EventBoss::Panic() {
    sa->Play("Thought_Loop", true);
    co_await Until([] { return false; });
}

void EventBoss::OnDie(bool counts) {
    if (counts && !isDisappear) Shed(Sheds().WhenKilled, Sheds().WorthWhenKilled);
}
