#pragma once
#include "content/battle/Zone.h"
#include "engine/device/Language.h"
#include "engine/screen/Image.h"
#include "engine/screen/Scroll.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"
#include "engine/world/Template.h"
#include "framework/Constant.h"
#include "panels/UIView.h"

// The Battle tab. It shows one zone of the campaign at a time, the button that starts it, and buttons for other
// features.
class UIMainMenu : public UIBackableView {
public:
    Object* lands = nullptr;                   // backgrounds of the maps, in the order of the map IDs
    MagneticScroll* magneticScroll = nullptr;  // has a page for each zone
    Object* viewPort = nullptr;                // contains the pages, which show the places of the zones
    const Template* landmark = nullptr;        // template of a page
    Puppet *hero = nullptr, *boss = nullptr;
    Text* txtName = nullptr;          // name of the zone
    Text* txt = nullptr;              // how to unlock the zone
    Object* levels = nullptr;         // contains an icon for each level of the zone
    const Template* level = nullptr;  // template of such an icon
    Object *prevButton = nullptr, *nextButton = nullptr;
    Object* btns = nullptr;               // button that starts a run; visible for zones that can be played
    Text* amountEnergyCostTxt = nullptr;  // price of a run
    FIELDS_AFTER(UIBackableView, lands, magneticScroll, viewPort, landmark, level, hero, boss, txtName, txt, levels,
                 prevButton, nextButton, btns, amountEnergyCostTxt)
    ACTIONS(Next, Previous, Play, OnTurned)

    void Show() override;
    bool AndroidBackClick() override;
    // Selects the last zone that can be played.
    void SelectLastPlayableZone(float animationDuration = .3f);
    void Next() { SelectPage(selectedPage + 1); }
    void Previous() { SelectPage(selectedPage - 1); }
    // Selects the page to which the player has scrolled.
    void SelectVisiblePage() { SelectPage(magneticScroll->GetPageIndex()); }
    void OnTurned() { SelectVisiblePage(); }
    // Spends energy and starts the selected zone. If there is an unfinished run, asks whether to continue it instead.
    // Without enough energy, opens the pop-up that sells energy.
    void Play();

protected:
    void OnWake() override;

private:
    static constexpr int ComingSoonPage = Constant::MaxZone;  // index of the page behind those of all zones

    void CreatePlacesInSight();
    void CreatePlace(int page);
    Color GetHorizonColor(int zoneId) const;
    Object& PlayButton() const { return *btns; }
    Text& UnlockHint() const { return *txt; }

    void ShowPriceOfRun();
    void AnimateNewlyUnlockedZone();
    Routine ScrollToNewZone();
    void ShowHero(int heroId) { hero->puppet = Figure::Find("Attacker/" + std::to_string(heroId)); }
    void SelectPage(int page, float animationDuration = .3f);
    void ShowPlayButtonOrUnlockHint();
    void ShowZone(const ZoneEntity& zone, float fadeDuration);
    void ShowBoss(const ZoneEntity& zone);
    Routine AnimateBoss();
    // Fades to the background of a map.
    void FadeToMapBackground(int mapId, float fadeDuration);

    Tween backgroundFade;
    RoutineHandle bossAnimation;
    int selectedPage = 0;  // the ID of the selected zone, or ComingSoonPage
};
