#pragma once
#include "battle/fight/DropMotion.h"
#include "battle/fight/Hit.h"
#include "content/battle/Ability.h"

class Enemy;
class Hero;
class Player;
struct HeroDieData;
struct LootData;

// What makes one mode of battle different from another. The values are the campaign's; a mode states only what it
// changes, and nobody else asks which mode it is.
class BattleRules : public Component {
public:
    // The rules of the battle that is on; the campaign's where there is none.
    static BattleRules& S();

    float MaxHitFraction = 1;           // of the greatest health, the most that one hit takes
    bool KnivesAlwaysSpin = false;      // his own; else he has those only while he is a giant
    bool DisablesFriendlyFire = false;  // else an attack leaves out nobody but the attacker
    bool ShowsNames = false;
    bool ShowsLearntAbilities = true;  // each ability rises from its hero as he learns it
    bool HasSmallField = false;        // enemies appear and come back nearer
    bool CanPause = true;              // the pause panel opens when he asks for it, and offers to give up
    bool CanReplay = true;             // the pause panel offers to begin anew
    bool UsesEquipmentSets = true;     // sets of gear act in battle
    bool DropsLoot = true;             // what enemies leave behind: coins, gear, experience
    bool GrantsMoney = true;           // coins and diamonds that are picked up are the player's
    bool AllowsFreezing = true;        // what freezes all enemies at once does so
    bool HasLevelUps = true;      // kills bring the player experience, cards and health, and he keeps them for the run
    bool AllowsSummoning = true;  // minions, clones, and those who come out of the dead
    bool EnemiesTargetNearestHero = false;  // of all heroes; else they are after the player
    bool AimsAllMeteors = false;            // all of them are aimed, not one in three
    bool UltimateNeedsSupporter = true;     // else any attack at its highest level can become one
    bool MergesAtAnyLevel = false;          // else only with a supporter at its own highest level
    bool OffersMergedAgain = false;         // what was given up for an ultimate can be learnt anew
    bool PauseStopsBattle = true;           // else it goes on behind the pause panel
    bool SavesRun = true;  // saved after each level, and counts for the campaign; else the saved run is left alone
    AbilityTable* Abilities = &Base::Ability;  // what can be learnt, and which of it is dealt
    // The term that tells what it costs to leave by way of the pause panel.
    std::string LeaveWarningTerm = "Des Confirm Home";

    // Three ways in which the battle stands still until the hold is given back. Each stops more than the one before,
    // and in none of them is a hero hurt.

    // All that runs under a TimingTag or under a tag of any hero waits, also what starts meanwhile, and so does the
    // battle's clock. Game time goes on: heroes walk, shots fly, and what has no tag runs to its end.
    Hold PauseRoutines();
    // The same, and the heroes who are there do not walk, either.
    Hold PauseRoutinesAndHeroes();
    // Game time stands, and nothing moves at all: for whatever the player has to answer.
    Hold PauseGameTime();
    // In one of these ways, or because nobody can play.
    static bool IsPaused();

    // What a hit on a hero is worth before his own armour counts.
    virtual float GetDamageTaken(const Hero& hero, const DamageData& damage);
    // Where a bot points his weapon, give or take his unsteady hand: by default the way he walks.
    virtual Direction GetBotAim(const Hero& bot);
    // The hero whom an enemy is after; nothing if there is none.
    Hero* FindTargetHero(const Enemy& enemy) const;
    // Where it goes to: to him, or to a decoy that stands in for him.
    Point GetTargetPosition(const Enemy& enemy) const;
    // The skin that the player fights in.
    virtual int GetPlayerSkin();
    // Freezes all who fight against that hero: the enemies, and whoever comes meanwhile.
    virtual void FreezeOpponents(const Hero& hero, float duration);
    // A blast that nobody escapes hits all who fight against its source.
    virtual void ApplyNuclearHit(DamageData damage) {}

    // Leaves something on the ground for whoever fights against the enemies.
    virtual void DropLoot(const LootData& loot, Point origin, const DropMotion& motion = {});

    // Turning points.

    // A hero has lost his last health. Nobody was told yet.
    virtual void OnHeroDying(Hero& hero, Human* source) {}
    // Another hero did it, and is credited.
    virtual void OnHeroKilled(Hero& killer, const HeroDieData& death) {}
    // His death has been played out.
    virtual void OnHeroDeathPlayed(Hero& hero) {}
    // He is about to stand up again: the moment to put him elsewhere.
    virtual void OnHeroReviving(Hero& hero) {}
    // Any hero has picked up a star.
    virtual void OnStarCollected(Hero& hero, int points) {}
    virtual void OnLootCollected(Player& player, const LootData& loot) {}

protected:
    void OnWake() override;
    // The battle is over and its clock stands for good: nothing hurts, drops or counts any more. Only a hero who falls
    // is still seen falling, before a page covers it all.
    void PauseForGood() { finalPause = PauseGameTime(); }

private:
    Hold finalPause;
};
