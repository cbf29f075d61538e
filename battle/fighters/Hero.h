#pragma once
#include <map>

#include "battle/abilities/Evolutions.h"
#include "battle/attacks/Knife.h"
#include "battle/fight/Human.h"
#include "content/battle/Hero.h"
#include "engine/screen/Text.h"
#include "engine/view/Particles.h"
#include "engine/world/Template.h"

class Hero;
class Shield;
struct LootData;

// What DieHero tells.
struct HeroDieData {
    Hero* Victim = nullptr;
    Ref<Human> Source;  // nobody, or whoever is credited
    Point Position;
    bool Auto = false;  // taken out by the mode of battle, not in a fight
};

// A fighter who grows during the battle: critical hits, armour, knife rings, pick-ups, abilities, death and revival.
// The player steers one (Player); side modes let others fight against him. What helps him for a while stands in
// Boosts.cpp, his death and return in Death.cpp, and his change into the titan in Titan.cpp.
class Hero : public Human, public ILoot {
public:
    // Parts of the template.
    Object* posSkin = nullptr;  // the figure of the worn skin hangs here
    Object* posKnife = nullptr;
    Object* giantation = nullptr;  // scaled to make the hero bigger
    Text* nameHero = nullptr;
    Object* crown = nullptr;     // a titan wears it
    Particles* steps = nullptr;  // the dust behind him
    Knife *knifeIn = nullptr, *knifeOut = nullptr;
    const Template *shieldPrb = nullptr, *effAmulet = nullptr, *effHeal = nullptr, *effHealElectric = nullptr,
                   *effGiantPrb = nullptr, *effHp = nullptr, *effStar = nullptr, *effBomb = nullptr,
                   *effSpeed = nullptr;
    FIELDS(posSkin, posKnife, giantation, nameHero, crown, steps, knifeIn, knifeOut, shieldPrb, effAmulet, effHeal,
           effHealElectric, effGiantPrb, effHp, effStar, effBomb, effSpeed)

    const HeroEntity* Entity = nullptr;  // the row of the worn skin
    bool IsPlayer = false;
    std::string Name;
    int NameColor = 0;  // of Constant::NameColors
    int Skin = -1;
    float RateCrit = 25;  // percent, as DmgCrit
    float DmgCrit = 15;
    float DmgNegate = 0;        // percent; hits use at most 50
    float Luck = 0;             // percent more coins
    HeldValue RotateSpeed = 1;  // of the knife rings
    int NumberOutKnife = 0;
    int NumberInKnife = 0;
    int Level = 0;
    int Progress = 0;                    // towards the next level
    std::map<StarType, float> StatStar;  // the stars in force
    HeldFlag Immune;                     // hits pass through while there is one
    HeldFlag Rooted;                     // he does not walk while there is one
    Direction Heading;                   // where aimed skills go; the last way the hero was steered
    HeldValue Size = 1;                  // of the figure and its rings
    HeldValue OrbRangeFactor = 1;        // for orbs, times their own range
    float ExpBonus = 1;                  // times the experience that members and stars get on top
    int Streak = 0;                      // heroes killed since his own death
    int Points = 0;                      // in a battle of all against all
    int Top = -1;                        // his place there, from 0; -1 where nobody is ranked

    AbilityModel Picks;    // what he has learnt in this run
    float BonusMaxHp = 0;  // what that has added to his greatest health

    // All heroes of the battle, the fallen too, in the order in which they came.
    static std::vector<Hero*> GetAll();
    // The living one who is nearest to a place; nothing if none is within the radius.
    static Hero* FindNearest(Point position, float radius, const Hero* excluded = nullptr);

    // What the stars of his skin add to that; 0 for most.
    float GetStarBonus(StarType type) const;
    // What that ability of his has become. A titan's are all plain.
    Evolutions GetEvolutions(int abilityIndex) const;
    // Whether he has given that ability up for an ultimate.
    bool HasMerged(int abilityIndex) const { return Picks.AbilityMerged.contains(abilityIndex); }
    // Where his weapon points, in degrees.
    virtual float GetWeaponAngle() const { return Heading.AngleDegrees(); }

    void Set() override;
    // Puts on the figure of a skin.
    void SetSkin(int skin);
    // What turns around him looks like these weapons.
    void SetInKnife(int weapon) { knifeIn->SetSkill("InKnife/", weapon); }
    void SetOutKnife(int weapon) { knifeOut->SetSkill("OutKnife/", weapon); }

    // A hit by this hero's own hands, with its critical roll.
    DamageData Damage();
    void Hit(DamageData damage) override;
    // Another hero's ice holds him for a shorter time.
    void Freeze(float duration, ObjectTag agent) override;
    // One hit of this share of the greatest health is more than a scratch.
    static constexpr float MinorHitFraction = .04f;
    // One that his shield has caught, or of the many by which heroes wear each other down: nothing to shake the screen
    // for.
    bool IsMinorHit(const DamageData& hit) const {
        return hit.Value <= 0 || (hit.Agent == ObjectTag::Hero && hit.Value < MaxHp * MinorHitFraction);
    }
    // Immune for some seconds, blinking or just hard to see. A later call takes the place of an earlier one.
    void StartImmunity(float duration, bool blink = true);
    void EndImmunity() { immunity.Kill(); }
    // At one go; a green number tells what he has really gained. What trickles goes by IncreaseHp.
    void Heal(float amount);
    // So much more greatest health by what he has learnt. He stays as hurt as he was.
    void AddMaxHp(float amount);
    // What somebody goes for who is after this hero: him, or one of his decoys as long as there is any.
    const Object& GetTargetFor(const Component& attacker);
    void AddDecoy(Object& decoy) { decoys.push_back(&decoy); }

    // Announces the death and plays it out. Once for each life.
    virtual void Die(Human* source, bool isAutomatic = false);
    // Over when he was last seen to go down: co_await hero.Fall().
    RoutineHandle GetDeathRoutine() const { return dying; }
    // Stands up again after some seconds, with that share of the greatest health.
    void Revive(float delay, float healthFraction);
    // Stands there at once, dead or alive before, with full health and nothing that lasted: for a new round.
    void ResetForRound();

    // Changes sides: a giant with a crown, stronger and tougher, who can use hardly any of his abilities.
    void BecomeTitan();
    // And back, with a part of the health that was left.
    void BecomeHero();

    // Everything of this hero that runs under a tag of its own: "Skill", "Ability", "Pet", "Update".
    Tag GetTag(const char* name) const { return GetOwnTag() + "/" + name; }
    // The tags of all heroes lie below this one.
    static constexpr const char* AllHeroesTag = "Hero";
    // What runs under this one goes on in every pause of the battle's, and ends when he falls.
    Tag GetLifeTag() const { return "Life of " + GetOwnTag(); }
    // All of it stands still until the hold is given back, also what starts meanwhile. Other heroes go on.
    Hold PauseRoutines() const { return Routines::Pause(GetOwnTag()); }
    // Until the hold is given back nothing hurts him, and standing still does not heal him.
    Hold Protect();
    bool IsProtected() const { return bool(protection); }

    // Takes what lay on the ground.
    void Loot(const LootData& loot) override;
    // Only what the battle counts of it: points, and pizzas. It heals and strengthens nobody.
    void CountLoot(const LootData& loot);
    // Heals this share of the greatest health every half second while the hero stands still; 0 stops it. The ability
    // behind it makes more of it as it evolves.
    void SetHealValue(float healthFraction, int abilityIndex);
    bool SetStatus(HumanStatus status) override;
    // More blades turn around him from now on, or all of them faster.
    void IncreaseKnifeIn(int count);
    void IncreaseKnifeOut(int count);
    void IncreaseSpeedKnife(float amount);
    // So big he is from now on.
    void SetSize(float size);
    // Bigger, or with an effect that stays with the hero, until the hold is given back.
    Hold IncreaseSize(float amount);
    Hold AttachEffect(const Template* effect);
    // Bigger, with whirling knives, for some seconds.
    void BecomeGiant(float duration, float scale);
    void EndGiantForm();
    // Faster by this share of the hero's own speed, for some seconds.
    Routine BoostSpeed(float fraction, float duration);

    // A blast that pushes everybody away.
    void CreateAmulet();
    // Takes hits up to this share of the greatest health, for some seconds. A new one takes the place of the old.
    void CreateShield(float healthFraction, float duration, bool dealsDamage);

protected:
    void OnWake() override;
    void GetData() override;
    void Update() override;
    void ShowDamage(const DamageData& damage) override;
    // The death has been played out.
    virtual void DieComplete();
    // What a hit is worth before his armour counts.
    virtual float GetDmgValue(const DamageData& damage) const;

private:
    std::string GetOwnTag() const;
    Routine StayImmune(float duration, bool blink);
    Routine PlayDeath();
    Routine ReviveAfter(float delay, float healthFraction);
    void ReviveNow(float health);
    void CreditKill(const HeroDieData& death);
    void StartHealing();
    // So many blades as he has turn around him, or none.
    void SetKnivesVisible(bool visible);
    Routine HealWhileStanding();
    Routine SpawnHealBlast();
    Routine GrowFromHealing();
    Routine Giant(float duration, float scale);
    void SpawnPushBlast(const Template* effect, float damage, float force);

    Ref<Shield> shield;
    std::vector<Ref<Object>> decoys;
    bool isDeathAnnounced = false;
    Hold deathPause;  // keeps the routines still until the revival
    HeldFlag protection;
    Hold titanForm;
    float healValue = 0;
    int healAbility = -1;
    RoutineHandle dying, immunity, heal, healBlast, healGiant, giant, faster;
};
