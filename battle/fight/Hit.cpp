#include "battle/fight/Hit.h"

#include "framework/Draws.h"

float DamageData::GetRealValueDmg() {
    if (RateCrit > 0) IsCrit = MathExtension::RollChance(RateCrit / 100);
    RealDmg = IsCrit && RateCrit > 0 ? Value * DmgCrit / 100 : Value;
    return RealDmg;
}
