#pragma once
#include "battle/fight/Hit.h"
#include "engine/screen/Text.h"

// The number that pops up over whoever was hit; a heal is a green one.
class DamageNumber : public Component {
public:
    Text* dmgText = nullptr;
    Object* crit = nullptr;
    Color dmgNormal, dmgHero, dmgCritColor;
    FIELDS(dmgText, crit, dmgNormal, dmgHero, dmgCritColor)

    // Over enemies there are never more than a hundred.
    static void Show(Point where, const DamageData& damage, bool isPlayer);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine Pop(float scale);
};
