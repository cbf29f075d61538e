// The buttons of the inventory on the hero's page. One equips all better pieces at once. The others lead to the
// blacksmith and, if the inventory is empty, to the chests.
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "save/player/Hero.h"
#include "ui/menu/Destination.h"
#include "ui/progression/gear/UIInventory.h"

void UIInventory::QuickEquip() {
    const std::map<EquipmentType, int> betterEquipment = Save::Hero.FindBetterEquipmentIds();
    if (betterEquipment.empty()) {
        ExplainWhyNothingIsBetter();
        return;
    }
    const uint64_t previousPower = Save::Hero.Power;
    for (auto [slot, equipmentId] : betterEquipment) Save::Hero.Equip(slot, equipmentId);
    Save::Hero.UpdatePower();
    On::QuickEquip.Post();
    Save::Hero.Save();
    GetPanel<UIToast>().ShowPowerGain(previousPower);
}

void UIInventory::ExplainWhyNothingIsBetter() {
    // A rarer piece would be better if the player moved the levels of the worn piece to it.
    const bool hasRarerPieceWithoutLevels = Save::Hero.ShouldSwapToRarerEquipment();
    ShowToast(hasRarerPieceWithoutLevels ? "No_Equipment_For_Quick_Button" : "Gear/NothingStronger");
}

void UIInventory::Blacksmith() { On::Blacksmith.Post(); }

void UIInventory::GoToChests() { OpenMenuScreen(MenuScreen::Chests); }
