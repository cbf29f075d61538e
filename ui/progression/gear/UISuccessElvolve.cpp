#include "ui/progression/gear/UISuccessElvolve.h"

#include "content/progression/Rarity.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "framework/Texts.h"
#include "panels/rewards/RarityName.h"

void UISuccessElvolve::Show(RarityEquipment before, const EquipmentSave& made) {
    auto levels = [](RarityEquipment rarity) { return std::to_string(Base::Rarity[rarity].Upgrade.size() + 1); };
    equipmentItem->Set(made);
    txtNameEquipment->Set(Tr("Equipment_Name/" + std::to_string(made.Index)));
    txtRarityPre->Set(RarityName(before));
    txtRarityNew->Set(RarityName(made.Rarity));
    txtMaxLevelPre->Set(levels(before));
    txtMaxLevelNew->Set(TextMeshUtility::ChangeColor(levels(made.Rarity), "#37fd17"));
    Sound::Play("UICommon/equipment_merge");
    UIBackableView::Show();
}

COMPONENT(UISuccessElvolve, UIBackableView)
