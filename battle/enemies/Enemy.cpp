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
constexpr float touchTick = .5f, flameTick = .45f;
constexpr double longAgo = -1000;  // it may bite at once

// The boss that the battle looks at. All others hold still until that is over, or he is gone.
Ref<Enemy> announced;
const Subscription alertBegins = On::SpawnBoss.Listen([](Enemy& boss) { announced = boss; });
const Subscription alertEnds = On::HideAlert.Listen([](Enemy&) { announced = nullptr; });

// What a star of the player's hero adds to what he does.
float StarOf(const Human* source, StarType star) {
    Player* player = Player::S();
    return player && source == player ? player->StarBonus(star) : 0;
}
}  // namespace

void Enemy::Set() {
    target = BattleRules::S().TargetOf(*this);
    lastAttack = longAgo;
    nextHit = 0;
    AnimDie = "Die" + std::to_string(MathExtension::Random(1, 2));
    content->SetActive(true);
    Human::Set();
    if (Entity->Rarity != MonsterRarity::Normal) JoinHeavy();
    if (Entity->Rarity == MonsterRarity::Elite) On::WarningEnemy.Post(&Owner());
    Come();
}

void Enemy::GetData() {
    const DifficultyEntity* event = Live::Zone.FindDifficulty();
    float hp = 1 + (event ? event->HpBonus : 0), dmg = (1 + (event ? event->DmgBonus : 0)) * (1 + DmgBonus);
    MaxHp = Hp = hp * (1 + HpBonus) * float(Entity->Hp);
    Dmg.Base = dmg * Entity->Dmg;
    BodyDamage = dmg * Entity->BodyDamage;
    RangeAttack = Entity->RangeAttack;
    SpeedMove.Base = Entity->SpeedMove;
    if (HasOwnPace()) SpeedMove.Base = std::max(.01f, SpeedMove.Base + (MathExtension::RandomBool() ? .1f : -.1f));
}

void Enemy::Come() {
    phase = Phase::Appears;
    eagerness = 1;
    SetThere(false);
    if (puff) puff->Play();
    Act(Appear());
}

Routine Enemy::Appear() {
    co_await sa->Play("Spawn");
    if (announced == this) {
        SetStatus(HumanStatus::Idle);
        On::ShowAlert.Post(*this);
        co_await Until([this] { return announced != this; });
        OnAnnounced();
    }
    BeginToFight();
}

void Enemy::BeginToFight() {
    phase = Phase::Fights;
    SetThere(true);
}

void Enemy::SetThere(bool on) {
    SetTouchable(on);
    if (touch) touch->SetEnabled(on);
}

void Enemy::Hide() {
    EndStatuses();
    SetThere(false);
    content->SetActive(false);
    if (objHp) objHp->SetActive(false);
}

void Enemy::TelePort(Point to) {
    EndStatuses();
    Owner().SetWorldPosition(to);
    Come();
}

void Enemy::Die(Human* killer) { End(Ending::Killed, killer); }
void Enemy::Leave() { End(Ending::Quiet); }

void Enemy::EndItself(std::string move, Human* killer) {
    AnimDie = std::move(move);
    End(Ending::ByItself, killer);
}

// Every life ends here, once, and in this order. To tell of it comes last: that may end the level, which clears away
// whoever was set free.
void Enemy::End(Ending how, Human* killer) {
    if (phase == Phase::Dies) return;
    bool isKilled = how == Ending::Killed;
    Stop();
    Run(Dying());
    CleanUp();
    DropLoot(isKilled);
    LeaveBehind();
    if (isKilled) SetFree(killer);
    if (how == Ending::Quiet) return;
    bool isHeard = MathExtension::RandomInRange(Tuning().RateSoundDieEnemy);
    if (isHeard && isKilled && Entity->Rarity != MonsterRarity::Boss) Sound::Play("Enemy Die", Owner());
    TellDeath({.Who = this,
               .Agent = killer,
               .Id = Entity->Id,
               .Position = Position(),
               .Exp = KillsGiveExp() ? Entity->Exp : 0,
               .Rarity = Entity->Rarity,
               .WasKilled = isKilled});
}

// From here on there is nothing left of it but its death animation.
void Enemy::Stop() {
    phase = Phase::Dies;
    acting.Kill();
    for (RoutineHandle routine : std::exchange(besides, {})) routine.Kill();
    HoldStill(false);
    EndStatuses();
    SetHp(0);
    SetThere(false);
    if (burst) {
        burst->ColorOf = sa->GetPicture();
        burst->Play();
    }
    if (objHp) objHp->SetActive(false);
}

void Enemy::DropLoot(bool isKilled) {
    if (isKilled) DropKillLoot(*this);
    bool hasOrbs = BattleRules::S().DropsLoot;  // or there is nothing to draw
    if (hasOrbs && Entity->Rarity == MonsterRarity::Elite)
        BattleRules::S().Drop(LootData(LootType::Magnet), Position());
}

void Enemy::TellDeath(EnemyDieData death) { On::DieEnemy.Post(death); }

Routine Enemy::Dying() {
    if (!sa->IsActive()) {
        co_await NextStep();  // nobody sees it fall, but its death has yet to be told
    } else {
        auto fall = sa->Play(AnimDie);
        co_await fall.WaitForEvent("attack");
        DeathEvent();
        co_await fall;
    }
    Pool::Release(Owner());
}

void Enemy::Update() {
    Human::Update();
    if (phase == Phase::Dies) return;
    if (objHp && objHp->IsSelfActive() && Time::Now() > barEnd) objHp->SetActive(false);
    target = BattleRules::S().TargetOf(*this);
    bool still = announced && announced != this;
    if (still != bool(pose)) HoldStill(still);
    if (still || !CanAct()) return;
    if (!IsBusy()) Decide();
    if (!IsBusy() && GivesWay()) GiveWay();
}

void Enemy::HoldStill(bool on) {
    pose = on ? sa->Freeze() : Hold();
    pause = on ? acting.Pause() : Hold();
}

void Enemy::Act(Routine what) {
    acting.Kill();  // before he takes another pose
    SetStatus(HumanStatus::None);
    Run(acting, std::move(what));
    if (pose) pause = acting.Pause();
}

void Enemy::ActBeside(Routine what) {
    std::erase_if(besides, [](RoutineHandle routine) { return routine.IsDone(); });
    Run(besides.emplace_back(), std::move(what));
}

bool Enemy::HasJustBitten() const {
    constexpr float warning = .3f;  // that each skill gives at least
    return Time::Now() < lastAttack + Tuning().InvicibleTimeWhenHit - warning;
}

void Enemy::Decide() {
    if (Time::Now() >= lastAttack + Entity->DelayAttack && CanAttack()) {
        lastAttack = Time::Now();
        TurnToTarget();
        return Act(Attack());
    }
    if (HasMove()) return Approach();
    FaceTarget();
    SetStatus(HumanStatus::Idle);
}

bool Enemy::CanBeHit() const { return IsFighting() && clHit->IsEnabled(); }

void Enemy::Hit(DamageData damage) {
    bool isShieldedByFlames = Time::Now() < nextHit && !damage.IsInescapable;
    if (!CanBeHit() || isShieldedByFlames) return;
    if (damage.IsFlame) nextHit = Time::Now() + flameTick;
    if (IsFrozen()) {
        damage.Value *= 1 + Utils::GetArtifactBuff(ArtifactBuffType::FreezingBonusDamage);
        damage.Value *= 1 + StarOf(damage.Source, StarType::DmgFreeze);
    }
    damage.Value = damage.GetRealValueDmg();
    SubtractHp(damage.Value);
    Human::Hit(damage);
    if (damage.IsFlash) {
        bool isHuge = Entity->Rarity == MonsterRarity::Boss;  // so much white would only blind
        sa->Flash(.05f, {1, 1, 1, isHuge ? .5f : 1});
        if (spark) spark->Play();
    }
    AddSlow({.Agent = ObjectTag::Hit, .Percent = .33f, .Duration = .05f});  // it staggers
    if (objHp) objHp->SetActive(true);
    barEnd = Time::Now() + Tuning().ExitBarEnemy;
    OnHurt();
    if (IsDead()) Die(damage.Source);
}

void Enemy::Freeze(float seconds, ObjectTag agent) {
    if (IsFighting() && !unstoppable) Human::Freeze(seconds, agent);
}

void Enemy::Stun(float seconds) {
    if (IsFighting() && !unstoppable) Human::Stun(seconds);
}

void Enemy::Burn(float, Human* source) {
    Human::Burn(1 + Utils::GetArtifactBuff(ArtifactBuffType::BurnDamage) + StarOf(source, StarType::DmgBurn), source);
}

void Enemy::OnTouch(Collider& who) {
    Run(touched[&who], Touching(who));
    OnBump(who);
}

void Enemy::OnLeave(Collider& who) {
    if (auto gone = touched.extract(&who)) gone.mapped().Kill();
}

Routine Enemy::Touching(Ref<Collider> who) {
    for (;;) {
        if (auto* hurt = who ? who->Owner().FindInParents<IHit>() : nullptr)
            hurt->Hit({.Agent = ObjectTag::Enemy, .Value = BodyDamage, .IsDirect = false, .Source = this});
        co_await Seconds(touchTick);
    }
}
