// The runs of the Halloween, Christmas and new-hero events. They use the rules of campaign battles. In some events, the
// player fights with a trial hero until the first victory of the day.
#include "battle/campaign/MainGameManager.h"
#include "content/events/NewHero.h"
#include "content/seasonal/Christmas.h"
#include "framework/Constant.h"
#include "save/events/Christmas.h"
#include "save/events/NewHero.h"
#include "save/run/Zone.h"

namespace {
// A run of an event. Halloween uses this class directly. It is not saved, and does not change the saved campaign run.
class HolidayRun : public MainGameManager {
protected:
    // The trial hero, with stats for the chosen difficulty.
    struct TrialHeroWithStats {
        HeroType Type;
        const TryDifficultyEntity& Strength;
    };
    virtual std::optional<TrialHeroWithStats> FindTrialHeroWithStats() const { return {}; }

private:
    void OnWake() override {
        MainGameManager::OnWake();
        SavesRun = false;
        CanReplay = false;
        UltimateNeedsSupportAbility = false;  // each attack becomes an ultimate at its highest level
    }

    std::optional<HeroType> FindTrialHero() const override {
        const std::optional<TrialHeroWithStats> trialHero = FindTrialHeroWithStats();
        return trialHero ? std::optional(trialHero->Type) : std::nullopt;
    }

    void SetUpPlayer() override {
        player->StartNewLife();  // loads the stats and the figure of the player's hero
        player->Level = 0;
        player->Progress = 0;
        if (const auto trialHero = FindTrialHeroWithStats()) ReplacePlayerStats(trialHero->Strength);
        player->SetHp(player->MaxHp);
    }

    void ReplacePlayerStats(const TryDifficultyEntity& trialStats) {
        player->Dmg.Base = trialStats.DmgTryMode;
        player->MaxHp = trialStats.HpTryMode;
    }
};
COMPONENT(HolidayRun, MainGameManager);

// The player tries the Christmas hero.
class ChristmasRun : public HolidayRun {
    std::optional<TrialHeroWithStats> FindTrialHeroWithStats() const override {
        const bool hasWonToday = Save::Christmas.TrySantaClaus == 0;
        if (hasWonToday) return std::nullopt;
        return TrialHeroWithStats{.Type = HeroType(Constant::ChristmasTryHeroId),
                                  .Strength = Base::ChristmasMode[Live::Zone.Difficulty]};
    }
    void OnRunWon() override {
        Save::Christmas.TrySantaClaus = 0;
        Save::MarkRecordsChanged();
    }
};
COMPONENT(ChristmasRun, HolidayRun);

// The player tries the hero that is featured this week.
class NewHeroRun : public HolidayRun {
    std::optional<TrialHeroWithStats> FindTrialHeroWithStats() const override {
        const bool hasWonToday = Save::NewHeroMode.IsTriedFirstTimeInDay;
        if (hasWonToday) return std::nullopt;
        return TrialHeroWithStats{.Type = Utils::GetBannerHeroWeek(),
                                  .Strength = Base::NewHeroMode[Live::Zone.Difficulty]};
    }
    void OnRunWon() override {
        // The featured hero may have changed during the run.
        const bool isFeaturedHero = player->Skin == int(Utils::GetBannerHeroWeek());
        if (!isFeaturedHero) return;
        Save::NewHeroMode.IsTriedFirstTimeInDay = true;
        Save::MarkRecordsChanged();
    }
};
COMPONENT(NewHeroRun, HolidayRun);
}  // namespace
