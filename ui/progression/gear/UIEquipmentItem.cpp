#include "ui/progression/gear/UIEquipmentItem.h"

#include "engine/screen/Motion.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/EquipmentPictures.h"
#include "save/player/Stats.h"
#include "save/player/User.h"
#include "ui/progression/gear/UIInforEquipment.h"

void UINotiEquipmentItem::Set(int equipmentId) {
    id = equipmentId;
    Redraw();
}

bool UINotiEquipmentItem::HasNoti() {
    const EquipmentSave* equipment = Save::Equipment.FindEquipment(id);
    return equipment && equipment->CanUpgrade();
}

void UIEquipmentItem::Set(int equipmentId) {
    const EquipmentSave& equipment = Save::Equipment.Dictionary.at(equipmentId);
    Set(equipment);
    id = equipmentId;
    const int powerGain = Utils::EquipmentCompare(equipment);
    objBetter->SetActive(powerGain > 0);
    if (noti) noti->Set(id);
}

void UIEquipmentItem::Set(const EquipmentSave& equipment) {
    id = -1;
    imgIcon->SetPicture(EquipmentPictures::GetEquipmentIconName(equipment.Index));
    ShowRarity(equipment.Rarity);
    objSuper->SetActive(equipment.Super);
    objBetter->SetActive(false);
    uiSetEquipment->SetSetEquipmentType(equipment.FindTableRow()->SetEquipment);
    txtLevel->SetTerm("Lv.{0}", {equipment.Level + 1});
}

void UIEquipmentItem::ShowRarity(RarityEquipment rarity) {
    imgRarity->SetPicture(EquipmentPictures::GetFramePictureName(rarity));
    objBorder->SetActive(rarity == RarityEquipment::Legendary);
    const std::string stepIcon = EquipmentPictures::GetRarityStepIconName(rarity);
    const bool hasStepIcon = !stepIcon.empty();
    imgSeed->Owner().SetActive(hasStepIcon);
    if (hasStepIcon) imgSeed->SetPicture(stepIcon);
}

void UIEquipmentItem::SetLevel(int level, int maxLevel) { txtLevel->SetTerm("Lv:{0}/{1}", {level, maxLevel}); }

void UIEquipmentItem::OnClick() {
    if (id != -1) GetPanel<UIInforEquipment>().Show(id);
}

void UIEquipmentHero::Set(int equipmentId) {
    const bool isEmpty = equipmentId == NoEquipment;
    const bool hasNewPiece = !isEmpty && equipmentId != item->GetEquipmentId();
    if (hasNewPiece) Pulse(item->Owner());
    imgFrame->Owner().SetActive(isEmpty);
    item->Owner().SetActive(!isEmpty);
    if (!isEmpty) item->Set(equipmentId);
}

COMPONENT(UINotiEquipmentItem, UINoti);
COMPONENT(UIEquipmentItem);
COMPONENT(UIEquipmentHero);
