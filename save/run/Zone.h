#pragma once
#include "content/Loot.h"
#include "content/seasonal/Difficulty.h"
#include "save/Record.h"

// The state of a run through a zone, and everything collected so far. Each event has its own zone, so `Zone` also
// identifies the event of a run.
class ZoneModel : public BaseDataSave {
public:
    std::map<CurrencyType, uint64_t> Currency;
    std::vector<LootData> Equipment;
    int Zone = 0;
    int Level = 0;
    bool CanRevive = true;
    bool PlayerRevive = true;
    bool IsWon = false;                                // whether the last level is won and only the exit remains
    int DropHp = 0;                                    // number of dropped health items
    int Pumpkin = 0, ChristmasBox = 0, HeroMedal = 0;  // event tokens, which enemies drop while the event is active
    FIELDS(Currency, Equipment, Zone, Level, CanRevive, PlayerRevive, IsWon, DropHp, Pumpkin, ChristmasBox, HeroMedal)

    // Whether enemies drop the tokens of an event: always in its own zone, in other zones only while the event is
    // active.
    bool DropsTokensOf(int eventZone, bool isEventActive) const { return Zone == eventZone || isEventActive; }

    // Copies the state of another run. For a run of an event, copies only the currencies.
    void SetData(const ZoneModel& other);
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
    // Deducts an amount, or everything if there is less.
    void SubtractCurrency(CurrencyType type, uint64_t amount);
    void SubtractCurrency(const CurrencyData& currency) { SubtractCurrency(currency.Type, currency.Value); }
    void AddEquipment(const LootData& loot) { Equipment.push_back(loot); }

    void AcceptRevive() { CanRevive = false; }
    void AcceptPlayerRevive() { PlayerRevive = false; }
    void DropHpSuccess() { DropHp++; }

    // Returns to the first level of the same zone and resets everything that was collected.
    void Clear() override;
    bool IsRunState() const override { return true; }
};

// The current campaign run, which continues after the game was closed.
class ZoneSave : public ZoneModel {
public:
    uint64_t Energy = 0;   // price of the run
    int CardDiamonds = 0;  // price of the cards that were bought since the run's abilities were last saved
    FIELDS_AFTER(ZoneModel, Energy, CardDiamonds)

    // Records the price of a bought card. Saved in the same write as the payment.
    void AddCardPrice(uint64_t diamonds);
    // Called when the run's abilities are saved. The cards bought so far can no longer be refunded.
    void KeepCards();

    // Whether the player has left the run after its first level.
    bool IsUnfinished() const { return Level > 0; }
    // Cancels a run that crashed in its first level, and refunds its energy.
    void CancelRun();
    void Clear() override;
    // Ends the run and selects the next zone to complete.
    void MoveToNextZone();
    // Repairs a run that was just loaded. Ends it if its last level was completed or its zone does not exist. Refunds
    // the cards of an unfinished level, because the level starts again without them. Must not be called during a
    // battle, because the player would keep the cards as well.
    void Fix() override;

private:
    void RefundCards();
};

// The run that is currently being played.
struct ZoneData : ZoneModel {
    ::Difficulty Difficulty = ::Difficulty::None;  // for events only

    void AddPumpkin(int value) { Pumpkin += value; }
    void AddChristmasBox(int value) { ChristmasBox += value; }
    void AddHeroMedal(int value) { HeroMedal += value; }
    void SetDifficulty(::Difficulty value) { Difficulty = value; }
    // Returns the table row of the event's difficulty, or nullptr for a campaign run.
    const DifficultyEntity* FindDifficulty() const;
    void Clear() override;
    // Returns a copy for the result screens.
    ZoneData Clone() const;
};

namespace Save {
extern ZoneSave Zone;
}
namespace Utils {
// Ends the campaign run and saves this. Resets the level, the hero's state and the learned abilities.
void EndRun();
// Called when the player gives up a run. Completes the zone if its boss is already dead. Returns whether it was
// completed.
bool CompleteZoneIfBossIsDead();

// Numbers that identify the current level in analytics.
int GetIdTrackingEvent();
int GetIdZone();
int GetIdLevel();
}  // namespace Utils
namespace Live {
extern ZoneData Zone;
}
