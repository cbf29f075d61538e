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
    auto* piece = Save::Equipment.FindEquipment(id);
    return piece && piece->CanUpgrade();
}

void UIEquipmentItem::Set(int equipment) {
    Set(Save::Equipment.Dictionary.at(equipment));
    id = equipment;
    objBetter->SetActive(Utils::EquipmentCompare(Save::Equipment.Dictionary.at(id)) > 0);
    if (noti) noti->Set(id);
}

void UIEquipmentItem::Set(const EquipmentSave& equipment) {
    id = -1;
    std::string stepIcon = EquipmentPictures::GetRarityStepIconName(equipment.Rarity);
    imgIcon->SetPicture(EquipmentPictures::GetEquipmentIconName(equipment.Index));
    imgRarity->SetPicture(EquipmentPictures::GetFramePictureName(equipment.Rarity));
    imgSeed->Owner().SetActive(!stepIcon.empty());
    if (!stepIcon.empty()) imgSeed->SetPicture(stepIcon);
    objSuper->SetActive(equipment.Super);
    objBorder->SetActive(equipment.Rarity == RarityEquipment::Legendary);
    objBetter->SetActive(false);
    uiSetEquipment->SetSetEquipmentType(equipment.FindTableRow()->SetEquipment);
    txtLevel->SetTerm("Lv.{0}", {equipment.Level + 1});
}

void UIEquipmentItem::SetLevel(int level, int maxLevel) { txtLevel->SetTerm("Lv:{0}/{1}", {level, maxLevel}); }

void UIEquipmentItem::OnClick() {
    if (id != -1) GetPanel<UIInforEquipment>().Show(id);
}

void UIEquipmentHero::Set(int equipmentId) {
    if (equipmentId != -1 && equipmentId != item->GetEquipmentId()) Pulse(item->Owner());
    imgFrame->Owner().SetActive(equipmentId == -1);
    item->Owner().SetActive(equipmentId != -1);
    if (equipmentId != -1) item->Set(equipmentId);
}

COMPONENT(UINotiEquipmentItem, UINoti)
COMPONENT(UIEquipmentItem)
COMPONENT(UIEquipmentHero)
