// The slots of the blacksmith, and the pieces in the list below them.
#include "save/Search.h"
#include "ui/progression/gear/UIElvolve.h"

namespace {
// The copy keeps the main piece's Index, from which the card takes its picture. Only the rarity
// and the super mark differ from the main piece.
EquipmentSave CreateExampleMaterial(const EquipmentSave& mainEquipment) {
    EquipmentSave exampleMaterial = mainEquipment;
    exampleMaterial.Rarity = mainEquipment.GetRequiredMaterialRarity();
    exampleMaterial.Super = false;
    return exampleMaterial;
}
}  // namespace

void UIElvolvePick::Set(const EquipmentSave& shownEquipment) {
    id = shownEquipment.Id;
    ShowEquipment(shownEquipment);
}

// Slots are reused at each refresh, so this also undoes what ShowRequiredMaterial() may have
// changed: the opacity, the hidden level and the hidden set icon.
void UIElvolvePick::ShowEquipment(const EquipmentSave& equipment) {
    plus->SetActive(false);
    item->Owner().SetActive(true);
    item->GetComponent<Box>()->Alpha = 1;
    item->Set(equipment);
    item->txtLevel->Owner().SetActive(true);
    item->uiSetEquipment->Owner().SetActive(true);
}

void UIElvolvePick::ShowRequiredMaterial(const EquipmentSave& mainEquipment) {
    constexpr float exampleOpacity = .5f;
    id = NoEquipment;
    ShowEquipment(CreateExampleMaterial(mainEquipment));
    // Must follow ShowEquipment(), which sets the opacity back to 1 and shows the level again.
    item->GetComponent<Box>()->Alpha = exampleOpacity;
    item->txtLevel->Owner().SetActive(false);
    const bool acceptsAnyPieceOfType = !mainEquipment.NeedsIdenticalMaterials();
    if (acceptsAnyPieceOfType) ShowSlotIcon(mainEquipment.Type());
}

void UIElvolvePick::ShowSlotIcon(EquipmentType type) {
    item->imgIcon->SetPicture("Slot/" + GetEnumName(type));
    item->uiSetEquipment->Owner().SetActive(false);
}

void UIElvolvePick::ClearSlot() {
    id = NoEquipment;
    plus->SetActive(true);
    item->Owner().SetActive(false);
}

void UIElvolvePick::OnClick() {
    // A filled slot holds a selected piece, so toggling removes it. Tapping the first slot removes
    // the main piece and thereby empties all slots.
    if (id != NoEquipment) Owner().FindComponentInParents<BlacksmithPanel>()->ToggleEquipmentSelection(id);
}

void UIElvolveItem::Set(int shownEquipmentId) {
    const BlacksmithPanel& blacksmith = *Owner().FindComponentInParents<BlacksmithPanel>();
    id = shownEquipmentId;
    item->Set(Save::Equipment.Pieces().at(id));
    // A selected piece is never banned as well, because CanSelectEquipment() returns true for it.
    // The marks reflect the selection at this moment, so the list must be redrawn after each
    // change.
    pick->SetActive(Contains(blacksmith.GetSelectedEquipmentIds(), id));
    ban->SetActive(!blacksmith.CanSelectEquipment(id));
    dot->SetActive(blacksmith.CanBeMainPiece(id));
}

void UIElvolveItem::OnClick() { Owner().FindComponentInParents<BlacksmithPanel>()->ToggleEquipmentSelection(id); }

COMPONENT(UIElvolvePick);
COMPONENT(UIElvolveItem);
