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
    DateTime LastTimeOut;  // the last daily reset
    DateTime LastTimeOpenApp, LastTimeOfflineReward, LastTimeWatchReward;
    DateTime LastTimeGetIdleReward;  // unused; IdleRewardCollectionSave has its own
    float Sound = 1;                 // volumes from 0 (off) to 1
    float Music = 1;
    bool JoinFacebook = false;
    bool JoinDiscord = false;
    bool Ads = true;  // false after a purchase has removed the ads
    int CountInterAds = 0;
    int CountRewardAds = 0;
    int64_t FirstDayOpenGame = 0;  // start of the player's event calendar, in Unix time
    bool Rate = false;
    std::string season;  // the arena season that the player has last seen
    bool IsPlayedPvp = false;
    bool IsQuitWhilePlayingPvP = false;
    std::vector<OfferType> SuggestPack;
    uint64_t NumAdsReward = 0;   // rewarded ads; a watched ad counts as 2, a replaced one as 1
    bool HasBoughtGems = false;  // whether the player has ever bought diamonds, on any device
    std::string Progress;        // unique ID of this saved game; a gift code can be redeemed once for each
    // ID of the account or guest that owns the saved game. After signing in to another account, the player first
    // chooses whether this account takes it over. Payment::Players lists all cases.
    std::string Player;
    std::string LeftBy;  // ID of the account that owned the saved game before the current guest
    // ID of the guest who owns the saved game, or who has transferred it to a new account; otherwise empty.
    std::string Guest;
    std::vector<std::string> Paid;  // marks of all payments whose goods the saved game contains
    // Granted rewards that the player has yet to see, for example from the end of an event.
    std::vector<LootData> Unseen;
    FIELDS(CountLevel, IsFirstClickedArena, LastTimePlay, LastTimePlayBonus, LastTimeOut, LastTimeOpenApp,
           LastTimeOfflineReward, LastTimeWatchReward, LastTimeGetIdleReward, Sound, Music, JoinFacebook, JoinDiscord,
           Ads, CountInterAds, CountRewardAds, FirstDayOpenGame, Rate, season, IsPlayedPvp, IsQuitWhilePlayingPvP,
           SuggestPack, NumAdsReward, HasBoughtGems, Progress, Player, LeftBy, Guest, Paid, Unseen)

    // Set the time of an action to now.
    void SetLastTimePlay();
    void SetLastTimeBonus();
    void SetLastTimeOut();
    void SetLastTimeOpenApp();
    void SetLastTimeOfflineReward();
    void SetLastTimeWatchReward();
    // Time since the player's last action of a kind; 0 if it lies in the future.
    TimeSpan TimePlayLevel() const;
    TimeSpan TimePlayBonus() const;
    TimeSpan TimeSinceWatchRewardAds() const;

    void SetAds(bool enabled);
    // Makes a player the owner of the saved game. `guest` is the guest who has transferred it to this account, if any.
    void SetPlayer(const std::string& player, const std::string& guest = "");
    // Makes a new guest the owner of the saved game if it belongs to an account.
    void LeaveAccount();
    // Whether the player owns the saved game, or owned it until they signed out.
    bool HasBelongedTo(const std::string& player) const;
    // Records that the saved game contains the goods of a payment. Must be saved together with these goods. Returns
    // false if it was already recorded.
    bool AddPaymentMark(const std::string& mark);
    void SetFirstDayOpenGame();
    // Restarts the event calendar after the 28th of the month in which it began, or if a wrong clock has put its start
    // into the future.
    void RestartCalendarIfDue();
    // Counts a rewarded ad, or what replaced it. Returns the new total.
    uint64_t AdsReward();

    // Totals since the game was started. Each function returns the new total.
    uint64_t Spend(const std::string& what, uint64_t amount) { return spend[what] += amount; }
    uint64_t Gain(const std::string& what, uint64_t amount) { return gain[what] += amount; }
    uint64_t OpenChest(ChestType type) { return ++openChest[type]; }
    uint64_t Package(OfferType type) { return ++package[type]; }
    uint64_t UpEquip() { return ++upEquip; }
    uint64_t UpHero() { return ++upHero; }
    uint64_t UpPet() { return ++upPet; }
    uint64_t StartBattleFood() { return ++startBattleFood; }

    std::vector<StoredTime> GetStoredTimes() override;
    void Fix() override;
    void NextDay() override { SetLastTimeOut(); }

private:
    void StartNewProgress();
    void SaveProgressId() const;

    std::map<std::string, uint64_t> spend, gain;
    std::map<ChestType, uint64_t> openChest;
    std::map<OfferType, uint64_t> package;
    uint64_t upEquip = 0, upHero = 0, upPet = 0, startBattleFood = 0;
};

namespace Save {
extern GeneralSave General;
}
