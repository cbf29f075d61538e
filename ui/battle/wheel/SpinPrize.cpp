#include "ui/battle/wheel/SpinPrize.h"

#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "framework/Texts.h"
#include "panels/rewards/EquipmentPictures.h"

namespace {
std::string GetColorName(const LootData& loot) {
    if (loot.Currency()) return "Yellow";
    return loot.Equipment() ? "Purple" : "Green";
}
}  // namespace

void UISpinPrize::Init(const SpinData& prize) {
    const LootData& loot = prize.lootData;
    std::string amount, text;
    if (auto* currency = loot.Currency()) {
        amount = MathExtension::Show(double(currency->Value));
        text = Tr("LuckyWheel/Claim", amount, Tr("LuckyWheel/" + NameOf(currency->Type)));
        imgFrame->SetPicture("FrameCurrency/" + NameOf(currency->Type));
        imgIcon->SetPicture((prize.isBigCurrency ? "LuckyWheel/Big" : "Icon/") + NameOf(currency->Type));
    } else if (auto* item = loot.Equipment()) {
        text = Tr("Equipment_Name/" + std::to_string(item->Id));
        imgFrame->SetPicture(EquipmentPictures::GetFrame(item->Rarity));
        imgIcon->SetPicture(EquipmentPictures::GetIcon(item->Id));
    } else {
        amount = "+" + std::to_string(loot.Number());
        text = Tr("LuckyWheel/Level Up", loot.Number());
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
    Get<Box>()->Order = 0;
}

void UISpinWheelRewardItem::PlaySparks(bool isGreatWin) {
    SetActiveHighLight(true);
    (isGreatWin ? luckyWheelEff5 : luckyWheelEffbase)->Play();
}

void UISpinWheelRewardItem::SetPickItem() {
    SetActiveHighLight(false);
    pickedGO->SetActive(true);
    imgPicked->Owner().SetActive(true);
    Get<Box>()->Order = 30;
    Pulse(Owner());
}

COMPONENT(UISpinPrize)
COMPONENT(UISpinWheelRewardItem, UISpinPrize)
