#include "battle/campaign/MainGameManager.h"
#include "content/events/NewHero.h"
#include "content/seasonal/Christmas.h"
#include "framework/Constant.h"
#include "save/events/Christmas.h"
#include "save/events/NewHero.h"
#include "save/run/Zone.h"

// The runs of the Halloween, Christmas and new hero events. They use the rules of campaign battles.
namespace {
// A run that is not saved and does not change the saved campaign run.
class HolidayRun : public MainGameManager {
protected:
    // A hero that the player can try during the run, with stats for the chosen difficulty.
    struct TrialHero {
        HeroType Type;
        const TryDifficultyEntity& Strength;
    };
    virtual std::optional<TrialHero> FindTrialHeroWithStats() const { return {}; }

private:
    void OnWake() override {
        MainGameManager::OnWake();
        SavesRun = false;
        CanReplay = false;
        UltimateNeedsSupportAbility = false;
    }

    std::optional<HeroType> FindTrialHero() const override {
        const std::optional<TrialHero> trialHero = FindTrialHeroWithStats();
        return trialHero ? std::optional(trialHero->Type) : std::nullopt;
    }

    void SetUpPlayer() override {
        LoadPlayerStats();
        player->Level = 0;
        player->Progress = 0;
        if (auto trialHero = FindTrialHeroWithStats()) ReplacePlayerStats(trialHero->Strength);
        player->SetHp(player->MaxHp);
    }

    // Also loads the figure of the player's hero.
    void LoadPlayerStats() { player->Set(); }

    void ReplacePlayerStats(const TryDifficultyEntity& trialStats) {
        player->Dmg.Base = trialStats.DmgTryMode;
        player->MaxHp = trialStats.HpTryMode;
    }
};
COMPONENT(HolidayRun, MainGameManager);

// The player can try the Christmas hero until the first victory of the day.
class ChristmasRun : public HolidayRun {
    std::optional<TrialHero> FindTrialHeroWithStats() const override {
        const bool isHeroAvailable = Save::Christmas.TrySantaClaus == 1;
        if (!isHeroAvailable) return std::nullopt;
        return TrialHero{.Type = HeroType(Constant::ChristmasTryHeroId),
                         .Strength = Base::ChristmasMode[Live::Zone.Difficulty]};
    }
    void OnRunWon() override {
        Save::Christmas.TrySantaClaus = 0;
        Save::MarkRecordsChanged();
    }
};
COMPONENT(ChristmasRun, HolidayRun);

// The player can try the hero that is featured this week until the first victory of the day.
class NewHeroRun : public HolidayRun {
    std::optional<TrialHero> FindTrialHeroWithStats() const override {
        const bool hasWonToday = Save::NewHeroMode.IsTriedFirstTimeInDay;
        if (hasWonToday) return std::nullopt;
        return TrialHero{.Type = Utils::GetBannerHeroWeek(), .Strength = Base::NewHeroMode[Live::Zone.Difficulty]};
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
