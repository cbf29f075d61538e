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
    // A hero that the player can use during the run, with stats for the chosen difficulty.
    struct LentHero {
        HeroType Type;
        const TryDifficultyEntity& Strength;
    };
    virtual std::optional<LentHero> GetLentHero() const { return {}; }

private:
    void OnWake() override {
        MainGameManager::OnWake();
        SavesRun = false;
        CanReplay = false;
        UltimateNeedsSupportAbility = false;
    }

    std::optional<HeroType> FindTrialHero() const override {
        const std::optional<LentHero> lentHero = GetLentHero();
        return lentHero ? std::optional(lentHero->Type) : std::nullopt;
    }

    void SetUpPlayer() override {
        player->Set();
        player->Level = 0;
        player->Progress = 0;
        const std::optional<LentHero> lentHero = GetLentHero();
        if (lentHero) {
            player->Dmg.Base = lentHero->Strength.DmgTryMode;
            player->MaxHp = lentHero->Strength.HpTryMode;
        }
        player->SetHp(player->MaxHp);
    }
};
COMPONENT(HolidayRun, MainGameManager);

// Lends the Christmas hero to the player until the first victory of the day.
class ChristmasRun : public HolidayRun {
    std::optional<LentHero> GetLentHero() const override {
        const bool isHeroAvailable = Save::Christmas.TrySantaClaus == 1;
        if (!isHeroAvailable) return std::nullopt;
        return LentHero{.Type = HeroType(Constant::ChristmasTryHeroId),
                        .Strength = Base::ChristmasMode[Live::Zone.Difficulty]};
    }
    void OnRunWon() override {
        Save::Christmas.TrySantaClaus = 0;
        Save::MarkRecordsChanged();
    }
};
COMPONENT(ChristmasRun, HolidayRun);

// Lends the hero that is featured this week to the player until the first victory of the day.
class NewHeroRun : public HolidayRun {
    std::optional<LentHero> GetLentHero() const override {
        const bool hasWonToday = Save::NewHeroMode.IsTriedFirstTimeInDay;
        if (hasWonToday) return std::nullopt;
        return LentHero{.Type = Utils::GetBannerHeroWeek(), .Strength = Base::NewHeroMode[Live::Zone.Difficulty]};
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
