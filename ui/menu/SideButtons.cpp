// Buttons of the Battle tab that are not always visible or that show additional information.
#include "engine/device/Language.h"
#include "save/player/User.h"
#include "save/store/PiggyBank.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
// A button that appears after the player has completed a number of zones.
class UIButtonOfZones : public UIBaseButtonMainMenu {
public:
    int zones = 1;
    FIELDS_AFTER(UIBaseButtonMainMenu, zones)

    bool IsEnable() const override { return int(Save::User.CompletedZone.size()) >= zones; }
};
COMPONENT(UIButtonOfZones, UIBaseButtonMainMenu);

// Shows how many diamonds the piggy bank contains, and its remaining time.
class UIButtonPiggyBank : public UIButtonOfZones {
public:
    Text* amountDiamondPiggyBank = nullptr;
    FIELDS_AFTER(UIButtonOfZones, amountDiamondPiggyBank)

private:
    void OnWake() override { Listen(On::ClosePiggyBank, &UIButtonPiggyBank::ShowAmount); }

    void ShowAmount() {
        const auto& bank = Save::PiggyBank;
        amountDiamondPiggyBank->SetText(bank.IsFull() ? Tr("Max") : std::to_string(bank.CurrentDiamond));
    }

    void OnSecondElapsed() override {
        Save::PiggyBank.CheckReset();
        ShowAmount();
    }
    std::optional<TimeSpan> GetRemainingTime() const override { return Save::PiggyBank.GetTimeLeft(); }
    std::string FormatRemainingTime(TimeSpan) const override { return Save::PiggyBank.FormatTimeLeft(); }
};
COMPONENT(UIButtonPiggyBank, UIButtonOfZones);
}  // namespace
