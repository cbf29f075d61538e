/*
 * Feeds the saved number of boss hunts into a currency bar. GetAmount() supplies the number, and
 * the bar animates to it both when the number changes and when a new day starts.
 */
#include "panels/rewards/CurrencyBar.h"
#include "save/DatasaveManager.h"
#include "save/events/DailyBoss.h"
#include "save/player/User.h"

namespace {
// Shows the number of boss hunts that are left today.
class UIStaminaDisplay : public CurrencyBar {
    void OnWake() override {
        CurrencyBar::OnWake();
        icon->SetPicture("Ticket/DailyBoss");
        Listen(On::ChangeStamina, &UIStaminaDisplay::OnChangeStamina);
        Listen(On::DayStarted, &UIStaminaDisplay::OnChangeStamina);
    }
    void OnChangeStamina() { AnimateToCurrentAmount(); }
    uint64_t GetAmount() const override { return uint64_t(Save::DailyBoss.Stamina); }
};
COMPONENT(UIStaminaDisplay, CurrencyBar);
}  // namespace
