/*
 * Decides what each kind of ability does while its hero is the titan. `FormOf` sorts the kinds
 * into four forms, and the three public functions derive their answers from the form alone. A kind
 * that is not listed there rests.
 */
#include "battle/abilities/TitanKits.h"

#include "content/bosses/Titan.h"

namespace {
enum class Form {
    Rests,
    Unchanged,
    Giant,   // of the titan's size, whatever else would make it larger
    Mighty,  // larger by the titan's size, and stronger
};

Form FormOf(AbilityType kind) {
    using enum AbilityType;
    switch (kind) {
        case SelenaWisp:
        case MegaPunch:
            return Form::Unchanged;
        case MaxEnergyBullet:
        case ThorLightingRing:
        case GokuKamehameha:
        case IronmanLazer:
        case WukongCyclone:
        case BatmanBoomerang:
        case ChristmasTree:
            return Form::Giant;
        case HulkForce:
        case GundamDrone:
        case YasuoSlash:
        case AngelJudgment:
            return Form::Mighty;
        default:
            return Form::Rests;
    }
}
}  // namespace

bool TitanKits::GoesOn(AbilityType kind) { return FormOf(kind) != Form::Rests; }

// With a `GiantAbilitySizeMul` of 0.5 and a usual size of 1.2, a `Giant` kind gets 1.5, a `Mighty`
// one 1.8, and the others keep 1.2.
float TitanKits::Size(AbilityType kind, float usual) {
    float giant = 1 + Base::TitanConfig().GiantAbilitySizeMul;
    if (FormOf(kind) == Form::Giant) return giant;
    return FormOf(kind) == Form::Mighty ? usual * giant : usual;
}

float TitanKits::DamageFactor(AbilityType kind) {
    return FormOf(kind) == Form::Mighty ? 1 + Base::TitanConfig().GiantAbilityDmgMul : 1;
}
