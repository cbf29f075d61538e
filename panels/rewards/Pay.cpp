#include "panels/rewards/Pay.h"

#include "panels/dialogs/Tell.h"
#include "save/player/General.h"
#include "save/player/User.h"

bool CanPay(const CurrencyData& price) {
    if (Save::User.HasCurrency(price)) return true;
    if (price.Type == CurrencyType::Coin) Tell("You don't have enough coin");
    else if (price.Type == CurrencyType::Diamond) Tell("You don't have enough diamond");
    else Tell("You don't have enough resources");
    return false;
}

bool Pay(const CurrencyData& price) {
    if (!CanPay(price)) return false;
    Save::User.SubtractCurrency(price);
    Save::General.Spend(NameOf(price.Type), price.Value);
    Save::Changed();
    return true;
}
