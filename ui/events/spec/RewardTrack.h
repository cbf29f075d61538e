#pragma once
#include <functional>

#include "content/Pass.h"
#include "save/Record.h"

// Somebody who fights for the player: a hero or a pet.
inline bool IsHeroOrPet(const LootData& reward) {
    return reward.Type == LootType::Hero || reward.Type == LootType::Pet;
}

// A pass: a ladder of steps, each with a free reward and premium ones. Both sides are claimed in order.
struct RewardTrack {
    // Where its record keeps how far the player has come and what he has taken.
    struct SavedProgress {
        int &CanGet, &ReceivedFree, &ReceivedPremium, &Level;
        float& Progress;

        template <class Save>
        static SavedProgress Create(Save& save) {
            return {save.CanGet, save.ReceivedFree, save.ReceivedPremium, save.Level, save.Progress};
        }
    };
    struct TrackPosition {
        int LastReachedStep = -1;  // the last step that is paid for
        int CurrentStep = 0;       // the step that he works on; the last one once all are reached
        int Points = 0;            // towards it
        int Cost = 1;

        float GetFraction() const { return float(Points) / float(Cost); }
    };

    SavedProgress Saved;
    std::function<int()> GetStepCount;  // how many
    std::function<const PassStepEntity&(int step)> GetStep;
    std::function<int(int step)> GetStepCost;  // on top of the step before
    const int& Total;                          // all that was collected
    const bool* BoughtPremium;                 // nothing: an ad opens each premium reward
    std::string Product;                       // that opens the premium side
    std::string Caption;                       // a term that says what a step costs
    std::string LockToast;
    std::string Source;
    std::function<void(int step)> OnClaimed;  // tells who listens
    std::string OfferPanel;  // the pop-up to which a premium reward leads that is not his; without one he is only told
    bool ShadesTitles = false;  // that of a side once its first reward is taken

    TrackPosition GetProgress() const { return GetProgressAt(Total); }
    // Where somebody stands who has collected so much.
    TrackPosition GetProgressAt(int total) const;
    // The same towards the next step whose rewards he has not taken.
    TrackPosition GetProgressToNextClaim() const;
    // Writes where he stands into the record.
    void SaveProgress() const;
    int GetReceivedCount(bool isFree) const { return isFree ? Saved.ReceivedFree : Saved.ReceivedPremium; }
    bool HasPremium() const { return BoughtPremium && *BoughtPremium; }
    // The last step of which he has taken all that he may, or -1.
    int FindLastClaimedStep() const;
    // What one side of a step brings him; once it is taken, what it held.
    std::vector<LootData> GetRewards(int step, bool isFree) const;
    // A step is reached whose rewards were not all taken.
    bool HasReward() const;
    // The next step beyond that one whose premium rewards bring him a hero or a pet, or -1.
    int FindNextHeroOrPetStep(int afterStep) const;

    // Gives one side of a step, after an ad where that opens it; or says why not.
    void Claim(int step, bool isFree) const;
    // That side has to be bought first.
    bool RequiresPurchase(bool isFree) const { return !isFree && BoughtPremium && !*BoughtPremium; }

private:
    std::string GetReasonNotClaimable(int step, bool isFree) const;
    void GrantRewards(int step, bool isFree) const;
};
