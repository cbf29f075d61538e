#pragma once
#include "battle/fight/DropMotion.h"
#include "battle/fight/Hit.h"
#include "content/battle/Ability.h"

class Enemy;
class Hero;
class Player;
struct HeroDieData;
struct LootData;

// The rules of a battle. The defaults are the rules of the campaign. Each mode derives from this class and changes what
// differs, so that no other code has to check the mode.
class BattleRules : public Component {
public:
    // Returns the rules of the current battle. Outside of battles, returns the rules of the campaign.
    static BattleRules& GetCurrent();

    float MaxHitFraction = 1;           // maximum damage of one hit, as a share of the target's maximum health
    bool KnivesAlwaysVisible = false;   // false = knives rotate around a hero only while the hero is a giant
    bool DisablesFriendlyFire = false;  // whether attacks spare the attacker's whole team, not only the attacker
    bool ShowsNames = false;
    bool ShowsLearntAbilities = true;          // whether each new ability is shown above its hero
    bool HasSmallBattlefield = false;          // whether enemies spawn and teleport closer to the player
    bool CanPause = true;                      // whether the pause panel can be opened
    bool CanReplay = true;                     // whether the pause panel offers a restart
    bool UsesEquipmentSets = true;             // whether equipment sets have an effect
    bool UsesStarLevels = true;                // whether stars can raise the level at which a hero's ability starts
    bool DropsLoot = true;                     // whether enemies drop coins, equipment and experience
    bool GrantsMoney = true;                   // whether collected coins and diamonds are added to the saved game
    bool AllowsFreezing = true;                // whether items can freeze all enemies
    bool HasLevelUps = true;                   // whether kills grant experience, cards and health
    bool AllowsSummoning = true;               // whether enemies can summon other enemies
    bool EnemiesTargetNearestHero = false;     // false = enemies target the player
    bool AimsAllMeteors = false;               // false = aims every third meteor
    bool UltimateNeedsSupportAbility = true;   // false = any attack at its highest level can become an ultimate
    bool MergesAtAnyLevel = false;             // whether an ultimate accepts a supporter below its highest level
    bool OffersAbilitiesOfUltimates = false;   // whether cards offer abilities that were merged into an ultimate
    bool PauseStopsBattle = true;              // false = the battle continues behind the pause panel
    bool SavesRun = true;                      // whether the battle belongs to the saved campaign run
    AbilityTable* Abilities = &Base::Ability;  // the abilities that cards can offer
    // Key of the warning text that the pause panel shows before the player leaves.
    std::string LeaveWarningTerm = "Des Confirm Home";

    // The following three functions pause the battle until the returned hold is released. Each function stops more than
    // the previous one. Heroes cannot be hurt during any pause.

    // Pauses the clock of the battle, the waves of enemies, and the abilities and pets of all heroes. Heroes can still
    // walk, and shots continue to fly.
    ScopedHold PauseRoutines();
    // Does the same as PauseRoutines() and also prevents all current heroes from walking.
    ScopedHold PauseRoutinesAndHeroes();
    // Stops game time, so that nothing moves. Used while the player has to make a choice.
    ScopedHold PauseGameTime();
    static bool IsPaused();
    // Keeps game time paused until the player is ready to steer, but only as long as a thumb needs from a button to the
    // joystick. Call this when a panel that has stopped the battle closes. Ends at once if the hero cannot walk,
    // for example because a countdown follows.
    Routine WaitForPlayer();

    // Returns the damage that a hit causes to a hero, before the hero's armor is applied.
    virtual float GetDamageTaken(const Hero& hero, const DamageData& damage);
    // Returns the direction in which a bot aims. By default, this is the bot's walking direction.
    virtual Direction GetBotAimDirection(const Hero& bot);
    // Returns the hero that an enemy attacks, or nullptr if there is none.
    Hero* FindHeroTargetedBy(const Enemy& enemy) const;
    // Returns the position of the hero or decoy that an enemy attacks. Returns the origin if there is no hero.
    Point GetPositionTargetedBy(const Enemy& enemy) const;
    // Returns the skin of the player's hero in this battle.
    virtual int GetPlayerSkin();
    // Freezes all opponents of a hero, including enemies that spawn during the freeze.
    virtual void FreezeOpponents(const Hero& hero, float duration);
    // Called when a nuclear bomb explodes. Hits all opponents of `damage.Source`, the fighter who dropped the bomb, at
    // any distance.
    virtual void ApplyNuclearExplosion(DamageData damage) {}

    // Drops an item that heroes can collect.
    virtual void DropLoot(const LootData& loot, Point origin, const DropMotion& motion = {});

    // The following callbacks let a mode react to events of the battle.

    // Called when a hero has lost all health, before the event DieHero is posted.
    virtual void OnHeroDying(Hero& hero, Human* source) {}
    // Called when a hero has killed another one.
    virtual void OnHeroKilled(Hero& killer, const HeroDieData& death) {}
    // Called when the death animation of a hero has ended.
    virtual void OnHeroDeathAnimationEnded(Hero& hero) {}
    // Called just before a hero revives. The mode can move the hero here.
    virtual void OnHeroReviving(Hero& hero) {}
    // Called when any hero has collected a star.
    virtual void OnStarCollected(Hero& hero, int points) {}
    virtual void OnLootCollected(Player& player, const LootData& loot) {}

protected:
    void OnWake() override;
    // Stops game time permanently at the end of the battle. Only the death animation of a hero still plays.
    void StopGameTimeAtBattleEnd() { finalPause = PauseGameTime(); }

private:
    ScopedHold finalPause;
};
