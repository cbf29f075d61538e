#pragma once
#include <optional>

#include "save/player/Chests.h"

// The player's draws on the banner of a hero. Most counters make a rare result more likely or guarantee it. In this
// class, `Type` is None until the player first sees the banner, `LastOpenTime` is the end of the hero's time on the
// banner, `Count` is the number of draws since the last epic piece, and `CountAds` is not used.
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
    // A round ends after `GachaHero_MaxOneDay` draws, and limits the number of heroes that are drawn by chance.
    int GachaStock = 0;     // number of heroes in the current round
    int GachaNumber = 0;    // number of draws in the current round
    int DrawsInPeriod = 0;  // number of draws in the current event period
    FIELDS_AFTER(ChestSave, idHero, LastCountRandomOpen, LastCountRandomSOpen, CountSpecial, GachaStock, GachaNumber,
                 StoredAs("Draws") = DrawsInPeriod)

    // Sets `LastOpenTime` to the end of the hero's time on the banner.
    void SetLastOpenTime();
    // Increases all counters of draws.
    void Open() {
        Count++;
        CountSpecial++;
        GachaNumber++;
        DrawsInPeriod++;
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

    // Switches to the banner of this hero if necessary, and updates its end. If the same hero returns for another
    // period, resets the count towards a guaranteed epic piece.
    void UpdateBanner(int heroId);
    // Calls UpdateBanner() and returns the current banner.
    SBannerSave& GetSBanner(int heroId) {
        UpdateBanner(heroId);
        return Banner;
    }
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

namespace Save {
extern SBannersSave SBanner;
}  // namespace Save
