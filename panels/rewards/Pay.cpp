#include "panels/rewards/Pay.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"
#include "panels/dialogs/ShowToast.h"
#include "save/player/General.h"
#include "save/player/User.h"

namespace {
double lastDiamondPaymentAt = -Reaction::GlanceTime;  // real time of the last payment in diamonds

// Whether the player has just paid diamonds and cannot have seen the result yet.
bool HasJustPaidDiamonds() { return Time::RealTimeNow() < lastDiamondPaymentAt + Reaction::GlanceTime; }
}  // namespace

bool CanPay(const CurrencyData& price) {
    if (price.Type == CurrencyType::Diamond && HasJustPaidDiamonds()) return false;
    if (Save::User.HasCurrency(price)) return true;
    if (price.Type == CurrencyType::Coin) ShowToast("You don't have enough coin");
    else if (price.Type == CurrencyType::Diamond) ShowToast("You don't have enough diamond");
    else ShowToast("You don't have enough resources");
    return false;
}

bool Pay(const CurrencyData& price) {
    if (!CanPay(price)) return false;
    if (price.Type == CurrencyType::Diamond) lastDiamondPaymentAt = Time::RealTimeNow();
    Save::User.SubtractCurrency(price);
    Save::General.Spend(GetEnumName(price.Type), price.Value);
    Save::MarkRecordsChanged();
    return true;
}
