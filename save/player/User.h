#pragma once
#include "content/Loot.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

ENUM(SpecialItemType, Nuclear, Hp, Freeze)

EVENT(ChangeCurrency, 11, CurrencyType)
EVENT(ChangeStamina, 12)
EVENT(ChangeFragment, 109, EquipmentType)
EVENT(ChangeFreeADSTicket, 219)

// The player's wallet and the zones he has won.
class UserSave : public BaseDataSave {
public:
    UserSave();

    std::map<CurrencyType, uint64_t> Currency;
    std::map<EquipmentType, int> Fragment;
    std::map<SpecialItemType, int> SpecItem;
    std::map<SpecialItemType, int> SpecItems;  // never filled
    std::vector<int> CompletedZone;            // in the order in which they were first won
    std::vector<int> UnlockZone;               // those whose new abilities the player has been shown
    int Stamina;
    std::string id, appleId, googleId, facebookId, name, avatar, email;  // of an older sign-in
    int rank = -1;                                                       // in the arena's season
    bool IsShowNewHeroUI = false;                                        // the banner's hero was shown today
    bool IsUnlockIdleReward = false;  // never set: IdleRewardCollectionSave has its own
    DateTime LastCooldownEnergyTime;  // from here the next energy is counted
    FIELDS(Currency, Fragment, SpecItem, SpecItems, CompletedZone, UnlockZone, Stamina, id, appleId, googleId,
           facebookId, name, avatar, email, rank, IsShowNewHeroUI, IsUnlockIdleReward, LastCooldownEnergyTime)

    // Whoever changes what the player owns calls Save() afterwards.
    bool HasCurrency(CurrencyType type, uint64_t amount) const;
    bool HasCurrency(const CurrencyData& price) const { return HasCurrency(price.Type, price.Value); }
    // Energy grows no further than its greatest amount.
    void IncreaseCurrency(CurrencyType type, uint64_t amount);
    void IncreaseCurrency(const CurrencyData& gain) { IncreaseCurrency(gain.Type, gain.Value); }
    // Whether all of a gain would be his.
    bool CanReceiveAll(const CurrencyData& gain) const;
    void SetCurrency(CurrencyType type, uint64_t amount);
    // Takes the price, or all there is where that is less. Missions and achievements count the whole price.
    void SubtractCurrency(CurrencyType type, uint64_t amount);
    void SubtractCurrency(const CurrencyData& price) { SubtractCurrency(price.Type, price.Value); }
    // Returns a price that was paid. Missions and achievements no longer count it as spent.
    void RefundCurrency(CurrencyType type, uint64_t amount);
    void SubtractFreeADSTicket();

    // Up to how much energy comes back by waiting; members have more.
    uint64_t GetPlusEnergyMonthCard() const;
    // Gives the energy that has come back since it was last asked.
    void CalculateEnergyOffline();
    void SetLastTimeCooldown(DateTime time) { LastCooldownEnergyTime = time; }

    // A random gain is spread over the six slots of gear, one by one.
    void IncreaseFragment(const FragmentData& gain);
    void IncreaseFragment(EquipmentType type, int amount);
    void SubtractFragment(EquipmentType type, int amount);
    void SubtractFragment(const FragmentData& price) { SubtractFragment(price.Type, int(price.Amount)); }
    void DecreaseSpecItem(SpecialItemType type, int amount) { SpecItem[type] -= amount; }
    void IncreaseStamina(int amount);

    // Notes a won zone, and opens what its number opens. Those of events do not count.
    void CompleteZone(int zone);
    // The zone won last, or 0.
    int LastComplete() const { return CompletedZone.empty() ? 0 : CompletedZone.back(); }
    int GetNextZone() const { return CompletedZone.empty() ? 0 : LastComplete() + 1; }
    bool HasCompleted(int zone) const;
    void UnlockedZone(int zone);
    bool CheckZoneUnlock(int zone) const;
    static constexpr int HighestUnlock = 9000;  // abilities beyond it are never offered
    // Whether an ability that opens with this zone may be offered.
    bool CheckUnlockZoneAbility(int unlock) const;

    bool IsDeviceLoggedIn() const { return !id.empty(); }

    void Fix() override;
    void NextDay() override { IsShowNewHeroUI = false; }
};

namespace Save {
extern UserSave User;
}
