#include "battle/enemies/bosses/EventBoss.h"

#include "battle/enemies/KillLoot.h"
#include "battle/fight/BattleRules.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"

COMPONENT(EventBoss, Boss)

void EventBoss::Set() {
    isPanic = isDisappear = false;
    Boss::Set();
    lastHp = MaxHp;
}

void EventBoss::OnHurt() {
    Shedding sheds = Sheds();
    if (IsDead() || (lastHp - Hp) * 100 < sheds.Percent * MaxHp) return;
    lastHp = Hp;
    Shed(sheds.Number, sheds.Worth);
    OnShed();
}

// A new batch takes the place of one that is still falling.
void EventBoss::Shed(int number, int worth) { Run(scattering, Scatter(number, worth)); }

Routine EventBoss::Scatter(int number, int worth) {
    using MathExtension::Random;
    Shedding sheds = Sheds();
    for (int i = 0; i < number; i++) {
        sheds.Jump.By = Vec{Random(-sheds.Radius, sheds.Radius), Random(-sheds.Radius, sheds.Radius)};
        BattleRules::S().Drop({sheds.What, worth}, Position(), sheds.Jump);
        if (sheds.Every > 0) co_await Seconds(sheds.Every);
    }
}

void EventBoss::CountDown(int seconds, int panicAt) {
    if (IsDead() || !IsActive() || isDisappear) return;
    if (seconds <= 0) return Act(Disappear());
    if (seconds != panicAt) return;
    isPanic = true;
    if (IsFighting()) Act(Panic());
}

// One who was just coming up at that second panics as soon as he is there.
void EventBoss::Decide() {
    if (isPanic) Act(Panic());
    else Boss::Decide();
}

Routine EventBoss::Panic() {
    ClearMarks();
    sa->Play("Thought_Loop", true);
    co_await Until([] { return false; });
}

Routine EventBoss::Disappear() {
    isPanic = isDisappear = true;
    EndStatuses();
    Hold unstopped = ShrugOff();
    Pool::Spawn(*effDisappearPrefab, World::GetScene()).SetWorldPosition(Position());
    co_await sa->Play("Disappear");
    Die(nullptr);
}

void EventBoss::Die(Human* killer) {
    if (!isDisappear) return Boss::Die(killer);
    content->SetActive(false);
    if (IsDead()) DropKillLoot(*this);  // whoever strikes him down as he goes has his money, and none of his presents
    EndItself("Disappear", killer);
}

void EventBoss::TellDeath(EnemyDieData death) {
    if (!death.WasKilled) death.Exp = Entity->Exp;
    Boss::TellDeath(death);
}

void EventBoss::DropLoot(bool isKilled) {
    Boss::DropLoot(isKilled);
    if (isKilled) Shed(Sheds().WhenKilled, Sheds().WorthWhenKilled);
}
