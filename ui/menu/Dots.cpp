// Notification dots for the buttons of the Battle tab.
#include "panels/UINoti.h"
#include "save/player/Artifact.h"
#include "save/player/General.h"
#include "save/player/Vip.h"
#include "save/quests/Daily.h"
#include "save/store/IdleReward.h"

namespace {
// The dot is visible until the player has opened both community pages of the game.
struct UINotiSetting : UINoti {
    bool HasNoti() override { return !Save::General.JoinFacebook || !Save::General.JoinDiscord; }
};
COMPONENT(UINotiSetting, UINoti);

struct UINotiDailyGift : UINoti {
    bool HasNoti() override {
        auto isUnclaimed = [](auto& gift) { return gift.CountClaim == 0; };
        // Also returns true for expired gifts, because they are replaced when the player opens the panel.
        return Save::DailyGift.GetTimeUntilReset() <= TimeSpan() ||
               std::ranges::any_of(Save::DailyGift.DailyGiftItems, isUnclaimed);
    }
};
COMPONENT(UINotiDailyGift, UINoti);

struct UINotiMonthCard : UINoti {
    bool HasNoti() override {
        return Save::NewVipMember.CanClaimNormalGift() || Save::NewVipMember.CanClaimPremiumGift();
    }
};
COMPONENT(UINotiMonthCard, UINoti);

// The dot is visible if the idle reward has reached its maximum.
struct UINotiIdleReward : UINoti {
    bool HasNoti() override { return Save::IdleReward.HasReachedMaxReward(); }
};
COMPONENT(UINotiIdleReward, UINoti);

// The dot is visible if the player can afford the next roll for an artifact.
struct UINotiArtifact : UINoti {
    bool HasNoti() override { return Save::Artifact.CanRollArtifact(); }
};
COMPONENT(UINotiArtifact, UINoti);
}  // namespace
