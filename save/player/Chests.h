#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"
#include "engine/base/DateTime.h"
#include "framework/Constant.h"
#include "save/Record.h"

struct EquipmentSave;

// How often chests of a kind were opened, and when the next one is free.
class ChestSave {
public:
    ChestType Type = ChestType::None;
    DateTime LastOpenTime;  // from then on the free ones are back, once all were used
    int Count = 0;
    int CountAds = 0;  // those opened for an ad
    FIELDS(Type, LastOpenTime, Count, CountAds)

    // The next one is free after so many seconds.
    void SetLastOpenTime(int64_t seconds);
    void Open() { Count++; }
    void SetCount(int value) { Count = value; }
    void ResetChest() { Count = 0; }
    void IncreaseCountAds() { CountAds++; }
    void ResetCountAds() { CountAds = 0; }
};

class ChestsSave : public BaseDataSave {
public:
    std::map<ChestType, ChestSave> Dictionary;
    FIELDS(Dictionary)

    // What is known of a kind of chest.
    ChestSave& Get(ChestType type);
    // So many more until the one that holds better things.
    int GetOpeningsUntilSpecial(ChestType type) { return int(Constant::SpecialChest) - Get(type).Count; }
    // How many can still be opened for nothing or an ad. All come back together, some time after the last one was used.
    int GetFreeOpeningsLeft(ChestType type);
    static int GetFreeOpeningsPerDay(ChestType type);
    void UseFreeOpening(ChestType type);
    // Opens one that has been paid for, and keeps everything that changes with it: what is in it is the player's.
    EquipmentSave& Open(ChestType type);
    std::vector<StoredTime> GetStoredTimes() override;
};

// The draws on the hero of the banner, and what is owed for them.
class SBannerSave : public ChestSave {
public:
    int idHero = 0;
    int LastCountRandomOpen = 0;   // draws towards a sure epic piece
    int LastCountRandomSOpen = 0;  // draws towards a sure special piece
    int CountSpecial = 0;          // draws since the banner's hero came last
    int GachaStock = 0;            // heroes given in this round of draws
    int GachaNumber = 0;           // draws of this round; the stock is full again with the next
    int Draws = 0;                 // in this event period
    FIELDS_AFTER(ChestSave, idHero, LastCountRandomOpen, LastCountRandomSOpen, CountSpecial, GachaStock, GachaNumber,
                 Draws)

    // His turn ends when the next one begins.
    void SetLastOpenTime();
    void Open() {
        Count++;
        CountSpecial++;
        GachaNumber++;
        Draws++;
    }
    void SetSpecialCount(int value) { CountSpecial = value; }
    void ResetGachaNumber() { GachaNumber = 0; }
    void IncreaseGachaStock() { GachaStock++; }
    void ResetGachaStock() { GachaStock = 0; }
};

// One that has never been seen is stored as absent.
bool FromValue(const Value& value, SBannerSave& result);
Value ToValue(const SBannerSave& banner);

class SBannersSave : public BaseDataSave {
public:
    SBannerSave Banner;               // its kind is None until the banner is first seen
    std::vector<SBannerSave> Others;  // heroes who stood there before their turn was over, and may be back
    FIELDS(Banner, Others)

    // The counters of the hero who is on the banner. Where he stays for another turn, the way to an epic piece begins
    // anew.
    SBannerSave& GetSBanner(int idHero);
    // Returns the hero on whose banner the player has made the most draws in the event period that began at
    // `periodStart`. Returns nullopt if the player has not seen a banner in it, or if the record was lost.
    std::optional<int> MostDrawnHero(DateTime periodStart) const;
    // Starts to count the draws of another event period.
    void ResetDraws();
    void Fix() override;
};

// The chest that gives heroes.
class HeroChestSave : public BaseDataSave {
public:
    int IdHero = 4;         // always: nothing reads it
    int Count = 0;          // openings of the current round of 50
    DateTime LastOpenTime;  // the end of the round
    FIELDS(IdHero, Count, LastOpenTime)

    // Draws so many that have been paid for, gives them to the player and keeps everything that changes with it.
    std::vector<LootData> Open(int times);
    // Which opening from now, the next being 1, is sure to give an epic piece or a hero; and which a hero.
    int GetOpeningsUntilEpic() const;
    int GetOpeningsUntilHero() const;
    // Whom it can still bring: the banner's hero, those whom the player does not own, and those of whom he can use a
    // copy, in this order.
    static std::vector<int> GetObtainableHeroes();
    // When the present round ends by itself; a new one begins if it has.
    DateTime CheckReset();
    std::vector<StoredTime> GetStoredTimes() override;

private:
    LootData DrawReward() const;
    static int DrawHero(const HeroChestEntity& odds);
};

namespace Save {
extern ChestsSave Chest;
extern SBannersSave SBanner;
extern HeroChestSave HeroChest;
}  // namespace Save
