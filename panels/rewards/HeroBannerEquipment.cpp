#include "panels/rewards/HeroBannerEquipment.h"

#include "content/progression/Equipment.h"

bool IsHeroBannerEquipment(const LootData& reward) {
    auto* piece = std::get_if<EquipmentDataSuper>(&reward.Data);
    return piece && piece->IsSuper;
}

bool IsOnlyOnHeroBanner(const LootData& equipmentReward) {
    const int pieceId = equipmentReward.AsEquipment()->Id;
    const bool isExcludedFromRandomRewards = pieceId != AnyPiece && !Base::Equipment[pieceId].Random;
    return isExcludedFromRandomRewards || IsHeroBannerEquipment(equipmentReward);
}
