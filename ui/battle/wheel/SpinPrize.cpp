// A prize on the lucky wheel: a currency, a piece of gear or several levels for the hero.
#include "ui/battle/wheel/SpinPrize.h"

#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "framework/Texts.h"
#include "panels/rewards/EquipmentPictures.h"

namespace {
std::string GetColorName(const LootData& reward) {
    if (reward.AsCurrency()) return "Yellow";
    return reward.AsEquipment() ? "Purple" : "Green";
}
}  // namespace

void UISpinPrize::Init(const SpinData& prize) {
    const LootData& reward = prize.lootData;
    imgPicked->SetPicture("LuckyWheel/Picked_" + GetColorName(reward));
    if (auto* currency = reward.AsCurrency()) ShowCurrency(*currency, prize.isBigCurrency);
    else if (auto* piece = reward.AsEquipment()) ShowEquipment(*piece);
    else ShowLevelUpPrize(reward.GetIdOrAmount());
}

void UISpinPrize::ShowCurrency(const CurrencyData& currency, bool asPile) {
    const std::string name = GetEnumName(currency.Type);
    const std::string amount = MathExtension::Show(double(currency.Value));
    imgFrame->SetPicture("FrameCurrency/" + name);
    imgIcon->SetPicture((asPile ? "LuckyWheel/Big" : "Icon/") + name);
    ShowTexts(amount, Tr("LuckyWheel/Claim", amount, Tr("LuckyWheel/" + name)));
}

void UISpinPrize::ShowEquipment(const EquipmentData& piece) {
    imgFrame->SetPicture(EquipmentPictures::GetFramePictureName(piece.Rarity));
    imgIcon->SetPicture(EquipmentPictures::GetEquipmentIconName(piece.Id));
    ShowTexts("", Tr("Equipment_Name/" + std::to_string(piece.Id)));
}

void UISpinPrize::ShowLevelUpPrize(int64_t levelCount) {
    imgFrame->SetPicture("FrameCurrency/Energy");
    imgIcon->SetPicture("Sign/LevelUp");
    ShowTexts("+" + std::to_string(levelCount), Tr("LuckyWheel/Level Up", levelCount));
}

void UISpinPrize::ShowTexts(const std::string& amount, const std::string& description) {
    txtAmount->SetText(amount);
    if (descText) descText->SetText(description);  // the slots of the wheel have no room for a description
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
    Particles* sparks = isGreatWin ? luckyWheelEff5 : luckyWheelEffbase;  // many sparks, or only a few
    sparks->Play();
}

void UISpinWheelRewardItem::SetPickItem() {
    constexpr int orderAboveOtherSlots = 30;
    SetActiveHighLight(false);
    pickedGO->SetActive(true);
    imgPicked->Owner().SetActive(true);
    GetComponent<Box>()->Order = orderAboveOtherSlots;
    Pulse(Owner());
}

COMPONENT(UISpinPrize);
COMPONENT(UISpinWheelRewardItem, UISpinPrize);
