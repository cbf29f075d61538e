#include "framework/Events.h"
#include "save/Tuning.h"
#include "ui/progression/UIRevert.h"

COMPONENT(UIResetEquipment, UIRevert);

void UIResetEquipment::Show(int equipmentId) {
    id = equipmentId;
    const EquipmentSave& equipment = Save::Equipment.Dictionary.at(id);
    ShowBeforeAndAfterReset(equipment);
    const EquipmentSave::Price spent = equipment.GetTotalUpgradeCost();
    OfferLevelReset({.SpentCoins = spent.Coins,
                     .RefundedFraction = Tuning().RevertEquipmentPercent,
                     .RefundedFragments = {.Type = equipment.Type(), .Amount = spent.Fragments},
                     .Price = uint64_t(Tuning().RevertEquipmentPrice)});
}

void UIResetEquipment::ShowBeforeAndAfterReset(const EquipmentSave& equipment) {
    EquipmentSave equipmentAfterReset = equipment;
    equipmentAfterReset.Level = 0;
    sourceEquipment->Set(equipment);
    resultEquipment->Set(equipmentAfterReset);
}

void UIResetEquipment::ResetLevels() {
    EquipmentSave& equipment = Save::Equipment.Dictionary.at(id);
    equipment.Level = 0;
    equipment.UpdatePower();
}

void UIResetEquipment::NotifyLevelsReset() { On::RevertEquipment.Post(id); }
