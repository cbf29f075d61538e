#include "ui/progression/gear/UIEquipmentItem.h"

#include "engine/screen/Motion.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/EquipmentPictures.h"
#include "save/player/Stats.h"
#include "save/player/User.h"
#include "ui/progression/gear/UIInforEquipment.h"

void UINotiEquipmentItem::Set(int piece) {
    id = piece;
    Redraw();
}

bool UINotiEquipmentItem::HasNoti() {
    auto* piece = Save::Equipment.Find(id);
    return piece && piece->CanUpgrade();
}

void UIEquipmentItem::Set(int piece) {
    Set(Save::Equipment.Dictionary.at(piece));
    id = piece;
    objBetter->SetActive(Utils::EquipmentCompare(Save::Equipment.Dictionary.at(id)) > 0);
    if (noti) noti->Set(id);
}

void UIEquipmentItem::Set(const EquipmentSave& piece) {
    id = -1;
    std::string seed = EquipmentPictures::Seed(piece.Rarity);
    imgIcon->SetPicture(EquipmentPictures::Icon(piece.Index));
    imgRarity->SetPicture(EquipmentPictures::Frame(piece.Rarity));
    imgSeed->Owner().SetActive(!seed.empty());
    if (!seed.empty()) imgSeed->SetPicture(seed);
    objSuper->SetActive(piece.Super);
    objBorder->SetActive(piece.Rarity == RarityEquipment::Legendary);
    objBetter->SetActive(false);
    uiSetEquipment->SetSetEquipmentType(piece.FindRow()->SetEquipment);
    txtLevel->SetTerm("Lv.{0}", {piece.Level + 1});
}

void UIEquipmentItem::SetLevel(int level, int max) { txtLevel->SetTerm("Lv:{0}/{1}", {level, max}); }

void UIEquipmentItem::OnClick() {
    if (id != -1) Panel<UIInforEquipment>().Show(id);
}

void UIEquipmentHero::Set(int id) {
    if (id != -1 && id != item->EquipmentId()) Pulse(item->Owner());
    imgFrame->Owner().SetActive(id == -1);
    item->Owner().SetActive(id != -1);
    if (id != -1) item->Set(id);
}

COMPONENT(UINotiEquipmentItem, UINoti)
COMPONENT(UIEquipmentItem)
COMPONENT(UIEquipmentHero)
