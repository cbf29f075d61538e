#pragma once
#include <functional>

#include "content/Pass.h"
#include "save/Record.h"

inline bool IsHeroOrPet(const LootData& reward) {
    return reward.Type == LootType::Hero || reward.Type == LootType::Pet;
}

// The two kinds of rewards on a pass. Each kind is displayed on its own side of the pass.
enum class PassTier { Free, Premium };

// A pass with a series of steps. Each step has free and premium rewards, which the player claims in order. This struct
// only describes the pass. The player's progress is in the saved game, so `const` functions can change it.
struct RewardTrack {
    // References to members of the saved game.
    struct SavedProgress {
        int& ReachedStep;                           // the last step whose rewards the player can claim
        int &ClaimedFreeStep, &ClaimedPremiumStep;  // the last steps whose rewards the player has claimed
        int& CurrentStep;
        float& CurrentFraction;  // progress towards the current step

        template <class Save>
        static SavedProgress Create(Save& save) {
            return {save.CanGet, save.ReceivedFree, save.ReceivedPremium, save.Level, save.Progress};
        }
    };
    struct PassProgress {
        int LastReachedStep = -1;  // last step that the player has reached; -1 = none
        int CurrentStep = 0;       // next step to reach; the last step if all are reached
        int Points = 0;            // points towards the current step
        int Cost = 1;

        float GetFraction() const { return float(Points) / float(Cost); }
    };
    struct StepProgress {
        int Step = 0;
        int Points = 0;  // points towards the step; equal to `Cost` if the step is reached
        int Cost = 1;
    };

    SavedProgress Saved;
    std::function<int()> GetStepCount;
    std::function<const PassStepEntity&(int step)> GetStep;
    std::function<int(int step)> GetStepCost;  // points from the previous step to this step
    std::function<int()> GetCollectedPoints;   // the player's points in this event period
    // Whether the player has bought the premium rewards, in the saved game. nullptr = the premium rewards are not for
    // sale, and the player watches an ad for each of them.
    const bool* PremiumPurchaseFlag = nullptr;
    std::string Product;  // product that unlocks the premium rewards
    std::string Caption;  // translation key for the cost of a step
    std::string LockToast;
    std::string Source;
    std::function<void(int step)> OnClaimed;  // called after a claim
    // The pop-up that sells the premium rewards. Empty = a tap on a locked reward only shows a toast.
    std::string OfferPanel;
    // Whether to darken the title of the free rewards after the player has claimed a free reward, and the title of the
    // premium rewards after the player has claimed a premium reward.
    bool DarkensTitlesAfterClaim = false;

    PassProgress GetProgress() const { return GetProgressForPoints(GetCollectedPoints()); }
    // Returns the progress of a player who has collected `totalPoints` points.
    PassProgress GetProgressForPoints(int totalPoints) const;
    // Returns the progress towards the next step with unclaimed rewards.
    StepProgress GetProgressToNextClaim() const;
    // Stores the current progress in the saved game. When the event ends, the player receives unclaimed rewards up to
    // the stored step.
    void SaveProgress() const;
    // Stores only the last reached step, and does not notify displays. So displays can call this function each time
    // they are updated.
    void SaveReachedStep() const { Saved.ReachedStep = GetProgress().LastReachedStep; }
    // Returns the last step whose free or premium rewards the player has claimed, or -1 if there is none.
    int GetLastClaimedStep(PassTier freeOrPremium) const {
        return freeOrPremium == PassTier::Free ? Saved.ClaimedFreeStep : Saved.ClaimedPremiumStep;
    }
    bool IsPremiumForSale() const { return PremiumPurchaseFlag != nullptr; }
    bool HasBoughtPremium() const { return IsPremiumForSale() && *PremiumPurchaseFlag; }
    // Whether the player has to buy the premium rewards before claiming them.
    bool IsPremiumLocked() const { return IsPremiumForSale() && !*PremiumPurchaseFlag; }
    // Returns the last step whose free rewards were claimed. If the player has access to the premium rewards, these
    // must be claimed, too. Returns -1 if there is no such step.
    int FindLastClaimedStep() const;
    // Returns the rewards of a step as they are displayed, see Utils::GetDisplayedRewards().
    std::vector<LootData> GetRewards(int step, PassTier freeOrPremium) const;
    // Whether a reached step has unclaimed rewards, including premium rewards that the player would have to buy.
    bool HasUnclaimedReward() const;
    // Returns the next step after `afterStep` whose premium rewards contain a hero or a pet, or nullopt if there is
    // none.
    std::optional<int> FindNextStepWithHeroOrPet(int afterStep) const;

    // Grants the free or premium rewards of a step, after an ad if necessary. If the player cannot claim them, shows
    // the reason or the pop-up that sells the premium rewards.
    void ClaimRewards(int step, PassTier freeOrPremium) const;

private:
    enum class ClaimStatus { CanClaim, NotReached, AlreadyClaimed, NeedsPremium, NeedsPreviousStep };
    ClaimStatus GetClaimStatus(int step, PassTier freeOrPremium) const;
    void GrantRewards(int step, PassTier freeOrPremium) const;
};
