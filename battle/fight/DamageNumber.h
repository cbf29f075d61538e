#pragma once
#include "battle/fight/Hit.h"
#include "engine/screen/Text.h"

// A number that shows damage or healing above a fighter. Hits that follow each other quickly are added up. The number
// moves to a position where it covers neither other numbers nor the player's hero. If there is no such position, only
// numbers of the player's hero are shown.
class DamageNumber : public Component {
public:
    Text* dmgText = nullptr;
    Object* crit = nullptr;
    Color dmgNormal, dmgHero, dmgCritColor;
    FIELDS(dmgText, crit, dmgNormal, dmgHero, dmgCritColor)

    struct ShownHit {
        Point Position;
        DamageData Damage;            // negative = healing
        bool IsOnPlayer = false;      // whether the player's hero was hit
        int FighterSortingOrder = 0;  // the number is drawn in front of the fighter
        Rect HugeFigure;              // area of a boss, which the number does not cover; empty for other fighters
        Ref<const Human> Target;      // hits without a target are never added up
    };
    // Shows a hit. If there is already a new number for its target, or for a close enemy that the same attacker has
    // hit, adds the damage to that number instead. Only a few hits on enemies are shown at the same time.
    static void Show(const ShownHit& hit);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    static bool IsHeal(const DamageData& damage) { return damage.Value < 0; }
    bool IsOnHugeBoss() const { return !hit.HugeFigure.IsEmpty(); }
    // Returns the factor that gives numbers their normal size on the screen, even if the camera is far away.
    static float GetZoomCompensation();
    Color GetColor() const;
    static DamageNumber* FindNumberToIncrease(const ShownHit& newHit);
    bool CanAdd(const ShownHit& newHit) const;
    void AddDamage(const DamageData& damage);
    void SetDamage(const DamageData& damage);
    void Appear(const ShownHit& newHit);
    int GetSortingOrder() const;
    float GetNormalScale() const;
    // Returns the size in world units, including the minimum distance to other numbers.
    Vec GetOccupiedSize(float scale) const;
    // Returns where the number appears before it moves to its final position.
    Point GetStartPosition() const;
    // Returns where the number should be, if nothing else is there.
    Point GetPreferredPosition(Vec size) const;
    // Returns an area close to `position` that covers neither other numbers nor the body of a boss, or nullopt if there
    // is none.
    std::optional<Rect> FindFreeArea(Point position, Vec size) const;
    // Moves the number to `goal` and shows it for a moment, or until the player's hero covers it.
    Routine PlayAnimation(Point goal, float scale);

    inline static std::vector<DamageNumber*> visibleNumbers;
    ShownHit hit;          // the first hit, with the total damage of all hits
    double startTime = 0;  // game time
    Rect reservedArea;     // empty if no free area was found
};
