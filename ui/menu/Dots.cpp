// The dots of the buttons beside the zones: what waits behind each.
#include "panels/UINoti.h"
#include "save/player/Artifact.h"
#include "save/player/General.h"
#include "save/player/Vip.h"
#include "save/quests/Daily.h"
#include "save/store/IdleReward.h"

namespace {
// The game's pages on other sites that the player has not seen.
struct UINotiSetting : UINoti {
    bool HasNoti() override { return !Save::General.JoinFacebook || !Save::General.JoinDiscord; }
};
COMPONENT(UINotiSetting, UINoti)

struct UINotiDailyGift : UINoti {
    bool HasNoti() override {
        auto isThere = [](auto& gift) { return gift.CountClaim == 0; };
        return Save::DailyGift.GetTimeLeft() <= TimeSpan() ||  // there are new ones, which come as he looks
               std::ranges::any_of(Save::DailyGift.DailyGiftItems, isThere);
    }
};
COMPONENT(UINotiDailyGift, UINoti)

struct UINotiMonthCard : UINoti {
    bool HasNoti() override { return Save::NewVipMember.HasNormalGift() || Save::NewVipMember.HasPremiumGift(); }
};
COMPONENT(UINotiMonthCard, UINoti)

// The idle reward grows no further.
struct UINotiIdleReward : UINoti {
    bool HasNoti() override { return Save::IdleReward.IsFull(); }
};
COMPONENT(UINotiIdleReward, UINoti)

// Whether the player can afford the next roll for an artifact.
struct UINotiArtifact : UINoti {
    bool HasNoti() override { return Save::Artifact.CanRoll(); }
};
COMPONENT(UINotiArtifact, UINoti)
}  // namespace
