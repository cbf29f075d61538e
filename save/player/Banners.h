#pragma once
#include <optional>

#include "content/progression/Banner.h"
#include "save/player/Chests.h"

// The player's draws on the banner of a hero. Most counters make a rare result more likely or guarantee it.
//
// The stored names of the members say little, so code uses the functions below them.
class SBannerSave : public ChestSave {
public:
    int idHero = 0;
    int LastCountRandomOpen = 0;
    int LastCountRandomSOpen = 0;
    int CountSpecial = 0;
    int GachaStock = 0;
    int GachaNumber = 0;
    int DrawsInEvent = 0;  // number of draws in the current period of the new-hero event
    FIELDS_AFTER(ChestSave, idHero, LastCountRandomOpen, LastCountRandomSOpen, CountSpecial, GachaStock, GachaNumber,
                 StoredAs("Draws") = DrawsInEvent)

    // Whether the player has ever seen this banner.
    bool WasSeen() const { return Type != ChestType::None; }
    // The end of the period in which the shop shows the hero.
    DateTime ShownUntil() const { return LastOpenTime; }

    int DrawsSinceEpic() const { return Count; }
    int DrawsSinceBannerHero() const { return CountSpecial; }
    // A round ends after `GachaHero_MaxOneDay` draws, and limits the number of heroes that are drawn by chance.
    int DrawsInRound() const { return GachaNumber; }
    int HeroesInRound() const { return GachaStock; }

    // Decides at random whether the player keeps a drawn epic piece. Each failed roll increases the chance of the next.
    bool RollEpicConfirmation() { return RollGrowingChance(Base::RandomCollection, LastCountRandomOpen); }
    // Decides at random whether an epic piece is one that only the banner contains. Each failed roll increases the
    // chance of the next.
    bool RollExclusivePiece() { return RollGrowingChance(Base::RandomSCollection, LastCountRandomSOpen); }

    void CountDraw() {
        Count++;
        CountSpecial++;
        GachaNumber++;
        DrawsInEvent++;
    }
    void CountHero() { GachaStock++; }
    void StartNewRound() { GachaNumber = GachaStock = 0; }
    void ResetDrawsSinceEpic() { Count = 0; }
    void ResetDrawsSinceBannerHero() { CountSpecial = 0; }
    // Assigns the counters to a hero. From now on, WasSeen() returns true.
    void SetHero(int heroId) {
        idHero = heroId;
        Type = ChestType::BannerS;
    }
    // Updates ShownUntil() from the remote configuration.
    void UpdateShownUntil();

    // Established names of these functions.
    void Open() { CountDraw(); }
    void SetSpecialCount(int drawsSinceBannerHero) { CountSpecial = drawsSinceBannerHero; }
    void IncreaseGachaStock() { CountHero(); }
    void ResetGachaNumber() { GachaNumber = 0; }
    void ResetGachaStock() { GachaStock = 0; }
    void SetLastOpenTime() { UpdateShownUntil(); }
};

using BannerCounters = SBannerSave;

// A banner that the player has never seen is stored as null.
bool FromValue(const Value& value, SBannerSave& result);
Value ToValue(const SBannerSave& banner);

class SBannersSave : public BaseDataSave {
public:
    // The current banner. WasSeen() returns false until the player first sees a banner.
    SBannerSave Banner;
    // Banners of earlier heroes, which may return.
    std::vector<SBannerSave> EarlierBanners;
    FIELDS(Banner, StoredAs("Others") = EarlierBanners)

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
    void BringUpToDate() override;

private:
    // Archives the counters of the previous hero, and restores the counters of this hero.
    void SwitchToHero(int heroId);
};

namespace Save {
extern SBannersSave SBanner;
}  // namespace Save
