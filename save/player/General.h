#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"
#include "content/store/Offer.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(ChangeAds, 10, bool)
EVENT(OnADSPremium, 222)

// The times of the player's last actions, sound settings, statistics, and the identity of the saved game.
class GeneralSave : public BaseDataSave {
public:
    int CountLevel = 0;  // levels since the last interstitial ad
    bool IsFirstClickedArena = false;
    // Times of the player's last actions. Initially the time of the first start.
    DateTime LastTimePlay, LastTimePlayBonus;
    DateTime LastTimeOut;  // time of the last daily reset
    DateTime LastTimeOpenApp, LastTimeOfflineReward, LastTimeWatchReward;
    DateTime LastTimeGetIdleReward;  // unused; IdleRewardCollectionSave has its own
    float Sound = 1;                 // volumes from 0 (off) to 1
    float Music = 1;
    bool JoinFacebook = false;
    bool JoinDiscord = false;
    bool Ads = true;  // whether the game shows ads; false after a purchase that removes them
    int CountInterAds = 0;
    int CountRewardAds = 0;
    int64_t FirstDayOpenGame = 0;  // start of the player's event calendar, in Unix time
    bool Rate = false;
    std::string season;  // the arena season that the player has last seen
    bool IsPlayedPvp = false;
    bool IsQuitWhilePlayingPvP = false;
    std::vector<OfferType> SuggestPack;
    // Progress of the achievement for rewarded ads. Increases by 2 for each watched ad, but only by 1 if the player
    // used a ticket instead of watching the ad.
    uint64_t NumAdsReward = 0;
    bool HasBoughtGems = false;  // whether the player has ever bought diamonds, on any device
    // Unique ID of this saved game. A gift code can be redeemed once for each ID.
    std::string SavedGameId;
    // ID of the account or guest that owns the saved game. Payment::OwnerIds describes when the owner changes.
    std::string OwnerId;
    // ID of the account that owned the saved game before the current guest. Otherwise empty.
    std::string SignedOutAccountId;
    // ID of the guest who owns the saved game, or who has transferred it to an account. Otherwise empty.
    std::string GuestId;
    // Hashes of all payments whose goods the saved game contains, see Payment::GetHash().
    std::vector<std::string> PaymentHashes;
    // Granted rewards that the player has not seen yet, for example from the end of an event.
    std::vector<LootData> UnseenRewards;
    FIELDS(CountLevel, IsFirstClickedArena, LastTimePlay, LastTimePlayBonus, LastTimeOut, LastTimeOpenApp,
           LastTimeOfflineReward, LastTimeWatchReward, LastTimeGetIdleReward, Sound, Music, JoinFacebook, JoinDiscord,
           Ads, CountInterAds, CountRewardAds, FirstDayOpenGame, Rate, season, IsPlayedPvp, IsQuitWhilePlayingPvP,
           SuggestPack, NumAdsReward, HasBoughtGems, StoredAs("Progress") = SavedGameId, StoredAs("Player") = OwnerId,
           StoredAs("LeftBy") = SignedOutAccountId, StoredAs("Guest") = GuestId, StoredAs("Paid") = PaymentHashes,
           StoredAs("Unseen") = UnseenRewards)

    // Set the time of the player's last action of this kind to now.
    void SetLastTimePlay();   // start of a level
    void SetLastTimeBonus();  // start of a bonus level
    void SetLastTimeOut();    // daily reset
    void SetLastTimeOpenApp();
    void SetLastTimeOfflineReward();
    void SetLastTimeWatchReward();
    // Return the time since the player's last action of this kind, or 0 if the stored time is in the future.
    TimeSpan TimePlayLevel() const;
    TimeSpan TimePlayBonus() const;
    TimeSpan TimeSinceWatchRewardAds() const;

    void SetAds(bool showAds);
    // Counts a rewarded ad for the achievement. Returns the new total.
    uint64_t CountRewardedAd();
    uint64_t AdsReward() { return CountRewardedAd(); }

    // Makes an account the owner of the saved game. `linkingGuestId` is the guest who has transferred the saved game to
    // this account, or empty.
    void SetOwner(const std::string& accountId, const std::string& linkingGuestId = "");
    // If the saved game belongs to an account, makes a new guest its owner.
    void DetachFromAccount();
    // Whether the player owns the saved game, or owned it before signing out.
    bool HasBelongedToPlayer(const std::string& playerId) const;
    // Records that the saved game contains the goods of a payment. Must be saved together with the goods. Returns false
    // if the payment was already recorded.
    bool AddPaymentHash(const std::string& paymentHash);

    void SetFirstDayOpenGame();
    // The event calendar decides on which days events open. It starts at the player's first start of the game and ends
    // on the 28th of the same month. Restarts an expired calendar today, so that the events are repeated. Also restarts
    // the calendar if a wrong clock has put its start into the future.
    void RestartEventCalendarIfExpired();

    // Update statistics that are not saved. They begin again each time the game starts. Each function returns the new
    // total.
    uint64_t Spend(const std::string& itemName, uint64_t amountToCount) { return spend[itemName] += amountToCount; }
    uint64_t Gain(const std::string& itemName, uint64_t amountToCount) { return gain[itemName] += amountToCount; }
    uint64_t OpenChest(ChestType openedChestType) { return ++openChest[openedChestType]; }
    uint64_t Package(OfferType boughtOfferType) { return ++package[boughtOfferType]; }
    uint64_t UpEquip() { return ++upEquip; }
    uint64_t UpHero() { return ++upHero; }
    uint64_t UpPet() { return ++upPet; }
    uint64_t StartBattleFood() { return ++startBattleFood; }

    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void BringUpToDate() override;
    void OnDailyReset() override { SetLastTimeOut(); }

private:
    void CreateSaveAndOwnerIds();
    // Restores lost IDs and payments from their backup, or creates new IDs if there is no backup.
    void RepairIdsAndPayments();
    void RestoreIdsAndPayments();
    void BackUpIdsAndPayments() const;

    std::map<std::string, uint64_t> spend, gain;
    std::map<ChestType, uint64_t> openChest;
    std::map<OfferType, uint64_t> package;
    uint64_t upEquip = 0, upHero = 0, upPet = 0, startBattleFood = 0;
};

namespace Save {
extern GeneralSave General;
}
