// The Battle tab. The player scrolls through pages with the zones of the campaign. The last page announces more zones.
#include "ui/menu/UIMainMenu.h"

#include "content/Settings.h"
#include "engine/App.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Image.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "framework/GameManager.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/rewards/Pay.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/menu/UIBaseButtonMainMenu.h"
#include "ui/menu/UIUnlock.h"

namespace {
constexpr Color Lit{1, 1, 1, 1};
constexpr Color Shadow{.1f, .06f, .22f, 1};  // tint of a boss whose zone cannot be played yet
constexpr float NoAnimation = 0;             // duration

constexpr int ComingSoonPage = Constant::MaxZone;  // index of the page behind those of all zones
constexpr int LastZone = Constant::MaxZone - 1;

const char* GetLevelIcon(const LevelEntity& level, bool isZoneCompleted) {
    if (isZoneCompleted) return "Level/Done";
    return level.Mission.Type == MissionType::KillBoss ? "Level/Boss" : "Level/Open";
}

// A background that fades from one opacity to another.
struct FadingBackground {
    Box* View;
    float StartOpacity, TargetOpacity;

    void ApplyProgress(float progress) const {
        View->Alpha = Lerp(StartOpacity, TargetOpacity, progress);
        View->Owner().SetActive(View->Alpha > 0);
    }
};
}  // namespace

void UIMainMenu::OnWake() {
    Listen(On::LanguageChanged, &UIMainMenu::OnTurned);
    Listen(On::SetSkin, &UIMainMenu::ShowHero);
}

void UIMainMenu::CreateLandmarks() {
    for (int page = 0; page <= ComingSoonPage; page++) {
        auto* image = Pool::Spawn<Image>(*landmark, *viewPort);
        image->SetPicture("Landmark/" + (page == ComingSoonPage ? "Soon" : std::to_string(page)));
        image->Grey = page > Save::User.GetNextZone();
    }
}

void UIMainMenu::Show() {
    const uint64_t energyPrice = Tuning().EnergySystem_EnergyPerPlay;
    if (viewPort->Children().empty()) CreateLandmarks();
    ShowHero(Save::Hero.Skin);
    amountEnergyCostTxt->SetText("-" + std::to_string(energyPrice));
    UIBackableView::Show();
    UpdateFeatureButtons();
    SelectLastPlayableZone(NoAnimation);
    // At first, nothing should point to the page that announces more zones. SelectZone() shows the button again as soon
    // as the player scrolls.
    nextButton->SetActive(selectedZone < LastZone);
    const bool hasJustUnlockedZone = GameManager::JustWonZone == selectedZone - 1;
    const bool willPanelCoverAnimation = UIUnlock::HasNewZoneToAnnounce();
    if (hasJustUnlockedZone && !willPanelCoverAnimation) Run(ScrollToNewZone());
}

void UIMainMenu::UpdateFeatureButtons() {
    for (auto* button : content->FindComponentsInChildren<UIBaseButtonMainMenu>()) button->CheckShowButton();
}

// Scrolls from the zone that was just completed to the next zone.
Routine UIMainMenu::ScrollToNewZone() {
    constexpr double delay = .4;           // seconds
    constexpr float scrollDuration = .8f;  // seconds
    magneticScroll->ShowPage(selectedZone - 1, NoAnimation);
    co_await Seconds(delay);
    magneticScroll->ShowPage(selectedZone, scrollDuration);
}

void UIMainMenu::SelectLastPlayableZone(float animationDuration) {
    SelectZone(std::min(Save::User.GetNextZone(), LastZone), animationDuration);
}

void UIMainMenu::SelectZone(int zoneIndex, float animationDuration) {
    selectedZone = std::clamp(zoneIndex, 0, ComingSoonPage);
    const bool isComingSoon = selectedZone == ComingSoonPage;
    magneticScroll->ShowPage(selectedZone, animationDuration);
    prevButton->SetActive(selectedZone > 0);
    nextButton->SetActive(!isComingSoon);
    levels->SetActive(!isComingSoon);
    boss->Owner().SetActive(!isComingSoon);
    ShowPlayButtonOrUnlockHint();
    if (isComingSoon) txtName->SetText(Tr("Coming_Soon"));
    else ShowZone(Base::Zone[selectedZone], animationDuration);
}

// Shows the Play button if the selected zone is unlocked, or otherwise how to unlock it.
void UIMainMenu::ShowPlayButtonOrUnlockHint() {
    const bool isZone = selectedZone != ComingSoonPage;
    const bool isUnlocked = selectedZone <= Save::User.GetNextZone();
    btns->SetActive(isZone && isUnlocked);
    txt->Owner().SetActive(isZone && !isUnlocked);
    txt->SetText(Tr("Complete Zone To Unlock") + " " + std::to_string(selectedZone));
}

// Shows the name, the background and the boss of a zone, and an icon for each of its levels.
void UIMainMenu::ShowZone(const ZoneEntity& zone, float fadeDuration) {
    txtName->SetText(std::to_string(zone.Id + 1) + ". " + Tr("Zone_Name/" + std::to_string(zone.Id)));
    FadeToMapBackground(Base::BackgroundMap[zone.Id].MapId, fadeDuration);
    ShowBoss(zone);
    const bool isCompleted = Save::User.HasCompletedZone(zone.Id);
    FillRows(*levels, *level, zone.Level, [isCompleted](Image& icon, const LevelEntity& levelEntity) {
        icon.SetPicture(GetLevelIcon(levelEntity, isCompleted));
    });
}

void UIMainMenu::ShowBoss(const ZoneEntity& zone) {
    const Figure* figure = Figure::Find("Enemy/" + std::to_string(zone.GetBossId()));
    const bool isUnlocked = zone.Id <= Save::User.GetNextZone();
    boss->Tint = isUnlocked ? Lit : Shadow;
    if (boss->puppet == figure) return;
    boss->puppet = figure;
    bossAnimation.Kill();
    Run(bossAnimation, AnimateBoss());
}

Routine UIMainMenu::AnimateBoss() {
    co_await boss->Play("Appear");
    boss->PlayLooping("Threaten");
}

void UIMainMenu::FadeToMapBackground(int mapId, float fadeDuration) {
    const auto& mapBackgrounds = lands->Children();
    std::vector<FadingBackground> backgrounds;
    for (int id = 0; id < int(mapBackgrounds.size()); id++) {
        Box* background = mapBackgrounds[id]->GetComponent<Box>();
        const float targetOpacity = id == mapId ? 1 : 0;
        backgrounds.push_back({background, background->Alpha, targetOpacity});
    }
    backgroundFade.Stop();
    backgroundFade = Animate(Owner(), {.Seconds = fadeDuration}, [backgrounds](float progress) {
        for (const FadingBackground& background : backgrounds) background.ApplyProgress(progress);
    });
}

void UIMainMenu::Play() {
    const CurrencyData price{CurrencyType::Energy, Tuning().EnergySystem_EnergyPerPlay};
    if (Save::Zone.HasCompletedAnyLevel()) GetMenuScene()->OfferToContinueRun();
    else if (Save::User.HasCurrency(price)) StartRun(price);
    else OpenPanel(UISceneLoader::EnergyPopupShopUI);
}

void UIMainMenu::StartRun(const CurrencyData& energyCost) {
    Pay(energyCost);
    Save::Zone.SetZone(selectedZone);
    Save::Zone.StartPaidRun(energyCost.Value);
    Live::Zone.SetData(Save::Zone);
    GetMenuScene()->ContinueRun();
}

bool UIMainMenu::AndroidBackClick() {
    GetPanel<UIConfirm>().Ask(GreenYesButton, "Are_You_Sure_Title", "Close_Game_Confirm", [] { App::Quit(); });
    return false;
}

COMPONENT(UIMainMenu, UIBackableView);
