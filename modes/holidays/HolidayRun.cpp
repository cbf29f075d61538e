// The runs of Halloween, Christmas and the new hero's trial: the campaign's battle, bought with a ticket.
#include "battle/campaign/MainGameManager.h"
#include "content/events/NewHero.h"
#include "content/seasonal/Christmas.h"
#include "framework/Constant.h"
#include "save/events/Christmas.h"
#include "save/events/NewHero.h"
#include "save/run/Zone.h"

namespace {
// Begins from nothing and leaves nothing but its gains: a run of the campaign that waits goes on as it was.
class HolidayRun : public MainGameManager {
protected:
    // A hero to try, as strong as the difficulty asks for.
    struct Loan {
        HeroType Who;
        const TryDifficultyEntity& Strength;
    };
    virtual std::optional<Loan> Lends() const { return {}; }

private:
    void OnWake() override {
        MainGameManager::OnWake();
        SavesRun = false;
        CanReplay = false;
        UltimateNeedsSupporter = false;
    }

    std::optional<HeroType> FindLentHero() const override {
        if (auto loan = Lends()) return loan->Who;
        return {};
    }

    void SetUpPlayer() override {
        player->Set();
        player->Level = 0;
        player->Progress = 0;
        if (auto loan = Lends()) {
            player->Dmg.Base = loan->Strength.DmgTryMode;
            player->MaxHp = loan->Strength.HpTryMode;
        }
        player->SetHp(player->MaxHp);
    }
};
COMPONENT(HolidayRun, MainGameManager)

// Lends the hero of the holiday until a run of the day has been won.
class ChristmasRun : public HolidayRun {
    std::optional<Loan> Lends() const override {
        if (Save::Christmas.TrySantaClaus != 1) return {};
        return Loan{HeroType(Constant::ChristmasTryHeroId), Base::ChristmasMode[Live::Zone.Difficulty]};
    }
    void OnRunWon() override {
        Save::Christmas.TrySantaClaus = 0;
        Save::MarkChanged();
    }
};
COMPONENT(ChristmasRun, HolidayRun)

// The same with the hero of the week's banner.
class NewHeroRun : public HolidayRun {
    std::optional<Loan> Lends() const override {
        if (Save::NewHeroMode.IsTriedFirstTimeInDay) return {};
        return Loan{Utils::GetBannerHeroWeek(), Base::NewHeroMode[Live::Zone.Difficulty]};
    }
    void OnRunWon() override {
        bool isTodays = player->Skin == int(Utils::GetBannerHeroWeek());  // the next one may have come meanwhile
        if (!isTodays) return;
        Save::NewHeroMode.IsTriedFirstTimeInDay = true;
        Save::MarkChanged();
    }
};
COMPONENT(NewHeroRun, HolidayRun)
}  // namespace
