#include "ui/battle/wheel/SpinPrize.h"

#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "framework/Texts.h"
#include "panels/rewards/EquipmentPictures.h"

namespace {
std::string ColorOf(const LootData& loot) {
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
        imgFrame->Set("FrameCurrency/" + NameOf(currency->Type));
        imgIcon->Set((prize.isBigCurrency ? "LuckyWheel/Big" : "Icon/") + NameOf(currency->Type));
    } else if (auto* item = loot.Equipment()) {
        text = Tr("Equipment_Name/" + std::to_string(item->Id));
        imgFrame->Set(EquipmentPictures::Frame(item->Rarity));
        imgIcon->Set(EquipmentPictures::Icon(item->Id));
    } else {
        amount = "+" + std::to_string(loot.Number());
        text = Tr("LuckyWheel/Level Up", loot.Number());
        imgFrame->Set("FrameCurrency/Energy");
        imgIcon->Set("Sign/LevelUp");
    }
    imgPicked->Set("LuckyWheel/Picked_" + ColorOf(loot));
    txtAmount->Set(amount);
    if (descText) descText->Set(text);
}

void UISpinWheelRewardItem::Init(const SpinData& prize) {
    UISpinPrize::Init(prize);
    SetActiveHighLight(false);
    pickedGO->SetActive(false);
    imgPicked->Owner().SetActive(false);
    Get<Box>()->Order = 0;
}

void UISpinWheelRewardItem::Flash(bool isGreatWin) {
    SetActiveHighLight(true);
    (isGreatWin ? luckyWheelEff5 : luckyWheelEffbase)->Play();
}

void UISpinWheelRewardItem::SetPickItem() {
    SetActiveHighLight(false);
    pickedGO->SetActive(true);
    imgPicked->Owner().SetActive(true);
    Get<Box>()->Order = 30;
    Swell(Owner());
}

COMPONENT(UISpinPrize)
COMPONENT(UISpinWheelRewardItem, UISpinPrize)
