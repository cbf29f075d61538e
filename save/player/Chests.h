#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"
#include "engine/base/DateTime.h"
#include "framework/Constant.h"
#include "save/Record.h"

struct EquipmentSave;

// Counts how often the player has opened a type of chest, and stores when free openings are available again.
class ChestSave {
public:
    ChestType Type = ChestType::None;
    DateTime LastOpenTime;  // time at which free openings become available again, despite its name
    int Count = 0;
    int CountAds = 0;  // number of used free openings
    FIELDS(Type, LastOpenTime, Count, CountAds)

    // Makes the free openings available again after `secondsUntilFree`.
    void SetLastOpenTime(int64_t secondsUntilFree);
    void Open() { Count++; }
    void SetCount(int openingCount) { Count = openingCount; }
    void ResetChest() { Count = 0; }
    void IncreaseCountAds() { CountAds++; }
    void ResetCountAds() { CountAds = 0; }
};

class ChestsSave : public BaseDataSave {
public:
    std::map<ChestType, ChestSave> Dictionary;
    FIELDS(Dictionary)

    // Returns the state of a type of chest. Creates the entry if necessary.
    ChestSave& Get(ChestType chestType);
    // Returns the number of openings until the next special chest, which contains better items.
    int GetOpeningsUntilSpecialChest(ChestType chestType) { return int(Constant::SpecialChest) - Get(chestType).Count; }
    // Returns how many chests the player can still open for free or by watching an ad. After the player has used all of
    // these openings, all of them become available again at `LastOpenTime`.
    int GetRemainingFreeOpenings(ChestType type);
    static int GetFreeOpeningsPerDay(ChestType type);
    void UseFreeOpening(ChestType type);
    // Opens a chest and grants its content. The caller deducts the price.
    EquipmentSave& OpenChest(ChestType type);
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
};

// The player's draws on the banner of a hero, and the counters for guaranteed results.
class SBannerSave : public ChestSave {
public:
    int idHero = 0;
    // Number of failed confirmation rolls in a row. When the player draws an epic or better piece, a confirmation roll
    // decides whether the player receives this piece, see BannerDraw::PickRandomRarity(). Each failed roll increases
    // the chance that the next confirmation roll succeeds.
    int LastCountRandomOpen = 0;
    // Number of epic pieces since the player last drew a piece that only the banner contains. Each epic piece increases
    // the chance that the next epic piece is such a special piece.
    int LastCountRandomSOpen = 0;
    int CountSpecial = 0;  // number of draws since the player last drew the banner's hero
    int GachaStock = 0;    // number of heroes drawn in the current round
    int GachaNumber = 0;   // number of draws in the current round, which ends after `GachaHero_MaxOneDay` draws
    int Draws = 0;         // number of draws in the current event period
    FIELDS_AFTER(ChestSave, idHero, LastCountRandomOpen, LastCountRandomSOpen, CountSpecial, GachaStock, GachaNumber,
                 Draws)

    // Sets `LastOpenTime` to the end of the hero's time on the banner.
    void SetLastOpenTime();
    // Whether the player has seen this hero on the banner, and the banner ended after `time` or is still open.
    bool WasOpenAfter(DateTime time) const;
    void Open() {
        Count++;
        CountSpecial++;
        GachaNumber++;
        Draws++;
    }
    void SetSpecialCount(int drawsSinceBannerHero) { CountSpecial = drawsSinceBannerHero; }
    void ResetGachaNumber() { GachaNumber = 0; }
    void IncreaseGachaStock() { GachaStock++; }
    void ResetGachaStock() { GachaStock = 0; }
};

// A banner that the player has never seen is stored as null.
bool FromValue(const Value& value, SBannerSave& result);
Value ToValue(const SBannerSave& banner);

class SBannersSave : public BaseDataSave {
public:
    // The current banner. `Type` is None until the player first sees a banner.
    SBannerSave Banner;
    // Banners of earlier heroes, which may return.
    std::vector<SBannerSave> Others;
    FIELDS(Banner, Others)

    // Returns the counters for the hero on the banner. If the same hero returns for another period, resets the count
    // towards a guaranteed epic piece.
    SBannerSave& GetSBanner(int heroId);
    // Returns the hero with the most draws in the event period that began at `periodStart`. Returns nullopt if the
    // player has not seen a banner in this period.
    std::optional<int> FindHeroOfMostUsedBanner(DateTime periodStart) const;
    // Resets the number of draws for a new event period.
    void ResetDrawCounts();
    void Fix() override;

private:
    // Archives the counters of the previous hero, and restores the counters of this hero.
    void SwitchToHero(int heroId);
};

// The chest that contains heroes.
class HeroChestSave : public BaseDataSave {
public:
    int IdHero = 4;         // unused
    int Count = 0;          // number of openings in the current round
    DateTime LastOpenTime;  // end of the current round, despite its name
    FIELDS(IdHero, Count, LastOpenTime)

    // Opens `chestCount` chests and grants their content. The caller deducts the price.
    std::vector<LootData> Open(int chestCount);
    // Return the number of openings until an epic piece or a hero is guaranteed. 1 = the next opening.
    int GetOpeningsUntilGuaranteedEpic() const;
    int GetOpeningsUntilGuaranteedHero() const;
    // Returns the heroes that the chest can contain: first the banner's hero, then new heroes, then owned heroes that
    // need more copies.
    static std::vector<int> GetObtainableHeroes();
    // Starts a new round if the previous round has ended. Returns the end of the current round. A round takes several
    // days. A new round resets the number of openings, which counts towards a guaranteed hero.
    DateTime UpdateRoundEndTime();
    std::vector<StoredTimeReference> GetTimesToCorrect() override;

private:
    LootData DrawReward() const;
    static int PickRandomHeroId(const HeroChestEntity& chances);
};

namespace Save {
extern ChestsSave Chest;
extern SBannersSave SBanner;
extern HeroChestSave HeroChest;
}  // namespace Save
