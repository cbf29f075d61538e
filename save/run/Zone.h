#pragma once
#include "content/Loot.h"
#include "content/seasonal/Difficulty.h"
#include "save/Record.h"

// The state of a run through a zone, and everything that the player has collected in it. Each event has its own zone,
// so `Zone` also identifies the event.
class ZoneModel : public BaseDataSave {
public:
    std::map<CurrencyType, uint64_t> Currency;
    std::vector<LootData> Equipment;
    int Zone = 0;
    int Level = 0;
    bool CanRevive = true;     // whether the player can still watch an ad to revive the hero
    bool PlayerRevive = true;  // whether the free revival, which some heroes have, is still unused
    bool IsWon = false;        // whether the last level is won and the player only has to leave it
    int DropHp = 0;            // number of dropped health items
    int Pumpkin = 0, ChristmasBox = 0, HeroMedal = 0;  // event tokens that the player has collected
    FIELDS(Currency, Equipment, Zone, Level, CanRevive, PlayerRevive, IsWon, DropHp, Pumpkin, ChristmasBox, HeroMedal)

    // Whether enemies drop the tokens of an event. In the event's own zone, they always do. In other zones, they do
    // while the event is active.
    bool ShouldDropEventTokens(int eventZone, bool isEventActive) const { return Zone == eventZone || isEventActive; }

    // Copies the state of another run. If `runToCopy` belongs to an event, copies only the currencies, because the
    // player cannot continue such a run later.
    void SetData(const ZoneModel& runToCopy);
    void SetZone(int zone) { Zone = zone; }
    void NextZone() { Zone++; }
    void SetLevel(int level) { Level = level; }
    void NextLevel() { Level++; }

    bool HasCurrency(CurrencyType type, uint64_t amount) const;
    bool HasCurrency(const CurrencyData& currency) const { return HasCurrency(currency.Type, currency.Value); }
    void IncreaseCurrency(CurrencyType type, uint64_t amount) { Currency[type] += amount; }
    void IncreaseCurrency(const CurrencyData& currency) { IncreaseCurrency(currency.Type, currency.Value); }
    void SetCurrency(CurrencyType type, uint64_t amount) { Currency[type] = amount; }
    void SetCurrency(const CurrencyData& currency) { SetCurrency(currency.Type, currency.Value); }
    // Deducts an amount, or everything if the run has less.
    void SubtractCurrency(CurrencyType type, uint64_t amount);
    void SubtractCurrency(const CurrencyData& currency) { SubtractCurrency(currency.Type, currency.Value); }
    void AddEquipment(const LootData& equipment) { Equipment.push_back(equipment); }

    void AcceptRevive() { CanRevive = false; }
    void AcceptPlayerRevive() { PlayerRevive = false; }
    void DropHpSuccess() { DropHp++; }

    // Restarts the run in the first level of the same zone, without anything collected.
    void Clear() override;
    bool RequiresExplicitSave() const override { return true; }
};

// The current campaign run, which the player can continue after a restart.
class ZoneSave : public ZoneModel {
public:
    uint64_t Energy = 0;  // code uses PaidEnergy()
    // Whether the player has paid for the run, but its first fight has not begun. Until then, the battle does not count
    // for missions.
    bool IsFightPending = false;
    // Diamonds that the player has paid for cards since the abilities were last saved.
    int CardDiamonds = 0;
    FIELDS_AFTER(ZoneModel, Energy, IsFightPending, CardDiamonds)

    uint64_t PaidEnergy() const { return Energy; }
    // The zone of the run. Between two runs, the zone that is selected in the menu.
    int ZoneId() const { return Zone; }

    // Adds the price of a bought card. Must be called together with the payment, so that both are saved at once.
    void AddDiamondsSpentOnCards(uint64_t diamonds);
    // Called when the abilities of the run are saved. The cards that the player has bought can no longer be refunded
    // after this call.
    void DisableCardRefund();

    // Whether the player has completed at least one level of the run.
    bool HasCompletedAnyLevel() const { return Level > 0; }
    // Stores the price of a new run, whose first fight has not begun yet. Must be called together with the payment, so
    // that both are saved at once.
    void StartPaidRun(uint64_t paidEnergy);
    // Called when a wave starts. The first call after the payment counts the battle for missions.
    void CountBattleOnce();
    // Cancels a run that was interrupted in its first level. Refunds the energy if the fight had not begun.
    void CancelInterruptedRun();
    void Clear() override;
    // Ends the run. Resets the level, the hero's state and the learned abilities, and saves them. Keeps the zone.
    void EndRun();
    // Called when the player gives up a run. Completes the zone if its last level is already won. Returns whether the
    // zone was completed.
    bool CompleteZoneIfWon();
    // Ends the run and selects the zone after the last completed one.
    void EndRunAndSelectNextZone();
    // Repairs a run after loading. Refunds the cards of an unfinished level, because the level starts again without
    // them. Ends the run if its last level was completed or its zone does not exist. Must not be called during a
    // battle.
    void BringUpToDate() override;

private:
    void SetPaidEnergy(uint64_t energy) { Energy = energy; }
    void RefundCardsOfUnfinishedLevel();
    // Ends the run and selects a zone, or the nearest one if it does not exist.
    void EndRunAndSelectZone(int zoneId);
};

// The run that is currently being played. It is never saved.
struct ZoneData : ZoneModel {
    ::Difficulty Difficulty = ::Difficulty::None;  // `None` in campaign runs

    void AddPumpkin(int count) { Pumpkin += count; }
    void AddChristmasBox(int count) { ChristmasBox += count; }
    void AddHeroMedal(int count) { HeroMedal += count; }
    void SetDifficulty(::Difficulty difficulty) { Difficulty = difficulty; }
    // Returns the table row for the difficulty of an event, or nullptr for a campaign run.
    const DifficultyEntity* FindDifficultyRow() const;
    void Clear() override;
    // Returns a copy for the result screens.
    ZoneData Clone() const;
};

namespace Save {
extern ZoneSave Zone;
}
namespace Utils {
// Shorter names for battles and the menu.
inline void EndCampaignRun() { Save::Zone.EndRun(); }
inline bool CompleteZoneIfWon() { return Save::Zone.CompleteZoneIfWon(); }

// Return the numbers that identify the current level in analytics.
int GetIdTrackingEvent();
int GetIdZone();
int GetIdLevel();
}  // namespace Utils
namespace Live {
extern ZoneData Zone;
}
