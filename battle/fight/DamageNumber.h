#pragma once
#include "battle/fight/Hit.h"
#include "engine/screen/Text.h"

// A number that shows damage or healing above a fighter. It moves to a position where it covers neither other numbers
// nor the player's hero, if there is one nearby.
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
    };
    // Whether so many numbers are visible that hits on enemies have to be skipped. Hits on heroes are always shown.
    static bool IsMaxVisibleCountReached();
    static void Show(const ShownHit& hit);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    static bool IsHeal(const DamageData& damage) { return damage.Value < 0; }
    bool IsOnHugeBoss() const { return !hit.HugeFigure.IsEmpty(); }
    Color GetColor() const;
    // Whether a stronger or equal hit close by already has a bright number.
    bool IsMinorHit() const;
    // Makes the numbers of minor hits small and pale, so that strong hits stand out.
    void SetStyle();
    void Appear(const ShownHit& newHit);
    int GetSortingOrder() const;
    float GetNormalScale() const;
    // Returns the size in world units, including the minimum distance to other numbers. Small numbers need as much
    // space as large ones, so that all are in the same rows.
    Vec GetOccupiedSize(float scale) const;
    // Returns where the number appears before it moves to its final position.
    Point GetStartPosition() const;
    // Returns where the number should be, if nothing else is there.
    Point GetPreferredPosition(Vec size) const;
    // Returns an area close to `position` that covers neither other numbers nor the body of a boss, or nullopt if there
    // is none.
    std::optional<Rect> FindFreeArea(Point position, Vec size) const;
    // Moves the number to `goal` and shows it for a moment.
    Routine PlayAnimation(Point goal, float scale);

    static constexpr float NormalFontSize = 40;  // pixels
    inline static std::vector<DamageNumber*> visibleNumbers;
    ShownHit hit;
    bool isMinor = false;
    Rect reservedArea;  // empty if no free area was found
};
