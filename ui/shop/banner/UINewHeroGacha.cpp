// Announces the hero of the banner, and leads there.
#include "engine/device/Language.h"
#include "engine/screen/Image.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "save/RemoteConfig.h"
#include "save/events/NewHero.h"
#include "save/player/Chests.h"
#include "ui/menu/UIFixMenu.h"

namespace {
// That of the hero's event; for a player who has no such event, that of the banner itself.
TimeSpan TimeLeft() {
    DateTime now = UnbiasedTime::UtcNow(), end = Save::NewHeroMode.EndTime;
    return (end > now ? end : Save::RemoteConfig.NextDateTimeHeroBannerS()) - now;
}

class UINewHeroGacha : public UIBackableView {
public:
    Image* bannerNewHero = nullptr;
    Text *txtTitleHero = nullptr, *txtDesc = nullptr, *txtTime = nullptr;
    FIELDS_AFTER(UIBackableView, bannerNewHero, txtTitleHero, txtDesc, txtTime)
    ACTIONS(WatchNowOnClicked)

    // Not for a player who has never seen the banner.
    void Show() override {
        if (IsActive() || Save::SBanner.Banner.Type == ChestType::None) return;
        UIBackableView::Show();
        RunWhileOpen(Follow());
    }

    void WatchNowOnClicked() {
        Hide();
        GetPanel<UIFixMenu>().ChangeToBannerS();
    }

private:
    // Another hero may take his place while it is open.
    Routine Follow() {
        for (;; co_await Seconds(1)) {
            std::string id = std::to_string(Save::RemoteConfig.HeroBannerS());
            txtTitleHero->SetTerm("Hero_Name/" + id);
            txtDesc->SetTerm("Hero_Desc/" + id);
            bannerNewHero->SetPicture("SBanner/" + id);
            txtTime->SetText(Tr("Ends in") + "\n" +
                             TextMeshUtility::ChangeColor(MathExtension::Show(TimeLeft()), "#00ff00"));
        }
    }
};
COMPONENT(UINewHeroGacha, UIBackableView)
}  // namespace
