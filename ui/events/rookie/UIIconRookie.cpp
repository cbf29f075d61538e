// The menu's way to the rookie board.
#include "panels/UINoti.h"
#include "save/quests/Rookie.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
RookieSave& save = Save::Rookie;

// Says how long the board stays, and goes with it.
class UIIconRookie : public UIBaseButtonMainMenu {
    bool IsEnable() const override { return save.IsActive(); }
    std::string GetCountdownText() override { return save.GetTimeLeft(); }
    void OnSecond() override {
        if (save.CheckDay()) Save::MarkChanged();
    }
};
COMPONENT(UIIconRookie, UIBaseButtonMainMenu)

// Something on the board is due.
class UINotiRookie : public UINoti {
    bool HasNoti() override {
        for (int day = 0; day <= save.Day; day++)
            if (save.HasReward(day)) return true;
        return std::ranges::any_of(Base::RookieReward,
                                   [](auto& milestone) { return save.CanClaimMilestone(milestone); });
    }
};
COMPONENT(UINotiRookie, UINoti)
}  // namespace
