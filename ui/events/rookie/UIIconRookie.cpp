// The menu button for the rookie board, which has missions for new players.
#include "framework/UnbiasedTime.h"
#include "panels/UINoti.h"
#include "save/quests/Rookie.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
RookieSave& record = Save::Rookie;

// Shows the remaining time of the rookie board, and disappears when the time is over.
class UIIconRookie : public UIBaseButtonMainMenu {
    bool IsEnable() const override { return record.IsActive(); }
    std::optional<TimeSpan> GetRemainingTime() const override { return record.lastTime - UnbiasedTime::UtcNow(); }
    std::string FormatRemainingTime(TimeSpan) const override { return record.FormatTimeLeft(); }
    void OnSecondElapsed() override {
        if (record.CheckDay()) Save::MarkRecordsChanged();
    }
};
COMPONENT(UIIconRookie, UIBaseButtonMainMenu);

// A notification dot that is visible if the player can claim a reward of the rookie board.
class UINotiRookie : public UINoti {
    bool HasNoti() override {
        for (int day = 0; day <= record.Day; day++)
            if (record.HasClaimableMission(day)) return true;
        return std::ranges::any_of(Base::RookieReward,
                                   [](auto& milestone) { return record.CanClaimMilestone(milestone); });
    }
};
COMPONENT(UINotiRookie, UINoti);
}  // namespace
