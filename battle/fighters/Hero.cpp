#include "battle/fighters/Hero.h"

#include "battle/attacks/Knife.h"
#include "battle/attacks/Shield.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/DamageNumber.h"
#include "battle/fight/Strike.h"
#include "content/Loot.h"
#include "engine/base/Time.h"
#include "engine/screen/Text.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/ResourceManager.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
std::vector<Ref<Hero>> heroes;
int entered = 0;
}  // namespace

std::vector<Hero*> Hero::All() {
    std::erase_if(heroes, [](const Ref<Hero>& hero) { return !hero; });
    return {heroes.begin(), heroes.end()};
}

Hero* Hero::NearestTo(Point place, float radius, const Hero* except) {
    Hero* nearest = nullptr;
    for (Hero* hero : heroes) {
        if (!hero || hero == except || hero->IsDead()) continue;
        float distance = Distance(hero->Position(), place);
        if (distance > radius) continue;
        nearest = hero;
        radius = distance;
    }
    return nearest;
}

void Hero::OnWake() {
    std::erase_if(heroes, [](const Ref<Hero>& hero) { return !hero; });
    heroes.push_back(this);
    Identity = std::to_string(++entered);
}

void Hero::Set() {
    died = false;
    dead.Release();
    Human::Set();
    SetStatus(HumanStatus::Idle);
    SetTouchable(true);
    WhirlKnives(BattleRules::S().KnivesTurnAlways);
    if (!nameHero) return;
    nameHero->Owner().SetActive(BattleRules::S().ShowsNames);
    nameHero->Set(Name);
    nameHero->Tint = Constant::NameColors[size_t(NameColor) % Constant::NameColors.size()];
}

void Hero::GetData() {
    MaxHp = Hp = float(Entity->Hp);
    Dmg.Base = Entity->Dmg;
    SpeedMove.Base = Entity->SpeedMove;
    RateCrit = Entity->RateCrit;
    DmgCrit = Entity->DmgCrit;
    DmgNegate = Luck = 0;
    RotateSpeed.Base = Entity->RotateSpeed;
    NumberInKnife = Entity->NumberInKnife;
    NumberOutKnife = Entity->NumberOutKnife;
}

void Hero::SetSkin(int skin) {
    Skin = skin;
    if (sa) Pool::GiveBack(sa->Owner());
    sa = nullptr;
    if (auto* figure = ResourceManager::LoadAnimation("Hero/" + std::to_string(skin)))
        sa = Pool::Spawn<Puppet>(*figure, *posSkin);
}

// ---- what is his own ---------------------------------------------------------------------------------------

AbilityData& Hero::Picked() { return OwnPicks ? OwnPicks->Kept : *BattleRules::S().Picked; }
AbilityData& Hero::PickedNow() { return OwnPicks ? OwnPicks->Now : *BattleRules::S().PickedNow; }

Evolutions Hero::EvolutionsOf(int index) {
    Evolutions has{};
    if (IsTitan) return has;
    for (int step = 0; step < int(has.size()); step++)
        has[size_t(step)] = Picked().HasEvolution(index, step) || PickedNow().HasEvolution(index, step);
    return has;
}

bool Hero::HasMerged(int index) {
    return Picked().AbilityMerged.contains(index) || PickedNow().AbilityMerged.contains(index);
}

float Hero::WeaponAim() const {
    if (!OwnPicks) return Heading.Degrees();
    float astray = Tuning().Tournament_MaxOffsetRandomAngleAbility;
    return BattleRules::S().AimOfBot(*this).Degrees() + MathExtension::Random(-astray, astray);
}

// ---- hits --------------------------------------------------------------------------------------------------

DamageData Hero::Damage() const {
    DamageData hit{.Agent = ObjectTag::Hero, .Value = Dmg, .Source = const_cast<Hero*>(this)};
    hit.IsCrit = MathExtension::RandomInRange(RateCrit / 100);
    if (hit.IsCrit) hit.Value *= DmgCrit / 100;
    return hit;
}

void Hero::Hit(DamageData damage) {
    if (damage.Source == this || Immune || IsDead()) return;
    damage.Value = GetDmgValue(damage) * (1 - std::clamp(DmgNegate / 100, 0.f, .5f));
    if (damage.Value > 0) {
        On::BeforeHitHero.Post({*this, damage});  // armour takes its share of this copy
        if (shield) damage.Value = shield->Hit(damage.Value);
        float lost = damage.GetRealValueDmg();
        Human::Hit(damage);
        On::HitHero.Post();
        if (damage.Agent == ObjectTag::Hero) sa->Flash(.05f);
        else if (damage.IsDirect && !immunity.IsRunning()) BeImmune(Tuning().InvicibleTimeWhenHit);
        SubtractHp(lost);
        On::AfterHitHero.Post({*this, damage});
        if (IsDead()) Die(damage.Source);
    }
    On::HeroTakeDmgEvent.Post(*this);
}

float Hero::GetDmgValue(const DamageData& damage) const { return BattleRules::S().DamageTaken(*this, damage); }

// Heroes do each other little harm with each hit: fractions would only be noise.
void Hero::ShowDamage(const DamageData& damage) {
    DamageData shown = damage;
    if (damage.Agent == ObjectTag::Hero) shown.Value = std::ceil(damage.Value);
    DamageNumber::Show(Position() + Vec{0, .5f}, shown, IsPlayer);
}

float Hero::FreezeTime(const IceData& ice) const {
    return ice.Value * (ice.Agent == ObjectTag::Hero ? Tuning().RatioTimeFreeze : 1);
}

void Hero::BeImmune(float seconds, bool blinks) {
    immunity.Kill();
    immunity = Run(Immunity(seconds, blinks));  // it runs out in a pause too, or he would stay half seen
}

Routine Hero::Immunity(float seconds, bool blinks) {
    Hold immune = Immune.Take();
    for (double end = Time::Now() + seconds; Time::Now() < end;) {
        Hold faint = sa->Wear({1, 1, 1, .2f});
        co_await Seconds(blinks ? .15 : seconds);
        faint.Release();
        if (blinks) co_await Seconds(.15);
    }
}

// Each stays with the one he has chosen, or a crowd would tremble between two of them.
const Object& Hero::AimOf(const Component& attacker) {
    std::erase_if(decoys, [](const Ref<Object>& decoy) { return !decoy; });
    return decoys.empty() ? Owner() : *decoys[LifeOf(attacker).Slot % decoys.size()];
}

// ---- death and revival -------------------------------------------------------------------------------------

void Hero::Die(Human* source, bool automatic) {
    if (std::exchange(died, true)) return;
    SetHp(0);
    BattleRules::S().HeroFalls(*this, source);
    BecomeHero();
    EndStatuses();
    immunity.Kill();
    dead = PauseRoutines();
    Streak = 0;
    SetTouchable(false);
    if (objHp) objHp->SetActive(false);
    if (posKnife) posKnife->SetActive(false);
    dying = Run(Dying());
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

std::string Hero::OwnTag() const { return std::string(TagOfAll) + "/" + std::to_string(LifeOf(*this).Slot); }

Hold Hero::Shelter() {
    heal.Kill();
    std::vector<Hold> holds;
    holds.push_back(Immune.Take());
    holds.push_back(sheltered.Take());
    if (Status == HumanStatus::Idle) StartHeal();
    return Hold(std::move(holds));
}

void Hero::Refresh() {
    BecomeHero();
    EndStatuses();
    immunity.Kill();
    Rise(MaxHp);
}

void Hero::Rise(float health) {
    died = false;
    dying.Kill();  // he may be back before he has fallen
    sa->RealTime = false;
    content->SetActive(true);
    if (objHp) objHp->SetActive(true);
    if (posKnife) posKnife->SetActive(true);
    if (nameHero) nameHero->Owner().SetActive(BattleRules::S().ShowsNames);
    WhirlKnives(BattleRules::S().KnivesTurnAlways || giant.IsRunning());
    Sound::Play("Hồi sinh");
    SetHp(health);
    Status = HumanStatus::None;
    SetStatus(HumanStatus::Idle);
    SetTouchable(true);
    dead.Release();
}

void Hero::CreateAmulet() { Burst(effAmulet, 0, Tuning().ForceAmulet); }

void Hero::CreateShield(float share, float seconds, bool hurts) {
    if (!shield && shieldPrb) shield = Pool::Spawn<Shield>(*shieldPrb, *content);
    if (shield) shield->Set(*this, MaxHp * share, seconds, hurts);
}

void Hero::WhirlKnives(bool on) {
    auto turn = [&](Knife* ring, int number, float share) {
        if (!ring) return;
        ring->Set(*this, [this, share] {
            Strike strike{.Agent = ObjectTag::Hero, .Source = this, .Damage = Damage()};
            strike.Damage.Value *= share;
            return strike;
        });
        ring->SetNet(on ? number : 0);
    };
    turn(knifeIn, NumberInKnife, Tuning().PerDmgInKnife);
    turn(knifeOut, NumberOutKnife, Tuning().PerDmgOutKnife);
}

void Hero::IncreaseKnifeIn(int more) {
    NumberInKnife += more;
    if (knifeIn) knifeIn->SetNet(NumberInKnife);
}
void Hero::IncreaseKnifeOut(int more) {
    NumberOutKnife += more;
    if (knifeOut) knifeOut->SetNet(NumberOutKnife);
}
void Hero::IncreaseSpeedKnife(float more) { RotateSpeed.Base += more; }

void Hero::Update() {
    Human::Update();
    for (Knife* ring : {knifeIn, knifeOut})
        if (ring) ring->Speed = RotateSpeed;
}

void Hero::Burst(const Template* effect, float damage, float force) {
    if (!effect) return;
    auto* blast = Pool::Spawn<Overlap>(*effect, *Owner().Parent());
    blast->Owner().SetWorldPosition(Position());
    blast->Agent = blast->Damage.Agent = ObjectTag::Hero;
    blast->Source = blast->Damage.Source = this;
    blast->Damage.Value = damage;
    blast->Force = force;
    blast->Ray();
}

// ---- pick-ups and boosts -----------------------------------------------------------------------------------

void Hero::Loot(const LootData& loot) {
    const float* amount = std::get_if<float>(&loot.Data);
    float value = amount ? *amount : 0;
    switch (loot.Type) {
        case LootType::Hp:
            IncreaseHp(value * MaxHp);
            if (effHp) Pool::Spawn(*effHp, *content);
            Sound::Play("SFX/Ăn bình máu");
            break;
        case LootType::Star:
            if (effStar) Pool::Spawn(*effStar, *content);
            BattleRules::S().StarTaken(*this, int(loot.Number()));
            break;
        case LootType::Pizza:
            On::LootPizza.Post(int(loot.Number()));
            break;
        case LootType::Bomb:
        case LootType::BombSanta:
            Burst(effBomb, Dmg * value, 0);
            break;
        case LootType::Ice:
            BattleRules::S().FreezeEnemies({ObjectTag::Hero, value, this});
            break;
        case LootType::Shoe:
            faster.Kill();
            faster = Run(Faster(value, Tuning().TimeShoeBF), TagOf("Update"), Segment::Late);
            break;
        case LootType::Shield:
            CreateShield(value, Tuning().ExitShieldBF, false);
            break;
        case LootType::Giantization:
            BecomeGiant(Tuning().ExitGiantizationBF, 1.5f);
            break;
        default:
            break;
    }
}

Routine Hero::Faster(float share, float seconds) {
    Hold boost = SpeedMove.Boost(share * Entity->SpeedMove);
    Hold trail = Attach(effSpeed);
    co_await Seconds(seconds);
}

void Hero::SetHealValue(float share, int abilityIndex) {
    healValue = share;
    healAbility = abilityIndex;
    if (Status == HumanStatus::Idle) StartHeal();
}

bool Hero::SetStatus(HumanStatus status) {
    if (!Human::SetStatus(status)) return false;
    bool runs = status == HumanStatus::Move;
    if (runs) heal.Kill();
    else if (status == HumanStatus::Idle) StartHeal();
    if (steps && runs) steps->Play();
    else if (steps) steps->Stop();
    return true;
}

void Hero::StartHeal() {
    if (healValue > 0 && !heal.IsRunning()) heal = Run(StandingHeal(), TagOf("Ability"));
}

Routine Hero::StandingHeal() {
    enum Branch { Sparkling, FirstSip, GrowthSpurt };
    co_await Until([this] { return !sheltered; });
    co_await Seconds(Tuning().MinHeal);
    Hold glow = Attach(effHeal);
    for (float stood = 0;; stood += Tuning().SpeedHeal) {
        Evolutions has = EvolutionsOf(healAbility);
        bool strong = has[FirstSip] && stood <= Tuning().TimeBonusHealElvolve;
        IncreaseHp(MaxHp * healValue * (strong ? Tuning().RatioBonusHealElvolve : 1));
        if (has[Sparkling] && !healBlast.IsRunning()) healBlast = Run(HealBlast(), TagOf("Ability"));
        if (has[GrowthSpurt] && !healGiant.IsRunning()) healGiant = Run(HealGiant(), TagOf("Ability"));
        co_await Seconds(Tuning().SpeedHeal);
    }
}

// Pushes everybody away, then rests; the same for growing.
Routine Hero::HealBlast() {
    Burst(effHealElectric, 0, Tuning().ForceElectric);
    co_await Seconds(Tuning().CooldownHealElvolveElectric);
}
Routine Hero::HealGiant() {
    BecomeGiant(Tuning().DurationHealElvolveGiantization, Tuning().SizeHealElvolveGiantization);
    co_await Seconds(Tuning().CooldownHealElvolveGiantization);
}

void Hero::BecomeGiant(float seconds, float scale) {
    if (titanForm) return;  // he is bigger already, and stays so
    giant.Kill();
    giant = Run(Giant(seconds, scale), TimingTag::Update);
}
void Hero::StopBeingGiant() { giant.Kill(); }

Routine Hero::Giant(float seconds, float scale) {
    Hold bigger = Grow(scale - Size);
    Hold aura = Attach(effGiantPrb);
    WhirlKnives(true);
    // The rings reach one size farther than usual, however much the figure has grown.
    if (posKnife) posKnife->Scale = Vec{1, 1} * ((Size.Base + 1) / scale);
    Hold knives([hero = Ref<Hero>(this)] {
        if (!hero) return;
        if (hero->posKnife) hero->posKnife->Scale = {1, 1};
        hero->WhirlKnives(BattleRules::S().KnivesTurnAlways);
    });
    co_await Seconds(seconds);
}

// Adds to the size until the hold is given back.
Hold Hero::Grow(float by) {
    auto fit = [](Hero& hero) { ScaleTo(*hero.giantation, Vec{1, 1} * hero.Size, {.Seconds = .25f}); };
    auto added = std::make_shared<Hold>(Size.Add(by));
    fit(*this);
    return Hold([added, fit, hero = Ref<Hero>(this)] {
        added->Release();
        if (hero) fit(*hero);
    });
}

void Hero::GrowTo(float size) {
    Size.Base = size;
    ScaleTo(*giantation, Vec{1, 1} * Size, {.Seconds = .4f, .Curve = Ease::OutBack});
}

// An effect that stays with the hero until the hold is given back.
Hold Hero::Attach(const Template* effect) {
    if (!effect) return {};
    return Pool::Lend(Pool::Spawn(*effect, *content));
}

COMPONENT(Hero, Human)
