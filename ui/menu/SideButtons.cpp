// The buttons beside the zones that come and go, or say more than their name.
#include "content/store/PiggyBank.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "save/player/User.h"
#include "save/store/PiggyBank.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
// Comes after so many won zones.
class UIButtonOfZones : public UIBaseButtonMainMenu {
public:
    int zones = 1;
    FIELDS_AFTER(UIBaseButtonMainMenu, zones)

    bool IsEnable() const override { return int(Save::User.CompletedZone.size()) >= zones; }
};
COMPONENT(UIButtonOfZones, UIBaseButtonMainMenu)

// Says what is in it, and for how long.
class UIButtonPiggyBank : public UIButtonOfZones {
    std::string Tells() override {
        Save::PiggyBank.CheckReset();
        int held = Save::PiggyBank.CurrentDiamond;
        bool isFull = held >= Base::PiggyBank[0].Diamond_Max;
        TimeSpan left = std::max(TimeSpan(), Save::PiggyBank.Time_Start_Collect - UnbiasedTime::UtcNow());
        return (isFull ? Tr("Max") : std::to_string(held)) + "\n" +
               Format("{0:D2}d {1:D2}h {2:D2}m", left.Days(), left.Hours(), left.Minutes());
    }
};
COMPONENT(UIButtonPiggyBank, UIButtonOfZones)
}  // namespace
