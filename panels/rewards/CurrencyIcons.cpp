// Shows currencies in reward icons. The functions differ in the text:
//
//     UIRewardItemCurrency           X1.2k      in lists of rewards
//     UIRewardCurrencyReward         1.2k       in round frames
//     ShowCurrency()                 1.2k
//     ShowCurrencyWithText()         any text in any color
//     ShowCurrencyInCurrentFrame()   1.2k       keeps the frame, which the others replace with the currency's own
#include "engine/base/Format.h"
#include "framework/Texts.h"
#include "panels/rewards/UIRewardItem.h"

namespace {
// Returns a short text for the amount, such as 1.2k for 1234.
std::string GetAmountText(const CurrencyData& currency) { return MathExtension::Show(double(currency.Value)); }
}  // namespace

void UIRewardItem::ShowCurrencyPicture(CurrencyType type, const std::string& amountText) {
    const std::string name = GetEnumName(type);
    const std::string squareFrame = name, roundFrame = Format("new_frame_{0}_currency", name);
    SetFrame("FrameCurrency/" + (HasRoundFrame() ? roundFrame : squareFrame));
    imgIcon->SetPicture("Icon/" + name);
    SetGrey(false);
    txtAmount->SetText(amountText);
}

void UIRewardItem::ShowCurrency(const CurrencyData& currency) {
    ShowCurrencyPicture(currency.Type, GetAmountText(currency));
}

void UIRewardItem::ShowCurrencyWithText(const CurrencyData& currency, const std::string& text, Color color) {
    ShowCurrencyPicture(currency.Type, TextMeshUtility::ChangeColor(text, color));
}

void UIRewardItem::ShowCurrencyInCurrentFrame(const CurrencyData& currency) {
    imgIcon->SetPicture("Icon/" + GetEnumName(currency.Type));
    txtAmount->SetText(GetAmountText(currency));
}

void UIRewardItemCurrency::ShowReward(const LootData& reward) {
    const CurrencyData& currency = *reward.AsCurrency();
    ShowCurrencyPicture(currency.Type, "X" + GetAmountText(currency));
}

void UIRewardCurrencyReward::ShowReward(const LootData& reward) { ShowCurrency(*reward.AsCurrency()); }

COMPONENT(UIRewardItemCurrency, UIRewardItem);
COMPONENT(UIRewardCurrencyReward, UIRewardItem);
