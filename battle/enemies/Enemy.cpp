#include "battle/enemies/Enemy.h"

#include "battle/enemies/KillLoot.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/StrikingAttack.h"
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

COMPONENT(Enemy, Human);

namespace {
constexpr float touchInterval = .5f;               // seconds between two hits by touch
constexpr float invulnerabilityAfterFlame = .45f;  // seconds; an enemy ignores most hits after a hit by a flame
constexpr double initialLastAttackTime = -1000;    // seconds; allows an attack right after the spawn

// The boss that is being announced. Other enemies wait until the announcement ends.
Ref<Enemy> announcedBoss;
const Subscription announcementStart = On::SpawnBoss.Listen([](Enemy& boss) { announcedBoss = boss; });
const Subscription announcementEnd = On::HideAlert.Listen([](Enemy&) { announcedBoss = nullptr; });

// Returns the star bonus of the player's hero if `source` is that hero, otherwise 0.
float GetStarBonus(const Human* source, StarType star) {
    Player* player = GetPlayer();
    return player && source == player ? player->GetStarBonus(star) : 0;
}

// Returns the damage of a hit on a frozen enemy, which artifacts and stars increase.
float GetDamageWithFreezingBonuses(const DamageData& damage) {
    const float artifactBonus = Utils::GetArtifactBuff(ArtifactBuffType::FreezingBonusDamage);
    const float starBonus = GetStarBonus(damage.Source, StarType::DmgFreeze);
    return damage.Value * (1 + artifactBonus) * (1 + starBonus);
}

std::string GetRandomDeathAnimation() { return "Die" + std::to_string(MathExtension::Random(1, 2)); }

float GetRandomizedSpeed(float speed) {
    constexpr float variation = .1f, minSpeed = .01f;
    return std::max(minSpeed, speed + (MathExtension::RandomBool() ? variation : -variation));
}
}  // namespace

void Enemy::StartNewLife() {
    ResetCombatState();
    Human::StartNewLife();
    if (IsElite() || IsBoss()) RegisterAsObstacle();
    if (IsElite()) ShowEliteArrivalWarning();
    StartSpawnAnimation();
}

// Removes everything that is left from the enemy's previous life.
void Enemy::ResetCombatState() {
    targetPosition = BattleRules::GetCurrent().GetPositionTargetedBy(*this);
    lastAttackTime = initialLastAttackTime;
    lastSparkTime = 0;
    invulnerabilityEndTime = 0;
    AnimDie = GetRandomDeathAnimation();
    content->SetActive(true);
}

void Enemy::ShowEliteArrivalWarning() { On::WarningEnemy.Post(&Owner()); }

void Enemy::LoadStats() {
    static const DifficultyEntity noDifficulty;
    const DifficultyEntity* difficultyRow = Live::Zone.FindDifficultyRow();
    const DifficultyEntity& difficulty = difficultyRow ? *difficultyRow : noDifficulty;
    const float waveHpBonus = HpBonus, waveDamageBonus = DmgBonus;
    const float hpFactor = (1 + difficulty.HpBonus) * (1 + waveHpBonus);
    const float damageFactor = (1 + difficulty.DmgBonus) * (1 + waveDamageBonus);
    MaxHp = hpFactor * float(Entity->Hp);
    Hp = MaxHp;
    Dmg.Base = damageFactor * Entity->Dmg;
    BodyDamage = damageFactor * Entity->BodyDamage;
    RangeAttack = Entity->RangeAttack;
    SpeedMove.Base = ShouldRandomizeSpeed() ? GetRandomizedSpeed(Entity->SpeedMove) : Entity->SpeedMove;
}

void Enemy::StartSpawnAnimation() {
    phase = Phase::Appearing;
    crowdSpeedFactor = 1;
    SetAllCollidersEnabled(false);
    if (puff) puff->Play();
    RunAction(PlaySpawnAnimation());
}

Routine Enemy::PlaySpawnAnimation() {
    co_await PlayAnimation("Spawn");
    const bool isAnnouncedBoss = announcedBoss == this;
    if (isAnnouncedBoss) co_await ShowBossIntro();
    StartFighting();
}

// Shows the announcement of this boss and waits for its end.
Routine Enemy::ShowBossIntro() {
    SetStatus(HumanStatus::Idle);
    On::ShowAlert.Post(*this);
    co_await Until([this] { return announcedBoss != this; });
    OnBossIntroEnded();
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
    HideHealthBar();
}

void Enemy::HideHealthBar() {
    if (objHp) objHp->SetActive(false);
}

void Enemy::Die(Human* killer) { EndLife(EndReason::Killed, killer); }
void Enemy::Despawn() { EndLife(EndReason::Despawned); }

void Enemy::EscapeOrExplode(std::string animation, Human* lastAttacker) {
    AnimDie = std::move(animation);
    EndLife(EndReason::EscapedOrExploded, lastAttacker);
}

// Ends the enemy's life. AnnounceDeath() comes last, because its listeners may end the level and despawn all enemies,
// including those that this enemy has just released.
void Enemy::EndLife(EndReason reason, Human* killer) {
    if (phase == Phase::Dying) return;
    phase = Phase::Dying;
    StopFighting();
    const bool wasKilled = reason == EndReason::Killed;
    ShowEndEffect(wasKilled);
    Run(PlayDeathAnimation());
    CancelAttacks();

    if (wasKilled) DropLootForKill();
    DropGuaranteedLoot();
    SpawnRemains();
    if (wasKilled) SpawnCarriedEnemies(killer);

    const bool hasEscapedOrExploded = reason == EndReason::EscapedOrExploded;
    if (wasKilled || hasEscapedOrExploded) AnnounceDeath(wasKilled, killer);
}

void Enemy::AnnounceDeath(bool countsAsKill, Human* killer) {
    PlayDeathSound(countsAsKill);
    PostDeathEvent({.Victim = this,
                    .Agent = killer,
                    .Id = Entity->Id,
                    .Position = Position(),
                    .Exp = DoKillsGrantExperience() ? Entity->Exp : 0,
                    .Rarity = Entity->Rarity,
                    .WasKilled = countsAsKill});
}

// Plays a sound for some of the killed enemies, chosen at random. Bosses have their own sound.
void Enemy::PlayDeathSound(bool countsAsKill) {
    const bool isChosen = MathExtension::RollChance(Tuning().RateSoundDieEnemy);
    if (isChosen && countsAsKill && !IsBoss()) Sound::Play("Enemy Die", Owner());
}

// Ends all actions and effects before the death animation starts.
void Enemy::StopFighting() {
    StopActions();
    ClearStatusEffects();
    SetHp(0);
    SetAllCollidersEnabled(false);
    HideHealthBar();
}

// A killed enemy bursts in the color of the attack. An enemy that escapes or despawns only leaves a cloud.
void Enemy::ShowEndEffect(bool wasKilled) {
    Particles* effect = wasKilled ? burst : puff;
    if (!effect) return;
    effect->TintSource = GetPictureOfStrikingAttack();
    effect->FadesInClearing = true;
    effect->Play();
}

void Enemy::StopActions() {
    currentAction.Kill();
    const std::vector<RoutineHandle> stoppedActions = std::exchange(parallelActions, {});
    for (RoutineHandle action : stoppedActions) action.Kill();
    ResumeActions();
}

void Enemy::DropLootForKill() { DropRandomLoot(*this); }

void Enemy::DropGuaranteedLoot() {
    if (IsElite()) BattleRules::GetCurrent().DropLoot(LootData(LootType::Magnet), Position());
}

void Enemy::PostDeathEvent(EnemyDieData death) { On::DieEnemy.Post(death); }

Routine Enemy::PlayDeathAnimation() {
    const bool isVisible = GetFigure()->IsActive();
    if (isVisible) co_await PlayAttackAnimation(AnimDie, [this] { PerformDeathAttack(); });
    else co_await NextStep();  // PostDeathEvent() still needs the object in this step
    Pool::Release(Owner());
}

void Enemy::Update() {
    Human::Update();
    if (phase == Phase::Dying) return;
    if (Time::Now() > healthBarEndTime) HideHealthBar();
    targetPosition = BattleRules::GetCurrent().GetPositionTargetedBy(*this);

    // All enemies wait while a boss is announced, except for the boss itself.
    const bool isOtherBossAnnounced = announcedBoss && announcedBoss != this;
    if (isOtherBossAnnounced) {
        PauseActions();
    } else {
        ResumeActions();
        if (CanAct()) StartNextActionIfIdle();
    }
}

void Enemy::StartNextActionIfIdle() {
    if (!IsBusy()) StartNextAction();
    const bool isStillIdle = !IsBusy();
    if (isStillIdle && ShouldStepBackFromTarget()) StepBackFromTarget();
}

void Enemy::PauseActions() {
    if (AreActionsPaused()) return;
    animationPause = GetFigure()->PauseAnimation();
    actionPause = currentAction.Pause();
}

void Enemy::ResumeActions() {
    if (!AreActionsPaused()) return;
    animationPause.Release();
    actionPause.Release();
}

void Enemy::RunAction(Routine action) {
    currentAction.Kill();  // also releases the holds of the previous action
    SetStatus(HumanStatus::None);
    Run(currentAction, std::move(action));
    if (AreActionsPaused()) actionPause = currentAction.Pause();
}

void Enemy::RunParallelAction(Routine action) {
    std::erase_if(parallelActions, [](RoutineHandle routine) { return routine.IsDone(); });
    Run(parallelActions.emplace_back(), std::move(action));
}

bool Enemy::HasJustAttacked() const {
    constexpr float minWarningDuration = .3f;  // seconds; shortest warning before a skill
    const float heroImmunityDuration = Tuning().InvicibleTimeWhenHit;
    return Time::Now() < lastAttackTime + heroImmunityDuration - minWarningDuration;
}

void Enemy::StartNextAction() {
    const bool hasAttackCooldownEnded = Time::Now() >= lastAttackTime + Entity->DelayAttack;
    if (hasAttackCooldownEnded && CanAttack()) {
        lastAttackTime = Time::Now();
        AimAtTarget();
        RunAction(Attack());
    } else if (ShouldKeepWalking()) {
        ApproachTarget();
    } else {
        FaceTarget();
        SetStatus(HumanStatus::Idle);
    }
}

bool Enemy::CanBeHit() const { return IsFighting() && clHit->IsEnabled(); }

void Enemy::Hit(DamageData damage) {
    const bool isInvulnerable = Time::Now() < invulnerabilityEndTime && !damage.IsInescapable;
    if (!CanBeHit() || isInvulnerable) return;
    if (damage.IsFlame) invulnerabilityEndTime = Time::Now() + invulnerabilityAfterFlame;
    if (IsFrozen()) damage.Value = GetDamageWithFreezingBonuses(damage);
    damage.Value = damage.RollDamage();
    SubtractHp(damage.Value);
    ShowHit(damage);
    OnDamaged();
    if (IsDead()) Die(damage.Source);
}

void Enemy::ShowHit(const DamageData& damage) {
    DisplayHit(damage);
    const bool shouldFlash = damage.IsFlash;
    if (shouldFlash) PlayFlash(damage.Source);
    constexpr SlowData shortSlow{.Agent = ObjectTag::Hit, .Percent = .33f, .Duration = .05f};
    AddSlow(shortSlow);
    ShowHealthBar();
}

void Enemy::PlayFlash(const Human* attacker) {
    constexpr float flashDuration = .05f;  // seconds
    // A figure recoils less if its flash is more transparent.
    constexpr Color normalFlash{1, 1, 1, 1}, bossFlash{1, 1, 1, .5f};
    GetFigure()->Flash(flashDuration, IsBoss() ? bossFlash : normalFlash);
    if (IsBoss()) GetFigure()->PlayPainPose();
    if (spark) PlaySpark(attacker);
}

// Returns where a hit on a large enemy appears: where the attack has struck the body, but beside an attacker that
// stands in front of this place.
static Point GetSparkPosition(const Enemy& enemy, const Human* attacker) {
    constexpr float maxRelativeDistance = 1.5f;  // from the center, because most figures are larger than the body
    constexpr float minDistanceToAttacker = 1.4f, angleBesideAttacker = 40;
    const Point center = enemy.Position(), attackerPosition = attacker ? attacker->Position() : center;
    const Vec toAttack = FindPositionOfStrikingAttack().value_or(attackerPosition) - center;
    const float maxDistance = enemy.clHit->GetWorldShape().GetBounds().W / 2 * maxRelativeDistance;
    const Vec toSpark = Direction(toAttack) * std::min(toAttack.Length(), maxDistance);
    if (!attacker || Distance(center + toSpark, attackerPosition) > minDistanceToAttacker) return center + toSpark;
    const Vec left = toSpark.Rotated(angleBesideAttacker), right = toSpark.Rotated(-angleBesideAttacker);
    return center + (left.Y < right.Y ? left : right);  // the lower place, because the face is above
}

// Plays the spark of a hit. During rapid hits, large enemies show only some of them, so that they stay recognizable.
// Other enemies have no spark if the same blast strikes several nearer targets, or if they die, because they burst.
void Enemy::PlaySpark(const Human* attacker) {
    constexpr double minInterval = .3;  // seconds
    const bool isLarge = IsBoss() || IsElite();
    if (isLarge) {
        if (Time::Now() < lastSparkTime + minInterval) return;
        lastSparkTime = Time::Now();
        const Point position = GetSparkPosition(*this, attacker);
        spark->Owner().SetWorldPosition(position);
        spark->Owner().Rotation = (position - Position()).AngleDegrees();  // away from the enemy
    } else if (IsDead() || !HasStarOfHit(clHit->Owner().WorldPosition())) {
        return;
    }
    spark->Play();
}

void Enemy::ShowHealthBar() {
    if (objHp) objHp->SetActive(true);
    healthBarEndTime = Time::Now() + Tuning().ExitBarEnemy;
}

void Enemy::Freeze(float duration, ObjectTag cause) {
    if (IsFighting() && !unstoppable) Human::Freeze(duration, cause);
}

void Enemy::Stun(float duration) {
    if (IsFighting() && !unstoppable) Human::Stun(duration);
}

void Enemy::Burn(float, Human* attacker) {
    const float artifactBonus = Utils::GetArtifactBuff(ArtifactBuffType::BurnDamage);
    const float starBonus = GetStarBonus(attacker, StarType::DmgBurn);
    Human::Burn(1 + artifactBonus + starBonus, attacker);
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
        if (other) DamageTouchedTarget(*other);
        co_await Seconds(touchInterval);
    }
}

void Enemy::DamageTouchedTarget(const Collider& target) {
    if (auto* touchedFighter = target.Owner().FindComponentInParents<IHit>())
        touchedFighter->Hit({.Agent = ObjectTag::Enemy, .Value = BodyDamage, .IsDirect = false, .Source = this});
}
