#pragma once
#include <map>

#include "battle/abilities/Evolutions.h"
#include "battle/attacks/RotatingRing.h"
#include "battle/fight/Human.h"
#include "content/battle/Hero.h"
#include "engine/screen/Text.h"
#include "engine/view/Particles.h"
#include "engine/world/Template.h"

class Hero;
class Shield;
struct LootData;
enum class LootType;

enum class DeathCause { Fight, RulesOfMode };

// Arguments of the event DieHero.
struct HeroDieData {
    Hero* Victim = nullptr;
    Ref<Human> Source;  // the attacker, or nullptr
    Point Position;
    bool Auto = false;  // see WasKilledByRules()

    // Whether the rules of the mode have killed the hero, and not a fight.
    bool WasKilledByRules() const { return Auto; }
    void SetKilledByRules(bool value) { Auto = value; }
};

// Base class of the player's hero (Player) and of bots (Bot). A hero collects items, learns abilities and can be
// revived.
// Boosts.cpp contains temporary effects, Hits.cpp hits, Death.cpp death and revival, and Titan.cpp the titan.
class Hero : public Human, public ILoot {
public:
    // Objects and components, set by the template.
    Object* posSkin = nullptr;  // parent of the current skin
    Object* posKnife = nullptr;
    Object* giantation = nullptr;  // scaled when the hero grows
    Text* nameHero = nullptr;
    Object* halo = nullptr;      // light around the player's hero
    Object* crown = nullptr;     // visible while the hero is the titan
    Particles* steps = nullptr;  // dust while walking
    RotatingRing *knifeIn = nullptr, *knifeOut = nullptr;
    const Template *shieldPrb = nullptr, *effAmulet = nullptr, *effHeal = nullptr, *effHealElectric = nullptr,
                   *effGiantPrb = nullptr, *effHp = nullptr, *effStar = nullptr, *effBomb = nullptr,
                   *effSpeed = nullptr;
    FIELDS(posSkin, posKnife, giantation, nameHero, halo, crown, steps, knifeIn, knifeOut, shieldPrb, effAmulet,
           effHeal, effHealElectric, effGiantPrb, effHp, effStar, effBomb, effSpeed)

    const HeroEntity* Entity = nullptr;  // table row of the current skin
    bool IsPlayer = false;
    std::string Name;
    int NameColorIndex = 0;  // index in Constant::NameColors
    int Skin = -1;
    float RateCrit = 25;        // chance of a critical hit in percent
    float DmgCrit = 15;         // damage of a critical hit in percent
    float DmgNegate = 0;        // armor in percent; at most 50 has an effect
    float Luck = 0;             // percentage of extra coins
    HeldValue RotateSpeed = 1;  // speed of the knives; 1 = 200 degrees per second
    int NumberOutKnife = 0;
    int NumberInKnife = 0;
    int Level = 0;
    int Progress = 0;                    // experience since the last level
    std::map<StarType, float> StatStar;  // active bonuses of the skin's stars
    HeldFlag Immune;                     // hits have no effect while this is held
    HeldFlag Rooted;                     // the hero cannot walk while this is held
    Direction Heading;                   // last walking direction, which aimed attacks use
    HeldValue Size = 1;                  // scale of the hero and the knives
    HeldValue OrbRangeFactor = 1;        // multiplies the range in which orbs are attracted
    float ExpBonus = 1;                  // multiplies the experience bonus of memberships and stars
    int Streak = 0;                      // kills since the hero's last death
    int Points = 0;                      // score in battles with a ranking
    int Top = -1;                        // rank from 0; -1 = no ranking

    AbilityModel LearntAbilities;  // abilities that the hero has learned in this run
    float BonusMaxHp = 0;          // extra maximum health from abilities

    // Returns all heroes of the battle, including dead ones, in the order of their creation.
    static std::vector<Hero*> GetAll();
    // Returns the closest living hero within `radius`, or nullptr if there is none.
    static Hero* FindNearest(Point position, float radius, const Hero* excluded = nullptr);

    // Returns the bonus that the stars of the current skin give, or 0.
    float GetStarBonus(StarType type) const;
    // Returns the evolutions that the hero has learnt for an ability, or none while the hero is a titan.
    Evolutions GetUnlockedEvolutions(int abilityIndex) const;
    // Whether an ability was merged into an ultimate.
    bool IsMergedIntoUltimate(int abilityIndex) const { return LearntAbilities.AbilityMerged.contains(abilityIndex); }
    // Returns the direction of the weapon in degrees.
    virtual float GetWeaponAngle() const { return Heading.AngleDegrees(); }

    void StartNewLife() override;
    // Changes the skin and loads its figure.
    void SetSkin(int skin);
    // Makes the outer or inner ring of knives look like a weapon.
    void ShowMainWeapon(int weaponId) { knifeOut->SetWeaponAppearance("OutKnife/", weaponId); }
    void ShowSecondaryWeapon(int weaponId) { knifeIn->SetWeaponAppearance("InKnife/", weaponId); }
    void SetOutKnife(int outerKnifeWeaponId) { ShowMainWeapon(outerKnifeWeaponId); }
    void SetInKnife(int innerKnifeWeaponId) { ShowSecondaryWeapon(innerKnifeWeaponId); }

    // Returns a hit with the hero's own damage. Decides at random whether the hit is critical.
    DamageData CreateHit();
    DamageData Damage() { return CreateHit(); }
    void Hit(DamageData damage) override;
    // Freezes the hero. The duration is shorter if another hero has caused the freeze.
    void Freeze(float duration, ObjectTag cause) override;
    // Share of the maximum health below which hits by other heroes are minor.
    static constexpr float MinorHitFraction = .04f;
    // Whether a hit is too weak for a screen effect. True if the shield has absorbed the hit, and for small hits by
    // other heroes.
    bool IsMinorHit(const DamageData& hit) const {
        return hit.Value <= 0 || (hit.Agent == ObjectTag::Hero && hit.Value < MaxHp * MinorHitFraction);
    }
    // Shows the face of a hurt hero for a moment.
    void ShowHurtFace();
    // Makes the hero immune for `duration` seconds. The hero blinks during this time. Replaces a previous immunity.
    void StartImmunity(float duration);
    void StartImmunityWithoutBlinking(float duration);
    void EndImmunity() { immunity.Kill(); }
    // Restores health and shows the amount as a number. For continuous healing, use IncreaseHp().
    void Heal(float amount);
    // Increases the maximum health. The current health increases by the same factor.
    void AddMaxHp(float amount);
    // Returns the object that an attacker of this hero should follow: one of the decoys, or the hero if there is none.
    const Object& GetTargetFor(const Component& attacker) const;
    void AddDecoy(Object& decoy);

    // Kills the hero and posts the event DieHero. Has no effect on a dead hero.
    void Die(Human* attacker, DeathCause cause = DeathCause::Fight);
    // Returns the routine of the death animation, so that the caller can wait for its end.
    RoutineHandle GetDeathRoutine() const { return deathAnimation; }
    // Revives the hero after `delay` seconds with a fraction of the maximum health. By default, revives it immediately
    // with full health.
    void Revive(float delay = 0, float healthFraction = 1);
    // Restores full health and ends all temporary effects before a new round. The hero may be dead or alive.
    void ResetForRound();

    // Turns the hero into the titan, a giant with more health and damage that fights against all other heroes.
    void BecomeTitan();
    // Turns the titan back into a normal hero with less health. Has no effect on other heroes.
    void EndTitanForm();
    void BecomeHero() { EndTitanForm(); }

    // Returns the tag for one group of this hero's routines. `routineGroup` is "Ability", "Pet" or "Update".
    Tag GetRoutineGroupTag(const char* routineGroup) const { return GetParentRoutineTag() + "/" + routineGroup; }
    // Tag for the routines of all heroes. Pausing this tag pauses the abilities and pets of every hero.
    static constexpr const char* AllHeroesTag = "Hero";
    // Returns a tag for routines that continue while the hero's other routines are paused. These routines end when the
    // hero dies.
    Tag GetLifetimeRoutineTag() const { return "Life of " + GetParentRoutineTag(); }
    // Pauses all routines of this hero, including new ones, until the hold is released.
    ScopedHold PauseRoutines() const { return Routines::Pause(GetParentRoutineTag()); }
    // Protects the hero until the hold is released. A protected hero is immune and does not heal while standing still.
    ScopedHold MakeInvulnerable();
    bool IsInvulnerable() const { return bool(protection); }

    // Applies the effect of a collected item.
    void Loot(const LootData& loot) override;
    // Counts a collected star or pizza. Does not apply the item's effect to the hero.
    void ReportCollectedLoot(const LootData& loot);
    // Sets the share of the maximum health that a standing hero regains at regular intervals; 0 = none. The evolutions
    // of the ability `healAbilityIndex` improve the healing.
    void SetHealValue(float healthFraction, int healAbilityIndex);
    bool SetStatus(HumanStatus status) override;
    // Adds knives to the inner ring (In) or to the outer ring (Out).
    void IncreaseKnifeIn(int addedInnerBlades);
    void IncreaseKnifeOut(int addedOuterBlades);
    void IncreaseSpeedKnife(float addedKnifeSpeed);
    // Sets the hero's base size with a short animation.
    void SetSize(float size);
    // The effects of AddSizeBonus() and AttachEffect() last until the returned hold is released.
    ScopedHold AddSizeBonus(float amount);
    ScopedHold AttachEffect(const Template* effect);
    // Makes the hero larger and adds rotating knives for `duration` seconds.
    void BecomeGiant(float duration, float scale);
    void EndGiantForm();
    // Increases the speed by a fraction of the hero's base speed for `duration` seconds.
    Routine BoostSpeed(float fraction, float duration);

    // Triggers a blast that pushes nearby enemies away.
    void PushEnemiesAway() { CreateAmulet(); }
    void CreateAmulet();
    // Creates a shield that absorbs damage up to a share of the maximum health. Replaces the previous shield.
    void CreateShield(float healthFraction, float duration, bool dealsDamage = false);

protected:
    void OnWake() override;
    void SetFigure(Puppet* figure) { sa = figure; }
    // Resets all stats to those of the hero's type (`Entity`), without any bonuses.
    void LoadStats() override;
    void Update() override;
    void ShowDamage(const DamageData& damage) override;
    // Hides the hero at the end of the death animation, until the revival.
    virtual void OnDeathAnimationEnded();
    void DieComplete() { OnDeathAnimationEnded(); }
    // Returns the damage of a hit after the rules of the battle and before the armor.
    virtual float GetDamageBeforeArmor(const DamageData& hit) const;
    float GetDmgValue(const DamageData& hit) const { return GetDamageBeforeArmor(hit); }

private:
    std::string GetParentRoutineTag() const;
    void ShowName();
    void ResetKnifeRings();
    // Returns the share of the damage that the armor prevents.
    float GetArmor() const;
    // Applies the damage of a hit, which is already reduced by the armor.
    void TakeDamage(DamageData damage);
    // Returns the hit after abilities and the shield have reduced its damage.
    DamageData ReduceDamage(DamageData damage);
    // Shows that the hero was hurt. After most hits by enemies, also makes the hero immune for a short time.
    void ReactToHit(const DamageData& damage);
    Routine StayImmuneAndBlink(float duration);
    Routine StayImmune(float duration);
    // Ends the titan form and all status effects, and pauses all routines until the revival.
    void StopFighting();
    // Posts the event DieHero, and counts the kill for the attacker.
    void AnnounceDeath(Human* attacker, DeathCause cause);
    Routine PlayDeathAnimation();
    Routine ReviveAfter(float delay, float healthFraction);
    // Pushes the enemies away and makes the hero immune for a while.
    void ProtectAfterRevival();
    void ReviveImmediately(float health);
    // Shows the figure, the health bar and the name, which are hidden after the death animation.
    void ShowBody();
    void RestartIdleAnimation();
    void PlayRevivalSound();
    void CreditKill(const HeroDieData& death);
    void StartHealing();
    // Shows or hides the rotating knives.
    void SetKnivesVisible(bool visible);
    // Sets the damage and the number of knives of a ring. Does nothing if `knifeRing` is nullptr.
    void SetUpKnifeRing(RotatingRing* knifeRing, int bladeCount, float damageFactor);
    void SetWalkingDustVisible(bool visible);
    Routine HealWhileStanding();
    void HealOnce(float timeSinceHealingStart, const Evolutions& evolutions);
    void StartReadyHealingEffects(const Evolutions& evolutions);
    // Does nothing else, so that the routine's handle shows whether a cooldown is running.
    Routine WaitFor(float duration) { co_await Seconds(duration); }
    Routine StayGiant(float duration, float scale);
    // Shows the rotating knives until the hold is released. `finalScale` includes the size of the hero.
    ScopedHold ShowScaledKnives(float finalScale);
    void SetKnifeScale(float scaleRelativeToHero);
    void UpdateKnifeSpeed();
    void RestoreNormalKnives();
    // Changes the hero's side, which determines whose attacks hit the hero.
    void ChangeTeam(TagTeam team);
    ScopedHold ApplyTitanBonuses();
    ScopedHold PutOnCrown();
    // Also increases the current health. The current health does not decrease when the hold is released.
    ScopedHold AddMaxHpBonus(float amount);
    void LoseHealthAfterTitanForm();
    void ApplyItemEffect(LootType item, float strength);
    void SpawnPushBlast(const Template* effect, float damage, float force);
    void ShowEffectOnce(const Template* effect);

    Ref<Shield> shield;
    std::vector<Ref<Object>> decoys;
    bool hasDied = false;       // whether Die() was called since the last revival
    ScopedHold pauseWhileDead;  // pauses the hero's routines until the revival
    HeldFlag protection;
    ScopedHold titanForm;
    float healValue = 0;
    int healAbility = -1;
    RoutineHandle deathAnimation, immunity, hurtFace, redRim, heal, giant, faster;
    RoutineHandle healingBlastCooldown, healingGrowthCooldown;
};
