#include "battle/enemies/Enemy.h"

#include "battle/enemies/KillLoot.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/Loot.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Tuning.h"
#include "save/player/Stats.h"
#include "save/run/Zone.h"

COMPONENT(Enemy, Human)

namespace {
constexpr float touchInterval = .5f, flameInterval = .45f;
constexpr double initialLastAttackTime = -1000;  // seconds; allows an attack right after the spawn

// The boss that is being announced. Other enemies wait until the announcement ends.
Ref<Enemy> announcedBoss;
const Subscription announcementStart = On::SpawnBoss.Listen([](Enemy& boss) { announcedBoss = boss; });
const Subscription announcementEnd = On::HideAlert.Listen([](Enemy&) { announcedBoss = nullptr; });

// Returns the star bonus of the player's hero if `source` is that hero, otherwise 0.
float GetStarBonus(const Human* source, StarType star) {
    Player* player = Player::S();
    return player && source == player ? player->GetStarBonus(star) : 0;
}
}  // namespace

void Enemy::Set() {
    target = BattleRules::GetCurrent().GetTargetPosition(*this);
    lastAttackTime = initialLastAttackTime;
    immunityEndTime = 0;
    AnimDie = "Die" + std::to_string(MathExtension::Random(1, 2));
    content->SetActive(true);
    Human::Set();
    if (Entity->Rarity != MonsterRarity::Normal) RegisterAsObstacle();
    if (Entity->Rarity == MonsterRarity::Elite) On::WarningEnemy.Post(&Owner());
    StartSpawnAnimation();
}

void Enemy::GetData() {
    constexpr float speedVariation = .1f, minSpeed = .01f;
    const DifficultyEntity* difficulty = Live::Zone.FindDifficultyRow();
    float hpFactor = 1 + (difficulty ? difficulty->HpBonus : 0);
    float damageFactor = (1 + (difficulty ? difficulty->DmgBonus : 0)) * (1 + DmgBonus);
    MaxHp = Hp = hpFactor * (1 + HpBonus) * float(Entity->Hp);
    Dmg.Base = damageFactor * Entity->Dmg;
    BodyDamage = damageFactor * Entity->BodyDamage;
    RangeAttack = Entity->RangeAttack;
    SpeedMove.Base = Entity->SpeedMove;
    if (!ShouldRandomizeSpeed()) return;
    float variation = MathExtension::RandomBool() ? speedVariation : -speedVariation;
    SpeedMove.Base = std::max(minSpeed, SpeedMove.Base + variation);
}

void Enemy::StartSpawnAnimation() {
    phase = Phase::Appearing;
    pushFactor = 1;
    SetAllCollidersEnabled(false);
    if (puff) puff->Play();
    RunAction(PlaySpawnAnimation());
}

Routine Enemy::PlaySpawnAnimation() {
    co_await PlayAnimation("Spawn");
    if (announcedBoss == this) {
        SetStatus(HumanStatus::Idle);
        On::ShowAlert.Post(*this);
        co_await Until([this] { return announcedBoss != this; });
        OnBossIntroEnded();
    }
    StartFighting();
}

void Enemy::StartFighting() {
    phase = Phase::Fighting;
    SetAllCollidersEnabled(true);
}

void Enemy::SetAllCollidersEnabled(bool isEnabled) {
    SetHitCollidersEnabled(isEnabled);
    if (touch) touch->SetEnabled(isEnabled);
}

void Enemy::Hide() {
    ClearStatusEffects();
    SetAllCollidersEnabled(false);
    content->SetActive(false);
    if (objHp) objHp->SetActive(false);
}

void Enemy::TelePort(Point position) {
    ClearStatusEffects();
    Owner().SetWorldPosition(position);
    StartSpawnAnimation();
}

void Enemy::Die(Human* killer) { EndLife(EndReason::Killed, killer); }
void Enemy::Despawn() { EndLife(EndReason::Despawned); }

void Enemy::EndLifeWithoutKill(std::string animation, Human* killer) {
    AnimDie = std::move(animation);
    EndLife(EndReason::EscapedOrExploded, killer);
}

// Ends the enemy's life. PostDeathEvent() comes last, because its listeners may end the level and despawn all enemies,
// including those that this enemy has just released.
void Enemy::EndLife(EndReason reason, Human* killer) {
    if (phase == Phase::Dying) return;
    bool isKilled = reason == EndReason::Killed;
    Stop();
    Run(PlayDeathAnimation());
    RemoveOwnedObjects();
    DropLoot(isKilled);
    SpawnRemains();
    if (isKilled) SpawnCarriedEnemies(killer);
    if (reason == EndReason::Despawned) return;
    bool isSoundChosen = MathExtension::RandomInRange(Tuning().RateSoundDieEnemy);
    bool hasDeathSound = isKilled && Entity->Rarity != MonsterRarity::Boss;
    if (isSoundChosen && hasDeathSound) Sound::Play("Enemy Die", Owner());
    PostDeathEvent({.Victim = this,
                    .Agent = killer,
                    .Id = Entity->Id,
                    .Position = Position(),
                    .Exp = DoKillsGrantExperience() ? Entity->Exp : 0,
                    .Rarity = Entity->Rarity,
                    .WasKilled = isKilled});
}

// Ends all actions and effects before the death animation starts.
void Enemy::Stop() {
    phase = Phase::Dying;
    currentAction.Kill();
    for (RoutineHandle routine : std::exchange(parallelActions, {})) routine.Kill();
    SetActionsPaused(false);
    ClearStatusEffects();
    SetHp(0);
    SetAllCollidersEnabled(false);
    if (burst) {
        burst->ColorOf = sa->GetSkinPicture();
        burst->Play();
    }
    if (objHp) objHp->SetActive(false);
}

void Enemy::DropLoot(bool wasKilled) {
    if (wasKilled) DropKillLoot(*this);
    bool hasMagnetTargets =
        BattleRules::GetCurrent().DropsLoot;  // false if the mode has no loot that a magnet could attract
    if (hasMagnetTargets && Entity->Rarity == MonsterRarity::Elite)
        BattleRules::GetCurrent().DropLoot(LootData(LootType::Magnet), Position());
}

void Enemy::PostDeathEvent(EnemyDieData death) { On::DieEnemy.Post(death); }

Routine Enemy::PlayDeathAnimation() {
    if (!sa->IsActive()) {
        // Waits for one update, so that PostDeathEvent() runs before the object is released.
        co_await NextStep();
    } else {
        auto animation = PlayAnimation(AnimDie);
        co_await animation.WaitForEvent("attack");
        OnDeathAnimationEvent();
        co_await animation;
    }
    Pool::Release(Owner());
}

void Enemy::Update() {
    Human::Update();
    if (phase == Phase::Dying) return;
    if (objHp && objHp->IsSelfActive() && Time::Now() > healthBarEndTime) objHp->SetActive(false);
    target = BattleRules::GetCurrent().GetTargetPosition(*this);
    bool isWaiting = announcedBoss && announcedBoss != this;
    bool isPaused = bool(animationPause);
    if (isWaiting != isPaused) SetActionsPaused(isWaiting);
    if (isWaiting || !CanAct()) return;
    if (!IsBusy()) StartNextAction();
    if (!IsBusy() && ShouldStepBackFromHero()) StepBackFromHero();
}

void Enemy::SetActionsPaused(bool arePaused) {
    animationPause = arePaused ? sa->PauseAnimation() : Hold();
    actionPause = arePaused ? currentAction.Pause() : Hold();
}

void Enemy::RunAction(Routine action) {
    currentAction.Kill();  // also releases the holds of the previous action
    SetStatus(HumanStatus::None);
    Run(currentAction, std::move(action));
    if (animationPause) actionPause = currentAction.Pause();
}

void Enemy::RunParallelAction(Routine action) {
    std::erase_if(parallelActions, [](RoutineHandle routine) { return routine.IsDone(); });
    Run(parallelActions.emplace_back(), std::move(action));
}

bool Enemy::HasJustAttacked() const {
    constexpr float warningDuration = .3f;  // seconds; shortest warning before a skill
    return Time::Now() < lastAttackTime + Tuning().InvicibleTimeWhenHit - warningDuration;
}

void Enemy::StartNextAction() {
    if (Time::Now() >= lastAttackTime + Entity->DelayAttack && CanAttack()) {
        lastAttackTime = Time::Now();
        AimAtTarget();
        RunAction(Attack());
    } else if (HasMove()) {
        ApproachTarget();
    } else {
        FaceTarget();
        SetStatus(HumanStatus::Idle);
    }
}

bool Enemy::CanBeHit() const { return IsFighting() && clHit->IsEnabled(); }

void Enemy::Hit(DamageData damage) {
    bool isShieldedByFlames = Time::Now() < immunityEndTime && !damage.IsInescapable;
    if (!CanBeHit() || isShieldedByFlames) return;
    if (damage.IsFlame) immunityEndTime = Time::Now() + flameInterval;
    if (IsFrozen()) {
        damage.Value *= 1 + Utils::GetArtifactBuff(ArtifactBuffType::FreezingBonusDamage);
        damage.Value *= 1 + GetStarBonus(damage.Source, StarType::DmgFreeze);
    }
    damage.Value = damage.GetRealValueDmg();
    SubtractHp(damage.Value);
    Human::Hit(damage);
    if (damage.IsFlash) {
        // Bosses flash less, because a large white body would dazzle.
        bool isBoss = Entity->Rarity == MonsterRarity::Boss;
        sa->Flash(.05f, {1, 1, 1, isBoss ? .5f : 1});
        if (spark) spark->Play();
    }
    AddSlow({.Agent = ObjectTag::Hit, .Percent = .33f, .Duration = .05f});  // brief slow after each hit
    if (objHp) objHp->SetActive(true);
    healthBarEndTime = Time::Now() + Tuning().ExitBarEnemy;
    OnDamaged();
    if (IsDead()) Die(damage.Source);
}

void Enemy::Freeze(float duration, ObjectTag cause) {
    if (IsFighting() && !unstoppable) Human::Freeze(duration, cause);
}

void Enemy::Stun(float duration) {
    if (IsFighting() && !unstoppable) Human::Stun(duration);
}

void Enemy::Burn(float, Human* attacker) {
    Human::Burn(1 + Utils::GetArtifactBuff(ArtifactBuffType::BurnDamage) + GetStarBonus(attacker, StarType::DmgBurn),
                attacker);
}

void Enemy::OnTouch(Collider& other) {
    Run(touchRoutines[&other], DamageWhileTouching(other));
    OnCollision(other);
}

void Enemy::OnLeave(Collider& other) {
    if (auto contact = touchRoutines.extract(&other)) contact.mapped().Kill();
}

Routine Enemy::DamageWhileTouching(Ref<Collider> other) {
    for (;;) {
        if (auto* touchedObject = other ? other->Owner().FindComponentInParents<IHit>() : nullptr)
            touchedObject->Hit({.Agent = ObjectTag::Enemy, .Value = BodyDamage, .IsDirect = false, .Source = this});
        co_await Seconds(touchInterval);
    }
}
