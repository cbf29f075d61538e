// Notification dots for the menu buttons beside the zones.
#include "panels/UINoti.h"
#include "save/player/Artifact.h"
#include "save/player/General.h"
#include "save/player/Vip.h"
#include "save/quests/Daily.h"
#include "save/store/IdleReward.h"

namespace {
// Visible until the player has opened the game's community pages.
struct UINotiSetting : UINoti {
    bool HasNoti() override { return !Save::General.JoinFacebook || !Save::General.JoinDiscord; }
};
COMPONENT(UINotiSetting, UINoti)

struct UINotiDailyGift : UINoti {
    bool HasNoti() override {
        auto isUnclaimed = [](auto& gift) { return gift.CountClaim == 0; };
        // Expired gifts are replaced when the player opens the panel.
        return Save::DailyGift.GetTimeLeft() <= TimeSpan() ||
               std::ranges::any_of(Save::DailyGift.DailyGiftItems, isUnclaimed);
    }
};
COMPONENT(UINotiDailyGift, UINoti)

struct UINotiMonthCard : UINoti {
    bool HasNoti() override { return Save::NewVipMember.HasNormalGift() || Save::NewVipMember.HasPremiumGift(); }
};
COMPONENT(UINotiMonthCard, UINoti)

// Visible if the idle reward has reached its maximum.
struct UINotiIdleReward : UINoti {
    bool HasNoti() override { return Save::IdleReward.IsFull(); }
};
COMPONENT(UINotiIdleReward, UINoti)

// Visible if the player can afford the next roll for an artifact.
struct UINotiArtifact : UINoti {
    bool HasNoti() override { return Save::Artifact.CanRoll(); }
};
COMPONENT(UINotiArtifact, UINoti)
}  // namespace
