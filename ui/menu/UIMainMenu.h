#pragma once
#include "content/battle/Zone.h"
#include "engine/device/Language.h"
#include "engine/screen/Image.h"
#include "engine/screen/Scroll.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"
#include "engine/world/Template.h"
#include "panels/UIView.h"

// The Battle tab: one zone of the campaign at a time, the way into it, and buttons to all that stands beside it.
class UIMainMenu : public UIBackableView {
public:
    Object* lands = nullptr;  // its children are the backgrounds of the maps, by their IDs
    MagneticScroll* magneticScroll = nullptr;
    Object* viewPort = nullptr;  // a landmark for each zone
    const Template *landmark = nullptr, *level = nullptr;
    Puppet *hero = nullptr, *boss = nullptr;
    Text *txtName = nullptr, *txt = nullptr;
    Object* levels = nullptr;
    Object *prevButton = nullptr, *nextButton = nullptr;
    Object* btns = nullptr;  // what belongs to a zone that may be played
    Text* amountEnergyCostTxt = nullptr;
    FIELDS_AFTER(UIBackableView, lands, magneticScroll, viewPort, landmark, level, hero, boss, txtName, txt, levels,
                 prevButton, nextButton, btns, amountEnergyCostTxt)
    ACTIONS(Next, Previous, Play, OnTurned)

    void Show() override;
    bool AndroidBackClick() override;
    // Turns to the furthest zone that may be played.
    void ShowNextZone(float duration = .3f);
    void Next() { SelectZone(current + 1); }
    void Previous() { SelectZone(current - 1); }
    // A finger has paged.
    void OnTurned() { SelectZone(magneticScroll->GetPage()); }
    // Pays the energy and goes into the chosen zone. While a run waits, asks about that instead.
    void Play();

protected:
    void OnWake() override;

private:
    void MakeLandmarks();
    Routine TurnToNewZone();
    void ShowHero(int heroId) { hero->puppet = Figure::Find("Hero/" + std::to_string(heroId)); }
    void SelectZone(int zone, float duration = .3f);
    void ShowZone(const ZoneEntity& zone, float duration);
    // Fades to the background of a map.
    void ShowLand(int map, float seconds);

    Tween landFade;
    int current = 0;  // one past the last zone: there are more to come
};
