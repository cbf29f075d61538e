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
    const LootData& reward = prize.Reward();
    ColoredBackground().SetPicture("LuckyWheel/Picked_" + GetColorName(reward));
    if (auto* currency = reward.AsCurrency()) ShowCurrency(*currency, prize.IsPile());
    else if (auto* piece = reward.AsEquipment()) ShowEquipment(*piece);
    else ShowLevelUpPrize(/*levelCount=*/reward.GetIdOrAmount());
}

void UISpinPrize::ShowCurrency(const CurrencyData& currency, bool asPile) {
    const std::string name = GetEnumName(currency.Type);
    const std::string amount = MathExtension::Show(double(currency.Value));
    imgFrame->SetPicture("FrameCurrency/" + name);
    imgIcon->SetPicture(asPile ? "LuckyWheel/Big" + name : "Icon/" + name);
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
    ShowWhetherWon(false);
}

void UISpinWheelRewardItem::PlaySparks(bool isGreatWin) {
    SetActiveHighLight(true);
    if (isGreatWin) ManySparks().Play();
    else FewSparks().Play();
}

void UISpinWheelRewardItem::MarkAsWon() {
    ShowWhetherWon(true);
    Pulse(Owner());
}

void UISpinWheelRewardItem::ShowWhetherWon(bool isWon) {
    constexpr int normalOrder = 0, orderAboveOtherSlots = 30;
    SetActiveHighLight(false);
    CheckMark().SetActive(isWon);
    ColoredBackground().Owner().SetActive(isWon);
    GetComponent<Box>()->Order = isWon ? orderAboveOtherSlots : normalOrder;
}

COMPONENT(UISpinPrize);
COMPONENT(UISpinWheelRewardItem, UISpinPrize);
