// The gear that the player draws on the hero banner. Two kinds of gear are special:
// - Epic pieces. If the player draws one, a second roll decides whether the player keeps it.
// - Exclusive pieces. These epic pieces are available only on the banner.
//
// Each failed roll for a special piece increases the chance of the next one. The counters store this chance.
#include "content/progression/Equipment.h"
#include "framework/Draws.h"
#include "save/player/BannerDraw.h"

RarityEquipment BannerDraw::DrawRarity() {
    std::vector<float> weights = banner.Rarity.GetValues();
    const auto draw = [&] { return RarityEquipment(MathExtension::DrawWeightedIndex(weights, random)); };
    RarityEquipment rarity = draw();
    while (rarity >= RarityEquipment::Epic && !counters.RollEpicConfirmation()) {
        weights[size_t(RarityEquipment::Epic)] = 0;
        rarity = draw();
    }
    return rarity;
}

LootData BannerDraw::DrawEquipmentPiece(RarityEquipment rarity) {
    const bool isEpic = rarity >= RarityEquipment::Epic;
    const bool isExclusive = isEpic && counters.RollExclusivePiece();
    const auto slot = EquipmentType(banner.EquipmentType.PickRandomIndex(random));
    const auto filter = isExclusive ? Base::EquipmentFilter::BannerOnly : Base::EquipmentFilter::Droppable;
    const EquipmentEntity* item = MathExtension::Random(Base::GetEquipmentForSlot(slot, filter), random);
    EquipmentDataSuper equipment{{.Id = item->Id, .Rarity = rarity}};
    equipment.IsSuper = isExclusive;
    return equipment;
}
