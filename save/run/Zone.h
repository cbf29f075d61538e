#pragma once
#include "content/Loot.h"
#include "content/seasonal/Difficulty.h"
#include "save/Record.h"

// Where a run through a zone stands, and what it has brought so far. Its zone says to its end which event it belongs
// to, if any: each has one of its own.
class ZoneModel : public BaseDataSave {
public:
    std::map<CurrencyType, uint64_t> Currency;
    std::vector<LootData> Equipment;
    int Zone = 0;
    int Level = 0;
    bool CanRevive = true;
    bool PlayerRevive = true;
    bool IsWon = false;                                // only the way out of the last level is left
    int DropHp = 0;                                    // health drops so far
    int Pumpkin = 0, ChristmasBox = 0, HeroMedal = 0;  // which enemies drop while their event is on
    FIELDS(Currency, Equipment, Zone, Level, CanRevive, PlayerRevive, IsWon, DropHp, Pumpkin, ChristmasBox, HeroMedal)

    // Whether an event's tokens are found in it: always in the event's own run, and in all others while it is on.
    bool DropsTokensOf(int eventZone, bool isEventActive) const { return Zone == eventZone || isEventActive; }

    // Goes on where another run stands, with all that it has brought; a run of an event leaves only its money.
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
    // Takes all there is where that is less.
    void SubtractCurrency(CurrencyType type, uint64_t amount);
    void SubtractCurrency(const CurrencyData& currency) { SubtractCurrency(currency.Type, currency.Value); }
    void AddEquipment(const LootData& loot) { Equipment.push_back(loot); }

    void AcceptRevive() { CanRevive = false; }
    void AcceptPlayerRevive() { PlayerRevive = false; }
    void DropHpSuccess() { DropHp++; }

    // Back to the first level; the zone stays.
    void Clear() override;
    bool IsRunState() const override { return true; }
};

// The campaign's run, which goes on after the game was closed.
class ZoneSave : public ZoneModel {
public:
    uint64_t Energy = 0;   // that it has cost
    int CardDiamonds = 0;  // price of the cards that were bought since the run's abilities were last saved
    FIELDS_AFTER(ZoneModel, Energy, CardDiamonds)

    // Records the price of a bought card. Saved in the same write as the payment.
    void AddCardPrice(uint64_t diamonds);
    // Called when the run's abilities are saved. The cards bought so far can no longer be refunded.
    void KeepCards();

    // It was left in its middle, and waits for the player.
    bool IsUnfinished() const { return Level > 0; }
    // The game has died before a level was won. Nobody goes on with that, and it has cost nothing.
    void CancelRun();
    void Clear() override;
    // Ends the run, and stands at the zone that is to be won next.
    void MoveToNextZone();
    // Ends a run that had passed its last level when the game was closed, or stands where the campaign does not lead.
    // Refunds the cards of an unfinished level, because the level starts again without them. Only for a run that was
    // just loaded: during a battle, the player would keep the cards as well.
    void Fix() override;

private:
    void RefundCards();
};

// The run that is being played.
struct ZoneData : ZoneModel {
    ::Difficulty Difficulty = ::Difficulty::None;  // of an event's run

    void AddPumpkin(int value) { Pumpkin += value; }
    void AddChristmasBox(int value) { ChristmasBox += value; }
    void AddHeroMedal(int value) { HeroMedal += value; }
    void SetDifficulty(::Difficulty value) { Difficulty = value; }
    // How hard its event makes it; nothing for one of the campaign.
    const DifficultyEntity* FindDifficulty() const;
    void Clear() override;
    // As the win and the lose panel are told of it.
    ZoneData Clone() const;
};

namespace Save {
extern ZoneSave Zone;
}
namespace Utils {
// Ends the campaign's run, on the device too: where it stands, the hero's state in it and what he has learnt.
void EndRun();
// Whoever gives up a run keeps its zone if the boss has fallen already. Says whether that is so.
bool CompleteZoneIfBossIsDead();

// The numbers by which statistics know the level that is being played.
int GetIdTrackingEvent();
int GetIdZone();
int GetIdLevel();
}  // namespace Utils
namespace Live {
extern ZoneData Zone;
}
