// A boss of a holiday event. It drops event items each time it has lost some health, and after a kill. The player has a
// limited time to kill it:
// 1. In the last seconds, the boss stands still (StandStill()).
// 2. When the time is over, it disappears (Disappear()). This does not count as a kill.
// 3. If the player kills the boss while it disappears, it drops its ordinary loot, but no event items.
#include "battle/enemies/bosses/EventBoss.h"

#include "battle/enemies/KillLoot.h"
#include "battle/fight/BattleRules.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"

COMPONENT(EventBoss, Boss);

void EventBoss::StartNewLife() {
    stage = Stage::Fighting;
    Boss::StartNewLife();
    healthAtLastDrop = MaxHp;
}

void EventBoss::OnDamaged() {
    const DropParams drop = GetDropParams();
    const float lostHealth = healthAtLastDrop - Hp;
    const bool isDropDue = lostHealth * 100 >= drop.HealthLossPerDrop * MaxHp;  // `HealthLossPerDrop` is a percentage
    if (IsDead() || !isDropDue) return;
    healthAtLastDrop = Hp;
    DropItems(drop.ItemsPerDrop, drop.ItemValue);
    OnItemsDropped();
}

// Drops items around the boss. If some of the previous items are still to come, these are lost.
void EventBoss::DropItems(int count, int itemValue) { Run(droppingItems, DropItemsOneByOne(count, itemValue)); }

Routine EventBoss::DropItemsOneByOne(int count, int itemValue) {
    using MathExtension::Random;
    DropParams drop = GetDropParams();
    for (int i = 0; i < count; i++) {
        const LootData item(drop.Type, itemValue);
        drop.Motion.Offset = Vec{Random(-drop.Radius, drop.Radius), Random(-drop.Radius, drop.Radius)};
        BattleRules::GetCurrent().DropLoot(item, Position(), drop.Motion);
        if (drop.Interval > 0) co_await Seconds(drop.Interval);
    }
}

void EventBoss::SetRemainingTime(int seconds, int stopFightingThreshold) {
    if (IsDead() || !IsActive() || stage == Stage::Disappearing) return;
    if (seconds <= 0) {
        RunAction(Disappear());
    } else if (seconds <= stopFightingThreshold && stage == Stage::Fighting) {
        stage = Stage::StandingStill;
        const bool hasAppeared = IsFighting();
        if (hasAppeared) RunAction(StandStill());  // otherwise, this is the first action after the spawn animation
    }
}

void EventBoss::StartNextAction() {
    if (IsAboutToDisappear()) RunAction(StandStill());
    else Boss::StartNextAction();
}

// Keeps the boss busy until Disappear() replaces this action.
Routine EventBoss::StandStill() {
    ClearMarkers();
    LoopAnimation("Thought_Loop");
    for (;;) co_await NextStep();
}

Routine EventBoss::Disappear() {
    stage = Stage::Disappearing;
    ClearStatusEffects();
    ScopedHold freezeBlock = BlockFreezeAndStun();
    Pool::Spawn(*effDisappearPrefab, World::GetScene()).SetWorldPosition(Position());
    co_await PlayAnimation("Disappear");
    Vanish(/*lastAttacker=*/nullptr);
}

void EventBoss::Die(Human* killer) {
    if (stage == Stage::Disappearing) {
        DropRandomLoot(*this);
        Vanish(killer);
    } else {
        Boss::Die(killer);
    }
}

// Removes the boss at once, without an animation. This does not count as a kill.
void EventBoss::Vanish(Human* lastAttacker) {
    const char* noAnimation = "";
    content->SetActive(false);
    EscapeOrExplode(noAnimation, lastAttacker);
}

// Grants the experience even if the boss was not killed but has left.
void EventBoss::PostDeathEvent(EnemyDieData death) {
    if (!death.WasKilled) death.Exp = Entity->Exp;
    Boss::PostDeathEvent(death);
}

// Adds the event items to the ordinary loot of a killed boss.
void EventBoss::DropLootForKill() {
    Boss::DropLootForKill();
    const DropParams drop = GetDropParams();
    DropItems(drop.ItemCountAfterKill, drop.ItemValueAfterKill);
}
