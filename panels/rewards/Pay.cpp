#include "panels/rewards/Pay.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"
#include "panels/dialogs/ShowToast.h"
#include "save/player/General.h"
#include "save/player/User.h"

namespace {
double lastDiamonds = -Reaction::GlanceTime;  // the real time at which some were paid

// Nobody means to pay diamonds again before he has seen what they have brought.
bool IsSecondTap() { return Time::RealNow() < lastDiamonds + Reaction::GlanceTime; }
}  // namespace

bool CanPay(const CurrencyData& price) {
    if (price.Type == CurrencyType::Diamond && IsSecondTap()) return false;
    if (Save::User.HasCurrency(price)) return true;
    if (price.Type == CurrencyType::Coin) ShowToast("You don't have enough coin");
    else if (price.Type == CurrencyType::Diamond) ShowToast("You don't have enough diamond");
    else ShowToast("You don't have enough resources");
    return false;
}

bool Pay(const CurrencyData& price) {
    if (!CanPay(price)) return false;
    if (price.Type == CurrencyType::Diamond) lastDiamonds = Time::RealNow();
    Save::User.SubtractCurrency(price);
    Save::General.Spend(NameOf(price.Type), price.Value);
    Save::MarkChanged();
    return true;
}
