// The runs of the Halloween, Christmas and new-hero events. They use the rules of campaign battles. In some events, the
// player fights with a trial hero until the first victory of the day, and then with their own hero.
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
    void SetUpPlayer() override {
        player->StartNewLife();  // loads the stats and the figure of the player's hero
        player->Level = 0;
        player->Progress = 0;
        player->SetHp(player->MaxHp);
    }

private:
    void OnWake() override {
        MainGameManager::OnWake();
        SavesRun = false;
        CanReplay = false;
        UltimateNeedsSupportAbility = false;  // each attack becomes an ultimate at its highest level
    }

    std::optional<HeroType> FindTrialHero() const override { return std::nullopt; }
};
COMPONENT(HolidayRun, MainGameManager);

// A run with a trial hero. The stats of this hero depend on the difficulty, and not on the player's gear.
class TrialHeroRun : public HolidayRun {
protected:
    virtual bool HasWonToday() const = 0;
    virtual HeroType GetTrialHero() const = 0;
    virtual const TryDifficultyEntity& GetTrialHeroStats() const = 0;

private:
    std::optional<HeroType> FindTrialHero() const override {
        return HasWonToday() ? std::nullopt : std::optional(GetTrialHero());
    }

    void SetUpPlayer() override {
        HolidayRun::SetUpPlayer();
        if (HasWonToday()) return;
        player->Dmg.Base = GetTrialHeroStats().DmgTryMode;
        player->MaxHp = GetTrialHeroStats().HpTryMode;
        player->SetHp(player->MaxHp);
    }
};

class ChristmasRun : public TrialHeroRun {
    bool HasWonToday() const override { return Save::Christmas.TrySantaClaus == 0; }  // 1 = not yet
    HeroType GetTrialHero() const override { return HeroType(Constant::ChristmasTryHeroId); }
    const TryDifficultyEntity& GetTrialHeroStats() const override { return Base::ChristmasMode[Live::Zone.Difficulty]; }

    void OnRunWon() override {
        Save::Christmas.TrySantaClaus = 0;
        Save::MarkRecordsChanged();
    }
};
COMPONENT(ChristmasRun, HolidayRun);

// The player tries the hero that is featured this week.
class NewHeroRun : public TrialHeroRun {
    bool HasWonToday() const override { return Save::NewHeroMode.IsTriedFirstTimeInDay; }
    HeroType GetTrialHero() const override { return Utils::GetBannerHeroWeek(); }
    const TryDifficultyEntity& GetTrialHeroStats() const override { return Base::NewHeroMode[Live::Zone.Difficulty]; }

    void OnRunWon() override {
        // The featured hero may have changed during the run.
        const bool isFeaturedHero = player->Skin == int(GetTrialHero());
        if (!isFeaturedHero) return;
        Save::NewHeroMode.IsTriedFirstTimeInDay = true;
        Save::MarkRecordsChanged();
    }
};
COMPONENT(NewHeroRun, HolidayRun);
}  // namespace
