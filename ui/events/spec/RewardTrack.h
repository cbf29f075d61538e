#pragma once
#include <functional>

#include "content/Pass.h"
#include "save/Record.h"

// Somebody who fights for the player: a hero or a pet.
inline bool IsFriend(const LootData& reward) { return reward.Type == LootType::Hero || reward.Type == LootType::Pet; }

// A pass: a ladder of steps, each with a free reward and premium ones. Both sides are claimed in order.
struct RewardTrack {
    // Where its record keeps how far the player has come and what he has taken.
    struct Marks {
        int &CanGet, &ReceivedFree, &ReceivedPremium, &Level;
        float& Progress;

        template <class Save>
        static Marks Of(Save& save) {
            return {save.CanGet, save.ReceivedFree, save.ReceivedPremium, save.Level, save.Progress};
        }
    };
    struct Standing {
        int Reached = -1;  // the last step that is paid for
        int Next = 0;      // the step that he works on; the last one once all are reached
        int Value = 0;     // towards it
        int Cost = 1;

        float Share() const { return float(Value) / float(Cost); }
    };

    Marks Kept;
    std::function<int()> Steps;  // how many
    std::function<const PassStepEntity&(int step)> Step;
    std::function<int(int step)> Cost;  // on top of the step before
    const int& Total;                   // all that was collected
    const bool* BoughtPremium;          // nothing: an ad opens each premium reward
    std::string Product;                // that opens the premium side
    std::string Caption;                // a term that says what a step costs
    std::string LockToast;
    std::string Source;
    std::function<void(int step)> Claimed;  // tells who listens
    std::string Offer;  // the pop-up to which a premium reward leads that is not his; without one he is only told
    bool ShadesTitles = false;  // that of a side once its first reward is taken

    Standing Stand() const { return StandAt(Total); }
    // Where somebody stands who has collected so much.
    Standing StandAt(int total) const;
    // The same towards the next step whose rewards he has not taken.
    Standing NextToClaim() const;
    // Writes where he stands into the record.
    void Note() const;
    int Received(bool isFree) const { return isFree ? Kept.ReceivedFree : Kept.ReceivedPremium; }
    bool IsBought() const { return BoughtPremium && *BoughtPremium; }
    // The last step of which he has taken all that he may, or -1.
    int DealtWith() const;
    // What one side of a step brings him; once it is taken, what it held.
    std::vector<LootData> Rewards(int step, bool isFree) const;
    // A step is reached whose rewards were not all taken.
    bool HasReward() const;
    // The next step beyond that one whose premium rewards bring him a hero or a pet, or -1.
    int NextFriend(int beyond) const;

    // Gives one side of a step, after an ad where that opens it; or says why not.
    void Claim(int step, bool isFree) const;
    // That side has to be bought first.
    bool LacksPremium(bool isFree) const { return !isFree && BoughtPremium && !*BoughtPremium; }

private:
    std::string Refusal(int step, bool isFree) const;
    void Receive(int step, bool isFree) const;
};
