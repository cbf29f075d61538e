#include "battle/enemies/bosses/EventBoss.h"

#include "battle/enemies/KillLoot.h"
#include "battle/fight/BattleRules.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"

COMPONENT(EventBoss, Boss)

void EventBoss::Set() {
    isPanic = isDisappearing = false;
    Boss::Set();
    hpAtLastDrop = MaxHp;
}

void EventBoss::OnDamaged() {
    DropParams sheds = GetDropParams();
    if (IsDead() || (hpAtLastDrop - Hp) * 100 < sheds.HealthPercent * MaxHp) return;
    hpAtLastDrop = Hp;
    DropItems(sheds.Count, sheds.Value);
    OnItemsDropped();
}

// A new batch takes the place of one that is still falling.
void EventBoss::DropItems(int count, int value) { Run(droppingItems, DropItemsOneByOne(count, value)); }

Routine EventBoss::DropItemsOneByOne(int count, int value) {
    using MathExtension::Random;
    DropParams sheds = GetDropParams();
    for (int i = 0; i < count; i++) {
        sheds.Motion.Offset = Vec{Random(-sheds.Radius, sheds.Radius), Random(-sheds.Radius, sheds.Radius)};
        BattleRules::S().DropLoot({sheds.Type, value}, Position(), sheds.Motion);
        if (sheds.Interval > 0) co_await Seconds(sheds.Interval);
    }
}

void EventBoss::SetRemainingTime(int seconds, int panicSeconds) {
    if (IsDead() || !IsActive() || isDisappearing) return;
    if (seconds <= 0) return RunAction(Disappear());
    if (seconds != panicSeconds) return;
    isPanic = true;
    if (IsFighting()) RunAction(Panic());
}

// One who was just coming up at that second panics as soon as he is there.
void EventBoss::ChooseAction() {
    if (isPanic) RunAction(Panic());
    else Boss::ChooseAction();
}

Routine EventBoss::Panic() {
    ClearMarkers();
    sa->Play("Thought_Loop", true);
    co_await Until([] { return false; });
}

Routine EventBoss::Disappear() {
    isPanic = isDisappearing = true;
    ClearStatusEffects();
    Hold unstopped = BlockFreezeAndStun();
    Pool::Spawn(*effDisappearPrefab, World::GetScene()).SetWorldPosition(Position());
    co_await sa->Play("Disappear");
    Die(nullptr);
}

void EventBoss::Die(Human* killer) {
    if (!isDisappearing) return Boss::Die(killer);
    content->SetActive(false);
    if (IsDead()) DropKillLoot(*this);  // whoever strikes him down as he goes has his money, and none of his presents
    EndOwnLife("Disappear", killer);
}

void EventBoss::PostDeath(EnemyDieData death) {
    if (!death.WasKilled) death.Exp = Entity->Exp;
    Boss::PostDeath(death);
}

void EventBoss::DropLoot(bool isKilled) {
    Boss::DropLoot(isKilled);
    if (isKilled) DropItems(GetDropParams().KillCount, GetDropParams().KillValue);
}
