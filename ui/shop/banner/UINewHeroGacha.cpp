// Announces the hero who is featured on the shop's banner, with a button that opens the banner.
#include "engine/device/Language.h"
#include "engine/screen/Image.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "save/RemoteConfig.h"
#include "save/events/NewHero.h"
#include "save/player/Banners.h"
#include "ui/menu/UIFixMenu.h"

namespace {
// Returns the remaining time of the featured hero's event. If this event is not active, returns the remaining time of
// the banner.
TimeSpan GetTimeLeft() {
    const DateTime now = UnbiasedTime::UtcNow();
    const DateTime eventEnd = Save::NewHeroMode.EndTime;
    const bool isEventActive = eventEnd > now;
    const DateTime end = isEventActive ? eventEnd : Save::RemoteConfig.NextDateTimeHeroBannerS();
    return end - now;
}

class UINewHeroGacha : public UIBackableView {
public:
    Image* bannerNewHero = nullptr;
    Text *txtTitleHero = nullptr, *txtDesc = nullptr, *txtTime = nullptr;
    FIELDS_AFTER(UIBackableView, bannerNewHero, txtTitleHero, txtDesc, txtTime)
    ACTIONS(WatchNowOnClicked)

    // Shows the panel. Does nothing if the player has never seen the shop's banner.
    void Show() override {
        const bool hasSeenBanner = Save::SBanner.Banner.Type != ChestType::None;
        if (IsActive() || !hasSeenBanner) return;
        UIBackableView::Show();
        RunWhileOpen(UpdateEverySecond());
    }

    void WatchNowOnClicked() {
        Hide();
        GetPanel<UIFixMenu>().ChangeToBannerS();
    }

private:
    // Updates every second, because the featured hero may change while the panel is open.
    Routine UpdateEverySecond() {
        while (true) {
            ShowFeaturedHero();
            ShowTimeLeft();
            co_await Seconds(1);
        }
    }

    void ShowFeaturedHero() {
        const std::string heroId = std::to_string(Save::RemoteConfig.HeroBannerS());
        txtTitleHero->SetTerm("Hero_Name/" + heroId);
        txtDesc->SetTerm("Hero_Desc/" + heroId);
        bannerNewHero->SetPicture("SBanner/" + heroId);
    }

    void ShowTimeLeft() {
        constexpr const char* green = "#00ff00";
        const std::string timeLeft = MathExtension::Show(GetTimeLeft());
        txtTime->SetText(Tr("Ends in") + "\n" + TextMeshUtility::ChangeColor(timeLeft, green));
    }
};
COMPONENT(UINewHeroGacha, UIBackableView);
}  // namespace
