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

// The player's currencies and completed zones.
class UserSave : public BaseDataSave {
public:
    UserSave();

    std::map<CurrencyType, uint64_t> Currency;
    std::map<EquipmentType, int> Fragment;
    std::map<SpecialItemType, int> SpecItem;
    std::map<SpecialItemType, int> SpecItems;  // unused
    std::vector<int> CompletedZone;            // in the order of their first completion
    std::vector<int> UnlockZone;               // code uses ZonesWithSeenAbilities()
    int Stamina;                               // attempts of the first versions; changed only by a developer command
    std::string id, appleId, googleId, facebookId, name, avatar, email;  // account data of the first versions
    int rank = -1;                                                       // rank in the current arena season
    bool IsShowNewHeroUI = false;                                        // whether the banner's hero was shown today
    bool IsUnlockIdleReward = false;                                     // unused; IdleRewardCollectionSave has its own
    // Start of the current interval of energy regeneration.
    DateTime LastCooldownEnergyTime;
    FIELDS(Currency, Fragment, SpecItem, SpecItems, CompletedZone, UnlockZone, Stamina, id, appleId, googleId,
           facebookId, name, avatar, email, rank, IsShowNewHeroUI, IsUnlockIdleReward, LastCooldownEnergyTime)

    bool HasCurrency(CurrencyType type, uint64_t amount) const;
    bool HasCurrency(const CurrencyData& price) const { return HasCurrency(price.Type, price.Value); }
    // Adds an amount. Energy is limited to its maximum. The caller must save the change with MarkRecordsChanged().
    void IncreaseCurrency(CurrencyType type, uint64_t amount);
    void IncreaseCurrency(const CurrencyData& gain) { IncreaseCurrency(gain.Type, gain.Value); }
    // Whether the player can receive the full amount. Only energy has a limit.
    bool CanReceiveFullAmount(const CurrencyData& gain) const;
    void SetCurrency(CurrencyType type, uint64_t amount);
    // Deducts a price, or the whole amount if the player has less. Missions and achievements count the full price.
    // Marks the records as changed.
    void SubtractCurrency(CurrencyType type, uint64_t amount);
    void SubtractCurrency(const CurrencyData& price) { SubtractCurrency(price.Type, price.Value); }
    // Refunds a price. Missions and achievements no longer count it as spent.
    void RefundCurrency(CurrencyType type, uint64_t amount);
    void SubtractFreeADSTicket();

    // Returns the limit up to which energy regenerates. Monthly cards raise this limit.
    uint64_t GetEnergyRegenerationLimit() const;
    uint64_t GetPlusEnergyMonthCard() const { return GetEnergyRegenerationLimit(); }
    // Adds the energy that has regenerated since the last call.
    void RegenerateEnergy();
    void CalculateEnergyOffline() { RegenerateEnergy(); }

    // Adds fragments. If they are random, draws a slot of gear for each fragment.
    void IncreaseFragment(const FragmentData& fragmentsToAdd);
    void IncreaseFragment(EquipmentType type, int fragmentsToAdd);
    void SubtractFragment(EquipmentType type, int fragmentsToSpend);
    void SubtractFragment(const FragmentData& fragmentsToSpend) {
        SubtractFragment(fragmentsToSpend.Type, int(fragmentsToSpend.Amount));
    }
    void DecreaseSpecItem(SpecialItemType specialItem, int amount) { SpecItem[specialItem] -= amount; }
    void IncreaseStamina(int amount);

    // Zones whose new abilities the player has seen.
    std::vector<int>& ZonesWithSeenAbilities() { return UnlockZone; }
    const std::vector<int>& ZonesWithSeenAbilities() const { return UnlockZone; }
    // Records a completed zone and unlocks features. Does nothing for the zones of events.
    void CompleteZone(int zone);
    // Returns the last completed zone, or 0 if there is none.
    int LastComplete() const { return CompletedZone.empty() ? 0 : CompletedZone.back(); }
    int GetNextZone() const { return CompletedZone.empty() ? 0 : LastComplete() + 1; }
    bool HasCompletedZone(int zone) const;
    // Records that the player has seen the new abilities of a zone. From then on, cards can offer them.
    void MarkAbilitiesAsSeen(int zone);
    void UnlockedZone(int zone) { MarkAbilitiesAsSeen(zone); }
    bool HasSeenAbilities(int zone) const;
    bool CheckZoneUnlock(int zone) const { return HasSeenAbilities(zone); }
    // Abilities with a higher `Unlock` value are never offered.
    static constexpr int HighestRequiredZone = 9000;
    // Whether cards can offer an ability that requires the zone `zoneRequiredByAbility`.
    bool CanOfferAbility(int zoneRequiredByAbility) const;
    bool CheckUnlockZoneAbility(int zoneRequiredByAbility) const { return CanOfferAbility(zoneRequiredByAbility); }

    bool IsDeviceLoggedIn() const { return !id.empty(); }

    void BringUpToDate() override;
    void OnDailyReset() override { IsShowNewHeroUI = false; }

private:
    void AddMissingCurrenciesAndItems();
};

namespace Save {
extern UserSave User;
}
