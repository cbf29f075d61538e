#pragma once
#include "engine/world/Object.h"

class Human;
struct Strike;

// Adapts the appearance of an attack to the level of its ability and to the attacker. With each level, the particles,
// trails and beams of the attack grow, and further parts of it can appear. The attack's reach does not change.
void UpdateAttackAppearance(Object& attack, const Strike& strike);
// Whether a fighter is a hero that the game controls.
bool IsBot(const Human* fighter);
// Whether the player's hero fights against other heroes.
bool IsFightBetweenHeroes();
// To whom an attack belongs in a fight between heroes. Can change during a battle, because some modes change the teams.
// `None` means all other battles, and attackers that are not heroes. While the player is dead, all rivals count as
// distant.
enum class AttackSide { None, Player, Rival, DistantRival, Ally };
AttackSide GetAttackSide(const Human* attacker);
// Shows whose attack this is. In fights between heroes, everything of the player's attacks is blue, and everything of
// the rivals' attacks is red, and paler if the rival is far away. Attacks of the player's allies are pale. The weapons
// and shots of both are smaller than usual. Instead of a rival's blast, there is a thin red ring around the area, and
// only if the blast has a target. Effects of heroes become transparent in a Clearing, but dangers such as the blasts of
// enemies do not.
void ShowAttacker(Object& attack, const Human* attacker);
// Shows the wave of light with which a series of shots starts. Call this function only for the first shot, because
// several waves side by side would look like a single forked one. There is no wave right in front of a huge fighter.
void ShowWaveOfShot(Object& shot);
// Plays the particles of the attack's part "struck", if there is one. For attacks that continue after a hit.
void ShowHitOfLastingAttack(Object& attack);

// A part of an attack that appears at a certain level of the ability, or grows with each level. Template files use the
// name `Grown` for this component:
//
//     ring    Grown from=3  particles=BangRing   # visible from level 3
//     look    Grown by=.08  pic=Shot/Rocket      # 8 % larger with each level
class LevelDependentPart : public Component {
public:
    int LowestLevel = 1;       // the part is hidden below this level; 5 = all levels and evolutions, 6 = ultimate
    float GrowthPerLevel = 0;  // .08 = 8 %
    FIELDS(StoredAs("From") = LowestLevel, StoredAs("By") = GrowthPerLevel)

    void ApplyLevel(int abilityLevel);

protected:
    void OnWake() override { baseScale = Owner().Scale; }

private:
    Vec baseScale;  // scale at level 1
};
