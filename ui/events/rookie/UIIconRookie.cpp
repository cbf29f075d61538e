// The menu button for the rookie board, which has missions for new players.
#include "panels/UINoti.h"
#include "save/quests/Rookie.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
RookieSave& save = Save::Rookie;

// Shows the remaining time of the rookie board, and disappears when the time is over.
class UIIconRookie : public UIBaseButtonMainMenu {
    bool IsEnable() const override { return save.IsActive(); }
    std::string GetCountdownText() override { return save.FormatTimeLeft(); }
    void OnSecondElapsed() override {
        if (save.CheckDay()) Save::MarkRecordsChanged();
    }
};
COMPONENT(UIIconRookie, UIBaseButtonMainMenu);

// A notification dot that is visible if the player can claim a reward of the rookie board.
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
