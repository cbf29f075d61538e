// The panel after the blacksmith has fused several pieces of gear into a rarer one.
#include "ui/progression/gear/UISuccessElvolve.h"

#include "content/progression/Rarity.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "engine/world/Tween.h"
#include "framework/Texts.h"
#include "panels/rewards/RarityName.h"

namespace {
// Returns the maximum level of equipment with this rarity. Equipment starts at level 1, and each upgrade adds a level.
std::string GetMaxLevelText(RarityEquipment rarity) {
    // Level 1 needs no upgrade, hence the extra 1: a table with 9 upgrades gives a maximum level
    // of 10.
    const size_t upgradeCount = Base::Rarity[rarity].Upgrade.size();
    return std::to_string(upgradeCount + 1);
}
}  // namespace

void UISuccessElvolve::Show(const std::vector<EquipmentSave>& usedEquipment, const EquipmentSave& newEquipment) {
    ShowUsedEquipment(usedEquipment);
    equipmentItem->Set(newEquipment);
    txtNameEquipment->SetText(Tr("Equipment_Name/" + std::to_string(newEquipment.Index)));
    // front() requires at least one used piece, so callers must not pass an empty list.
    ShowRarityChange(usedEquipment.front().Rarity, newEquipment.Rarity);
    UIBackableView::Show();
    // There can be more used pieces than slots in `pieces`. The limit keeps the animation from
    // reading past the last slot.
    const int shownPieceCount = int(std::min(usedEquipment.size(), pieces.size()));
    Run(merging, PlayFusionAnimation(shownPieceCount));
}

void UISuccessElvolve::ShowUsedEquipment(const std::vector<EquipmentSave>& usedEquipment) {
    for (size_t i = 0; i < pieces.size(); i++) {
        const bool isNeeded = i < usedEquipment.size();
        // Hides the slots that a fusion with fewer pieces leaves over, which may still show pieces
        // of an earlier one.
        pieces[i]->Owner().SetActive(isNeeded);
        if (isNeeded) pieces[i]->Set(usedEquipment[i]);
    }
}

void UISuccessElvolve::ShowRarityChange(RarityEquipment previousRarity, RarityEquipment newRarity) {
    constexpr const char* green = "#37fd17";
    txtRarityPre->SetText(GetColoredRarityName(previousRarity));
    txtRarityNew->SetText(GetColoredRarityName(newRarity));
    txtMaxLevelPre->SetText(GetMaxLevelText(previousRarity));
    txtMaxLevelNew->SetText(TextMeshUtility::ChangeColor(GetMaxLevelText(newRarity), green));
}

Routine UISuccessElvolve::PlayFusionAnimation(int pieceCount) {
    constexpr float duration = .68f;  // seconds until the impact in the sound
    Sound::Play("UICommon/equipment_merge");
    // An earlier run ends with `made` visible and `fused` hidden, so both are reset before the
    // pieces move.
    made->SetActive(false);
    fused->SetActive(true);
    // The curve starts slowly and speeds up towards the impact: after half of the time, `progress`
    // is only 0.25.
    co_await Animate(*fused, {.Seconds = duration, .Curve = Ease::InQuad, .RealTime = true},
                     [this, pieceCount](float progress) { PlacePiecesOnSpiral(pieceCount, progress); });
    fused->SetActive(false);
    made->SetActive(true);
}

void UISuccessElvolve::PlacePiecesOnSpiral(int pieceCount, float progress) {
    constexpr float centerY = -200, startRadius = 330;  // pixels
    constexpr float turnCount = 1.25f;
    const float radius = startRadius * (1 - progress);
    for (int i = 0; i < pieceCount; i++) {
        // Spreads the pieces evenly over the circle. Of 3 pieces, the second starts at 1/3 turn
        // (120 degrees) and ends at about 1.58 turns (570 degrees). Without the casts, the integer
        // division would give 0 for each piece, and all would overlap.
        const float turns = turnCount * progress + float(i) / float(pieceCount);
        const Vec offset = Vec{0, radius}.Rotated(360 * turns);
        Box& pieceBox = *pieces[i]->GetComponent<Box>();
        pieceBox.X = offset.X;
        // The first piece starts at Y = -200 - 330 = -530. When `progress` is 1, the radius is 0,
        // and the pieces meet at X = 0, Y = -200.
        pieceBox.Y = centerY - offset.Y;
    }
}

COMPONENT(UISuccessElvolve, UIBackableView);
