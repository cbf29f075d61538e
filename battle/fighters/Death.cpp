// How a hero dies and comes back to life:
// 1. Die(): the hero stops fighting, and the death animation starts.
// 2. OnDeathAnimationEnded(): the hero disappears.
// 3. Revive(): the hero appears again, with a shield and immune for a while.
//
// The routines of the hero belong to groups, for example "Ability". Until the revival, all these groups pause. The
// death animation and the revival belong to no group, so they continue.
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/Tuning.h"

void Hero::Die(Human* attacker, DeathCause cause) {
    if (hasDied) return;
    hasDied = true;
    SetHp(0);
    BattleRules::GetCurrent().OnHeroDying(*this, attacker);
    StopFighting();
    Run(deathAnimation, PlayDeathAnimation());
    if (IsPlayer) Sound::Play("fall");
    AnnounceDeath(attacker, cause);
}

void Hero::StopFighting() {
    EndTitanForm();
    ClearStatusEffects();
    Routines::Kill(GetLifetimeRoutineTag());  // attacks that do not continue after a revival
    pauseWhileDead = PauseRoutines();
    Streak = 0;
    SetHitCollidersEnabled(false);
    if (objHp) objHp->SetActive(false);
    if (halo) halo->SetActive(false);
}

void Hero::AnnounceDeath(Human* attacker, DeathCause cause) {
    HeroDieData death{.Victim = this, .Source = attacker, .Position = Position()};
    death.SetKilledByRules(cause == DeathCause::RulesOfMode);
    On::DieHero.Post(death);
    auto* killer = dynamic_cast<Hero*>(death.Source.Get());  // null if a listener has removed the attacker
    if (killer && killer != this) killer->CreditKill(death);
}

void Hero::CreditKill(const HeroDieData& death) {
    Streak = std::min(Streak + 1, Constant::MaxStreak);
    BattleRules::GetCurrent().OnHeroKilled(*this, death);
    if (IsPlayer) On::Streak.Post(Streak);
}

Routine Hero::PlayDeathAnimation() {
    GetFigure()->RealTime = true;  // plays the animation even if the battle is paused
    co_await PlayAnimation("Die");
    OnDeathAnimationEnded();
}

void Hero::OnDeathAnimationEnded() {
    content->SetActive(false);
    if (nameHero) nameHero->Owner().SetActive(false);
    BattleRules::GetCurrent().OnHeroDeathAnimationEnded(*this);
}

void Hero::Revive(float delay, float healthFraction) { Run(ReviveAfter(delay, healthFraction)); }

Routine Hero::ReviveAfter(float delay, float healthFraction) {
    co_await Seconds(delay);
    BattleRules::GetCurrent().OnHeroReviving(*this);
    ReviveImmediately(MaxHp * healthFraction);
    ProtectAfterRevival();
    // Every revival posts both events, although their names refer to particular modes.
    On::ReviveBFDone.Post();
    On::TitanReviveSuccess.Post(*this);
}

void Hero::ProtectAfterRevival() {
    constexpr float absorbedHealthFraction = 1;  // the shield absorbs as much damage as the hero's maximum health
    const float duration = Tuning().TimeImmotalRevive;
    PushEnemiesAway();
    CreateShield(absorbedHealthFraction, duration);
    StartImmunity(duration);
}

void Hero::ResetForRound() {
    EndTitanForm();
    EndGiantForm();
    ClearStatusEffects();
    immunity.Kill();
    faster.Kill();
    ReviveImmediately(MaxHp);
}

// Undoes StopFighting(), but does not bring back the titan form, the status effects and the ended attacks.
void Hero::ReviveImmediately(float health) {
    hasDied = false;
    deathAnimation.Kill();  // may still be playing
    ShowBody();
    PlayRevivalSound();
    SetHp(health);
    RestartIdleAnimation();
    SetHitCollidersEnabled(true);
    pauseWhileDead.Release();
}

void Hero::ShowBody() {
    GetFigure()->RealTime = false;  // only the death animation plays in real time
    content->SetActive(true);
    if (objHp) objHp->SetActive(true);
    if (halo) halo->SetActive(true);
    if (nameHero) nameHero->Owner().SetActive(BattleRules::GetCurrent().ShowsNames);
}

// SetStatus() starts an animation only if the status changes.
void Hero::RestartIdleAnimation() {
    Status = HumanStatus::None;
    SetStatus(HumanStatus::Idle);
}

void Hero::PlayRevivalSound() {
    constexpr const char* revivalSound = "revive";
    if (IsPlayer) Sound::Play(revivalSound);  // not positional, because the camera has not moved to the hero yet
    else Sound::Play(revivalSound, Owner());
}
