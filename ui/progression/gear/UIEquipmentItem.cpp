/*
 * Draws the card of a piece, its upgrade dot and the hero's slot that contains such a card.
 * Setting a card by ID looks up the piece in the save, draws it through the overload for any
 * piece, and then adds the ID, the mark for a stronger piece and the dot. The overload alone
 * leaves the ID at -1, so a tap opens nothing.
 */
#include "ui/progression/gear/UIEquipmentItem.h"

#include "engine/screen/Motion.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/EquipmentPictures.h"
#include "save/player/Stats.h"
#include "save/player/User.h"
#include "ui/progression/gear/UIInforEquipment.h"

void UINotiEquipmentItem::Set(int watchedEquipmentId) {
    id = watchedEquipmentId;
    Redraw();
}

bool UINotiEquipmentItem::HasNoti() {
    const EquipmentSave* equipment = Save::Equipment.FindEquipment(id);
    // A piece that is no longer in the save has no dot.
    return equipment && equipment->CanUpgrade();
}

void UIEquipmentItem::Set(int shownEquipmentId) {
    const EquipmentSave& equipment = Save::Equipment.Pieces().at(shownEquipmentId);
    Set(equipment);
    // Must follow the other overload, which resets the ID to -1 and hides the mark for a stronger
    // piece.
    id = shownEquipmentId;
    const int powerGain = Utils::EquipmentCompare(equipment);
    objBetter->SetActive(powerGain > 0);
    if (noti) noti->Set(id);
}

void UIEquipmentItem::Set(const EquipmentSave& shownEquipment) {
    id = -1;
    imgIcon->SetPicture(EquipmentPictures::GetEquipmentIconName(shownEquipment.Index));
    ShowRarity(shownEquipment.Rarity);
    objSuper->SetActive(shownEquipment.Super);
    objBetter->SetActive(false);
    uiSetEquipment->SetSetEquipmentType(shownEquipment.FindTableRow()->SetEquipment);
    // Levels are stored from 0 but shown from 1, so a new piece with level 0 reads "Lv.1".
    txtLevel->SetTerm("Lv.{0}", {shownEquipment.Level + 1});
}

void UIEquipmentItem::ShowRarity(RarityEquipment rarity) {
    imgRarity->SetPicture(EquipmentPictures::GetFramePictureName(rarity));
    objBorder->SetActive(rarity == RarityEquipment::Legendary);
    const std::string stepIcon = EquipmentPictures::GetRaritySublevelIconName(rarity);
    const bool hasStepIcon = !stepIcon.empty();
    imgSeed->Owner().SetActive(hasStepIcon);
    // An empty name means that this rarity has no step icon, so the picture is hidden rather than
    // set.
    if (hasStepIcon) imgSeed->SetPicture(stepIcon);
}

void UIEquipmentItem::SetLevel(int level, int maxLevel) { txtLevel->SetTerm("Lv:{0}/{1}", {level, maxLevel}); }

void UIEquipmentItem::OnClick() {
    if (id != -1) GetPanel<UIInforEquipment>().Show(id);
}

void UIEquipmentHero::Set(int shownEquipmentId) {
    const bool isEmpty = shownEquipmentId == NoEquipment;
    // Compares with the card's old ID, so it must run before the card is set below. Showing the
    // same piece again causes no pulse.
    const bool hasNewPiece = !isEmpty && shownEquipmentId != item->GetEquipmentId();
    if (hasNewPiece) Pulse(item->Owner());
    imgFrame->Owner().SetActive(isEmpty);
    item->Owner().SetActive(!isEmpty);
    if (!isEmpty) item->Set(shownEquipmentId);
}

COMPONENT(UINotiEquipmentItem, UINoti);
COMPONENT(UIEquipmentItem);
COMPONENT(UIEquipmentHero);
