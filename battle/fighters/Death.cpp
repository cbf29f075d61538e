// A hero's death, and how he comes back.
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/Tuning.h"

void Hero::Die(Human* source, bool automatic) {
    if (std::exchange(died, true)) return;
    SetHp(0);
    BattleRules::S().HeroFalls(*this, source);
    BecomeHero();
    EndStatuses();
    Routines::Kill(TagOfLife());
    dead = PauseRoutines();
    Streak = 0;
    SetTouchable(false);
    if (objHp) objHp->SetActive(false);
    Run(dying, Dying());
    if (IsPlayer) Sound::Play("fall");
    HeroDieData death{this, source, Position(), automatic};
    On::DieHero.Post(death);
    auto* killer = dynamic_cast<Hero*>(death.Source.Get());
    if (killer && killer != this) killer->Credit(death);
}

void Hero::Credit(const HeroDieData& death) {
    Streak = std::min(Streak + 1, Constant::MaxStreak);
    BattleRules::S().HeroKilled(*this, death);
    if (IsPlayer) On::Streak.Post(Streak);
}

Routine Hero::Dying() {
    sa->RealTime = true;  // he falls though the battle may stand still
    co_await sa->Play("Die");
    DieComplete();
}

void Hero::DieComplete() {
    content->SetActive(false);
    if (nameHero) nameHero->Owner().SetActive(false);
    BattleRules::S().HeroVanished(*this);
}

void Hero::Revive(float delay, float ratio) { Run(StandUp(delay, ratio)); }

Routine Hero::StandUp(float delay, float ratio) {
    co_await Seconds(delay);
    BattleRules::S().HeroReturns(*this);
    Rise(MaxHp * ratio);
    CreateAmulet();
    CreateShield(1, Tuning().TimeImmotalRevive, false);
    BeImmune(Tuning().TimeImmotalRevive);
    On::ReviveBFDone.Post();
    On::TitanReviveSuccess.Post(*this);
}

void Hero::Refresh() {
    BecomeHero();
    StopBeingGiant();
    EndStatuses();
    for (RoutineHandle lasting : {immunity, faster}) lasting.Kill();
    Rise(MaxHp);
}

void Hero::Rise(float health) {
    died = false;
    dying.Kill();  // he may be back before he has fallen
    sa->RealTime = false;
    content->SetActive(true);
    if (objHp) objHp->SetActive(true);
    if (nameHero) nameHero->Owner().SetActive(BattleRules::S().ShowsNames);
    if (IsPlayer) Sound::Play("Hồi sinh");  // the picture has yet to follow him
    else Sound::Play("Hồi sinh", Owner());
    SetHp(health);
    Status = HumanStatus::None;
    SetStatus(HumanStatus::Idle);
    SetTouchable(true);
    dead.Release();
}
