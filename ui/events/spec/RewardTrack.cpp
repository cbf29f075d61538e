#include "ui/events/spec/RewardTrack.h"

#include "panels/UISceneLoader.h"
#include "panels/dialogs/Tell.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"

namespace {
const std::string NeedsPremium = "Need to active premium";
}

RewardTrack::Standing RewardTrack::StandAt(int total) const {
    int rest = total;
    for (int step = 0; step < Steps(); step++) {
        if (rest < Cost(step)) return {step - 1, step, std::max(rest, 0), Cost(step)};
        rest -= Cost(step);
    }
    int last = Steps() - 1;
    return {last, last, Cost(last), Cost(last)};
}

RewardTrack::Standing RewardTrack::NextToClaim() const {
    int next = std::min(DealtWith() + 1, Steps() - 1);
    Standing standing = Stand();
    bool isPaid = next <= standing.Reached;
    return {standing.Reached, next, isPaid ? Cost(next) : standing.Value, Cost(next)};
}

int RewardTrack::DealtWith() const {
    return LacksPremium(false) ? Kept.ReceivedFree : std::min(Kept.ReceivedFree, Kept.ReceivedPremium);
}

void RewardTrack::Note() const {
    Standing standing = Stand();
    Kept.CanGet = standing.Reached;
    Kept.Level = standing.Next;
    Kept.Progress = standing.Share();
    Save::MarkChanged();
}

std::vector<LootData> RewardTrack::Rewards(int step, bool isFree) const {
    return Utils::GetDisplayedRewards(isFree ? Step(step).Free : Step(step).Premium, step <= Received(isFree));
}

bool RewardTrack::HasReward() const { return std::min(Kept.ReceivedFree, Kept.ReceivedPremium) < Stand().Reached; }

int RewardTrack::NextFriend(int beyond) const {
    for (int step = beyond + 1; step < Steps(); step++)
        if (std::ranges::any_of(Rewards(step, false), IsFriend)) return step;
    return -1;
}

std::string RewardTrack::Refusal(int step, bool isFree) const {
    if (step > Stand().Reached) return LockToast;
    if (step <= Received(isFree)) return "Got the reward";
    if (LacksPremium(isFree)) return NeedsPremium;
    if (step > Received(isFree) + 1) return "Need to claim the above reward";
    return "";
}

void RewardTrack::Claim(int step, bool isFree) const {
    std::string why = Refusal(step, isFree);
    if (why == NeedsPremium && !Offer.empty()) return UISceneLoader::S().LoadUI(Offer);
    if (!why.empty()) return Tell(why);
    if (isFree || BoughtPremium) return Receive(step, isFree);
    Rewards::WatchFor([this, step] { Receive(step, false); }, "R_RewardEvent");
}

void RewardTrack::Receive(int step, bool isFree) const {
    // The season may have turned during an ad: what was watched for is given, but marks nothing of the new one.
    if (step <= Stand().Reached) (isFree ? Kept.ReceivedFree : Kept.ReceivedPremium) = step;
    Rewards::Give(isFree ? Step(step).Free : Step(step).Premium, Source);
    Save::MarkChanged();
    Claimed(step);
}
