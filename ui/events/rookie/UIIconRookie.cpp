// The menu button for the rookie board, which has missions for new players.
#include "panels/UINoti.h"
#include "save/quests/Rookie.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
RookieSave& save = Save::Rookie;

// Shows the remaining time of the board, and disappears when the time is over.
class UIIconRookie : public UIBaseButtonMainMenu {
    bool IsEnable() const override { return save.IsActive(); }
    std::string GetCountdownText() override { return save.FormatTimeLeft(); }
    void OnEverySecond() override {
        if (save.CheckDay()) Save::MarkRecordsChanged();
    }
};
COMPONENT(UIIconRookie, UIBaseButtonMainMenu);

// A dot that is visible if a reward of the board can be claimed.
class UINotiRookie : public UINoti {
    bool HasNoti() override {
        for (int day = 0; day <= save.Day; day++)
            if (save.HasClaimableMission(day)) return true;
        return std::ranges::any_of(Base::RookieReward,
                                   [](auto& milestone) { return save.CanClaimMilestone(milestone); });
    }
};
COMPONENT(UINotiRookie, UINoti);
}  // namespace
