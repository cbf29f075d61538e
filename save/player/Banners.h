#pragma once
#include <optional>

#include "content/progression/Chest.h"
#include "engine/base/DateTime.h"
#include "save/Record.h"

// The player's draws on the banner of a hero. Most counters make a rare result more likely or guarantee it.
class SBannerSave {
public:
    ChestType Type = ChestType::None;  // None until the player first sees this banner, then BannerS
    int idHero = 0;
    DateTime EndTime;  // end of the hero's time on the banner

    int DrawsSinceEpic = 0;        // towards the guaranteed epic piece
    int DrawsSinceBannerHero = 0;  // towards the guaranteed hero
    // Number of failed confirmation rolls in a row. When the player draws an epic or better piece, a confirmation roll
    // decides whether the player receives this piece, see BannerDraw::PickRandomRarity(). Each failed roll increases
    // the chance that the next confirmation roll succeeds.
    int FailedEpicRolls = 0;
    // Number of epic pieces since the player last drew a piece that only the banner contains. Each epic piece increases
    // the chance that the next epic piece is such a special piece.
    int EpicsSinceExclusive = 0;
    // A round ends after `GachaHero_MaxOneDay` draws, and limits the number of heroes that are drawn by chance.
    int DrawsInRound = 0;
    int HeroesInRound = 0;
    int DrawsInPeriod = 0;  // draws in the current event period
    int CountAds = 0;       // unused
    FIELDS(Type, StoredAs("LastOpenTime") = EndTime, StoredAs("Count") = DrawsSinceEpic, CountAds, idHero,
           StoredAs("LastCountRandomOpen") = FailedEpicRolls, StoredAs("LastCountRandomSOpen") = EpicsSinceExclusive,
           StoredAs("CountSpecial") = DrawsSinceBannerHero, StoredAs("GachaStock") = HeroesInRound,
           StoredAs("GachaNumber") = DrawsInRound, StoredAs("Draws") = DrawsInPeriod)

    // Increases all counters of draws.
    void Open() {
        DrawsSinceEpic++;
        DrawsSinceBannerHero++;
        DrawsInRound++;
        DrawsInPeriod++;
    }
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
