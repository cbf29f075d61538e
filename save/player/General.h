#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"
#include "content/store/Offer.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(ChangeAds, 10, bool)
EVENT(OnADSPremium, 222)

// When the player last did this or that, the sound settings, and what the game counts about itself.
class GeneralSave : public BaseDataSave {
public:
    int CountLevel = 0;  // levels since the last interstitial ad
    bool IsFirstClickedArena = false;
    // All of them begin with the first start.
    DateTime LastTimePlay, LastTimePlayBonus;
    DateTime LastTimeOut;  // the last daily reset
    DateTime LastTimeOpenApp, LastTimeOfflineReward, LastTimeWatchReward;
    DateTime LastTimeGetIdleReward;  // nobody reads it: IdleRewardCollectionSave has its own
    float Sound = 1;                 // volumes; 0 is off
    float Music = 1;
    bool JoinFacebook = false;
    bool JoinDiscord = false;
    bool Ads = true;  // no purchase has removed them
    int CountInterAds = 0;
    int CountRewardAds = 0;
    int64_t FirstDayOpenGame = 0;  // from this day the event calendar counts
    bool Rate = false;
    std::string season;  // of the arena, as last seen
    bool IsPlayedPvp = false;
    bool IsQuitWhilePlayingPvP = false;
    std::vector<OfferType> SuggestPack;
    uint64_t NumAdsReward = 0;   // one that was watched counts twice, one that was replaced once
    bool HasBoughtGems = false;  // also on another device, from which this profile came
    std::string Progress;        // tells this progress from all others on all its devices: a gift code pays it once
    // Whose this progress is: a linked account's or a guest's. Who signs in to another account has yet to choose
    // whether it becomes that one's. Payment::Players tells the whole story.
    std::string Player;
    std::string LeftBy;  // the account that has left it to that guest, who may be the same person
    std::string Guest;   // who plays it, or has brought it into an account that had no game before; else none
    std::vector<std::string> Paid;  // the marks of all payments whose goods it has
    std::vector<LootData> Unseen;   // what became his as a day or a week ended, until he is shown it
    FIELDS(CountLevel, IsFirstClickedArena, LastTimePlay, LastTimePlayBonus, LastTimeOut, LastTimeOpenApp,
           LastTimeOfflineReward, LastTimeWatchReward, LastTimeGetIdleReward, Sound, Music, JoinFacebook, JoinDiscord,
           Ads, CountInterAds, CountRewardAds, FirstDayOpenGame, Rate, season, IsPlayedPvp, IsQuitWhilePlayingPvP,
           SuggestPack, NumAdsReward, HasBoughtGems, Progress, Player, LeftBy, Guest, Paid, Unseen)

    // Each of these sets its time to now.
    void SetLastTimePlay();
    void SetLastTimeBonus();
    void SetLastTimeOut();
    void SetLastTimeOpenApp();
    void SetLastTimeOfflineReward();
    void SetLastTimeWatchReward();
    // How long ago that was; nothing if it lies in the future.
    TimeSpan TimePlayLevel() const;
    TimeSpan TimePlayBonus() const;
    TimeSpan TimeSinceWatchRewardAds() const;

    void SetAds(bool enabled);
    // It is that player's; the guest has brought it into his account.
    void SetPlayer(const std::string& player, const std::string& guest = "");
    // If it is an account's, a new guest plays on.
    void LeaveAccount();
    // Whether it is that player's, or was until he left it.
    bool HasBelongedTo(const std::string& player) const;
    // It has the goods of the payment with this mark. To be written along with them. False: that was known.
    bool AddPaymentMark(const std::string& mark);
    void SetFirstDayOpenGame();
    // The event calendar starts again after the 28th of the month in which it began, and if a wrong clock put that
    // ahead.
    void RestartCalendarIfDue();
    // Counts a rewarded ad, or what stood in for one.
    uint64_t AdsReward();

    // Totals since the game was started; each returns the new one.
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
