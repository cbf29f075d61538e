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
#include "save/MissionManager.h"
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

const char* GetLevelIcon(const LevelEntity& level, bool isZoneDone) {
    if (isZoneDone) return "Level/Done";
    return level.Mission.Type == MissionType::KillBoss ? "Level/Boss" : "Level/Open";
}
}  // namespace

void UIMainMenu::OnWake() {
    Listen(On::LanguageChanged, &UIMainMenu::OnTurned);
    Listen(On::SetSkin, &UIMainMenu::ShowHero);
}

// Adds a page for each zone, and a last page that announces more zones.
void UIMainMenu::CreateLandmarks() {
    for (int zone = 0; zone <= Constant::MaxZone; zone++) {
        auto* image = Pool::Spawn<Image>(*landmark, *viewPort);
        image->SetPicture("Landmark/" + (zone < Constant::MaxZone ? std::to_string(zone) : "Soon"));
        image->Grey = zone > Save::User.GetNextZone();
    }
}

void UIMainMenu::Show() {
    if (viewPort->Children().empty()) CreateLandmarks();
    ShowHero(Save::Hero.Skin);
    amountEnergyCostTxt->SetText("-" + std::to_string(Tuning().EnergySystem_EnergyPerPlay));
    UIBackableView::Show();
    for (auto* button : content->FindComponentsInChildren<UIBaseButtonMainMenu>()) button->CheckShowButton();
    SelectLastPlayableZone(0);
    // When the menu opens, the next button does not lead to the last page, which only announces more zones.
    nextButton->SetActive(current < Constant::MaxZone - 1);
    // The panel that announces a new zone would cover the animation.
    if (GameManager::JustWonZone == current - 1 && !UIUnlock::HasUnannouncedZone()) Run(ScrollToNewZone());
}

// Scrolls from the zone that was just completed to the next zone.
Routine UIMainMenu::ScrollToNewZone() {
    magneticScroll->ShowPage(current - 1, 0);
    co_await Seconds(.4);
    magneticScroll->ShowPage(current, .8f);
}

void UIMainMenu::SelectLastPlayableZone(float animationDuration) {
    SelectZone(std::min(Save::User.GetNextZone(), Constant::MaxZone - 1), animationDuration);
}

void UIMainMenu::SelectZone(int zoneIndex, float animationDuration) {
    current = std::clamp(zoneIndex, 0, Constant::MaxZone);
    bool isComingSoon = current == Constant::MaxZone;
    magneticScroll->ShowPage(current, animationDuration);
    txtName->SetText(isComingSoon ? Tr("Coming_Soon")
                                  : std::to_string(current + 1) + ". " + Tr("Zone_Name/" + std::to_string(current)));
    prevButton->SetActive(current > 0);
    nextButton->SetActive(!isComingSoon);
    bool isPlayable = !isComingSoon && current <= Save::User.GetNextZone();
    btns->SetActive(isPlayable);
    txt->Owner().SetActive(!isPlayable && !isComingSoon);
    txt->SetText(Tr("Complete Zone To Unlock") + " " + std::to_string(current));
    levels->SetActive(!isComingSoon);
    boss->Owner().SetActive(!isComingSoon);
    if (!isComingSoon) ShowZone(Base::Zone[current], animationDuration);
}

// Shows the background and the boss of a zone, and an icon for each of its levels.
void UIMainMenu::ShowZone(const ZoneEntity& zone, float fadeDuration) {
    FadeToBackground(Base::BackgroundMap[zone.Id].MapId, fadeDuration);
    auto* figure = Figure::Find("Enemy/" + std::to_string(zone.GetBossId()));
    if (boss->puppet != figure) {
        boss->puppet = figure;
        boss->Play("Appear");
    }
    boss->Tint = zone.Id <= Save::User.GetNextZone() ? Lit : Shadow;
    bool isDone = Save::User.HasCompletedZone(zone.Id);
    FillRows(*levels, *level, zone.Level,
             [&](Image& icon, const LevelEntity& row) { icon.SetPicture(GetLevelIcon(row, isDone)); });
}

void UIMainMenu::FadeToBackground(int mapId, float fadeDuration) {
    std::vector<Box*> backgrounds;
    std::vector<float> previousAlphas;
    for (auto& land : lands->Children()) {
        backgrounds.push_back(land->GetComponent<Box>());
        previousAlphas.push_back(backgrounds.back()->Alpha);
    }
    backgroundFade.Stop();
    backgroundFade = Animate(Owner(), {.Seconds = fadeDuration}, [mapId, backgrounds, previousAlphas](float t) {
        for (int i = 0; i < int(backgrounds.size()); i++) {
            backgrounds[i]->Alpha = Lerp(previousAlphas[i], i == mapId ? 1.f : 0.f, t);
            backgrounds[i]->Owner().SetActive(backgrounds[i]->Alpha > 0);
        }
    });
}

void UIMainMenu::Play() {
    if (Save::Zone.HasCompletedLevel()) return MenuGameScene::S()->OfferToContinueRun();
    CurrencyData price{CurrencyType::Energy, Tuning().EnergySystem_EnergyPerPlay};
    if (!Save::User.HasCurrency(price)) return UISceneLoader::S().LoadUI(UISceneLoader::EnergyPopupShopUI);
    Pay(price);
    Save::Zone.SetZone(current);
    Save::Zone.Energy = price.Value;
    Save::Zone.Save();
    Live::Zone.SetData(Save::Zone);
    MissionManager::AddPlayBattleMission();
    MenuGameScene::S()->ContinueRun();
}

bool UIMainMenu::AndroidBackClick() {
    GetPanel<UIConfirm>().OnShow(ConfirmType::NoYes, "Are_You_Sure_Title", "Close_Game_Confirm", true,
                                 [] { App::Quit(); }, {});
    return false;
}

COMPONENT(UIMainMenu, UIBackableView)
