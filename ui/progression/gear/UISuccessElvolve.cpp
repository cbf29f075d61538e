#include "ui/progression/gear/UISuccessElvolve.h"

#include "content/progression/Rarity.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "engine/world/Tween.h"
#include "framework/Texts.h"
#include "panels/rewards/RarityName.h"

void UISuccessElvolve::Show(const std::vector<EquipmentSave>& materials, const EquipmentSave& result) {
    auto getLevelCount = [](RarityEquipment rarity) { return std::to_string(Base::Rarity[rarity].Upgrade.size() + 1); };
    RarityEquipment oldRarity = materials.front().Rarity;
    for (size_t i = 0; i < pieces.size(); i++) {
        pieces[i]->Owner().SetActive(i < materials.size());
        if (i < materials.size()) pieces[i]->Set(materials[i]);
    }
    equipmentItem->Set(result);
    txtNameEquipment->SetText(Tr("Equipment_Name/" + std::to_string(result.Index)));
    txtRarityPre->SetText(GetColoredRarityName(oldRarity));
    txtRarityNew->SetText(GetColoredRarityName(result.Rarity));
    txtMaxLevelPre->SetText(getLevelCount(oldRarity));
    txtMaxLevelNew->SetText(TextMeshUtility::ChangeColor(getLevelCount(result.Rarity), "#37fd17"));
    UIBackableView::Show();
    Run(merging, PlayFusionAnimation(int(materials.size())));
}

Routine UISuccessElvolve::PlayFusionAnimation(int materialCount) {
    constexpr float impactTime = .68f;  // seconds from the start of the sound to its impact
    constexpr float centerY = -200, radius = 330, turns = 1.25f;
    Sound::Play("UICommon/equipment_merge");
    made->SetActive(false);
    fused->SetActive(true);
    co_await Animate(
        *fused, {.Seconds = impactTime, .Curve = Ease::InQuad, .RealTime = true}, [this, materialCount](float t) {
            for (int i = 0; i < materialCount; i++) {
                Vec offset = Vec{0, radius * (1 - t)}.Rotated(360 * (turns * t + float(i) / float(materialCount)));
                pieces[i]->GetComponent<Box>()->X = offset.X;
                pieces[i]->GetComponent<Box>()->Y = centerY - offset.Y;
            }
        });
    fused->SetActive(false);
    made->SetActive(true);
}

COMPONENT(UISuccessElvolve, UIBackableView)
