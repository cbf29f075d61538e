#pragma once
#include "battle/fight/Hit.h"
#include "engine/screen/Text.h"

// The number that pops up over whoever was hit; a heal is a green one. It rises to where no other number stands; one
// that finds no such place stays faint and behind the fighters.
class DamageNumber : public Component {
public:
    Text* dmgText = nullptr;
    Object* crit = nullptr;
    Color dmgNormal, dmgHero, dmgCritColor;
    FIELDS(dmgText, crit, dmgNormal, dmgHero, dmgCritColor)

    // There are so many that no more are shown over enemies.
    static bool IsLimitReached();
    // `order` is the one in which whoever was hit is drawn.
    static void Show(Point position, const DamageData& damage, bool isPlayer, int order = 0);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void ShowDamage(const DamageData& damage, bool isPlayer);
    // Looks for room above that place, and goes there.
    void MoveToFreePlace(Point position, bool isPlayer, int order, float scale);
    // Takes the nearest free place for a number of that size, and tells whether there was one.
    bool ReserveArea(Point position, Vec size);
    void SetAlpha(float alpha);
    Routine PlayAnimation(Point goal, float scale);

    Rect reservedArea;  // that it keeps for itself; empty if it found none
};
