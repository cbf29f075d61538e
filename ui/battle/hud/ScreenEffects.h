#pragma once
#include "engine/screen/Box.h"
#include "engine/world/Object.h"
#include "engine/world/Tween.h"
#include "framework/Events.h"

// The borders of the screen light up red when the hero is hit; by scratches, once they have come to a blow.
class UIRedFlash : public Component {
public:
    Object* content = nullptr;
    FIELDS(content)

protected:
    void OnWake() override;

private:
    void OnHitHero(const HeroHitData& hit);
    Routine Flash();
    RoutineHandle flashing;
    float scratched = 0;  // the share of his greatest health that he has lost since the last time
};

// The borders pulse while he has little health left, the faster the less.
class UILowHealth : public Component {
public:
    Box* content = nullptr;
    float Below = .3f;  // of his greatest health
    FIELDS(content, Below)

protected:
    void Update() override;

private:
    float beat = 0;
};

// Frost covers the borders of the screen as long as the enemies are frozen.
class UIFreeze : public Component {
public:
    Object* content = nullptr;
    FIELDS(content)

protected:
    void Update() override;
};

// A great blast blinds for a moment.
class UINuclear : public Component {
public:
    Object* content = nullptr;
    float fxLiveTime = .8f;  // seconds
    FIELDS(content, fxLiveTime)

protected:
    void OnWake() override;

private:
    void OnStartNuclear();
};
