#include "ui/battle/wheel/SpinPrize.h"

#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "framework/Texts.h"
#include "panels/rewards/EquipmentPictures.h"

namespace {
std::string GetColorName(const LootData& loot) {
    if (loot.AsCurrency()) return "Yellow";
    return loot.AsEquipment() ? "Purple" : "Green";
}
}  // namespace

void UISpinPrize::Init(const SpinData& prize) {
    const LootData& loot = prize.lootData;
    std::string amount, text;
    if (auto* currency = loot.AsCurrency()) {
        amount = MathExtension::Show(double(currency->Value));
        text = Tr("LuckyWheel/Claim", amount, Tr("LuckyWheel/" + GetEnumName(currency->Type)));
        imgFrame->SetPicture("FrameCurrency/" + GetEnumName(currency->Type));
        imgIcon->SetPicture((prize.isBigCurrency ? "LuckyWheel/Big" : "Icon/") + GetEnumName(currency->Type));
    } else if (auto* item = loot.AsEquipment()) {
        text = Tr("Equipment_Name/" + std::to_string(item->Id));
        imgFrame->SetPicture(EquipmentPictures::GetFramePictureName(item->Rarity));
        imgIcon->SetPicture(EquipmentPictures::GetEquipmentIconName(item->Id));
    } else {
        amount = "+" + std::to_string(loot.GetIdOrAmount());
        text = Tr("LuckyWheel/Level Up", loot.GetIdOrAmount());
        imgFrame->SetPicture("FrameCurrency/Energy");
        imgIcon->SetPicture("Sign/LevelUp");
    }
    imgPicked->SetPicture("LuckyWheel/Picked_" + GetColorName(loot));
    txtAmount->SetText(amount);
    if (descText) descText->SetText(text);
}

void UISpinWheelRewardItem::Init(const SpinData& prize) {
    UISpinPrize::Init(prize);
    SetActiveHighLight(false);
    pickedGO->SetActive(false);
    imgPicked->Owner().SetActive(false);
    GetComponent<Box>()->Order = 0;
}

void UISpinWheelRewardItem::PlaySparks(bool isGreatWin) {
    SetActiveHighLight(true);
    (isGreatWin ? luckyWheelEff5 : luckyWheelEffbase)->Play();
}

void UISpinWheelRewardItem::SetPickItem() {
    SetActiveHighLight(false);
    pickedGO->SetActive(true);
    imgPicked->Owner().SetActive(true);
    GetComponent<Box>()->Order = 30;
    Pulse(Owner());
}

COMPONENT(UISpinPrize)
COMPONENT(UISpinWheelRewardItem, UISpinPrize)
