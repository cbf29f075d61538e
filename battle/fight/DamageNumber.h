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

    // Shows a number at `position`, in front of the fighter with the given sorting order. If there is already a new
    // number for `target`, or for a close enemy that the same attacker has hit, adds the damage to that number instead.
    // Only a few hits on enemies are shown at the same time.
    static void Show(Point position, const DamageData& damage, bool isOnPlayer, int fighterSortingOrder = 0,
                     const Human* target = nullptr);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    // Returns a number that has just appeared and to which the damage can be added, or nullptr.
    static DamageNumber* FindNumberToIncrease(Point position, const DamageData& damage, bool isOnPlayer,
                                              const Human* target);
    void AddDamage(const DamageData& damage);
    void SetDamage(const DamageData& damage);
    // Starts the animation, which moves the number from `startPosition` to a free position above it. If no position is
    // free, shows only numbers of the player, and releases all others.
    void AppearAtFreePosition(Point startPosition, float scale);
    // Returns the size in world units.
    Vec GetTextSize(float scale) const;
    // Returns the first area close to `position` that does not overlap the area of another number.
    static std::optional<Rect> FindFreeArea(Point position, Vec size);
    static bool IsAreaFree(const Rect& area);
    // Whether the player's hero has walked in front of the number.
    bool IsBehindPlayer() const;
    // Shows the number for a moment, or until the player's hero covers it.
    Routine PlayAnimation(Point goal, float scale);

    Rect reservedArea;  // empty if no free area was found
    Ref<const Human> target;
    Point hitPosition;
    bool isOnPlayer = false;
    DamageData total;  // the last hit, with the sum of all values
    double startTime = 0;
};
