#pragma once
#include "engine/device/Http.h"
#include "engine/pictures/Picture.h"
#include "engine/screen/Visual.h"

// A round portrait from the web. Its address is a stranger's word, so it must lead out into the open internet, and the
// file has limits of size and time.
class WebImage : public Visual {
public:
    Picture Default;  // without an address, and until the portrait is there
    Picture Error;    // where it cannot be had
    FIELDS(Default, Error)

    // Shows that portrait in place of the one before, which can no longer come late.
    void Load(const std::string& address) { Load({.Url = address, .OnlyPublic = true}); }
    void Load(HttpRequest request);
    bool IsLoading() const { return loading.IsRunning(); }
    // It has come, and is drawn.
    bool IsLoaded() const { return portrait != nullptr; }

    void Draw(const Rect& area, bool grey) override;

    struct Portrait;

private:
    Routine Await(HttpRequest request);

    std::shared_ptr<Portrait> portrait;
    bool hasFailed = false;
    double cameAt = 0;
    RoutineHandle loading;
};
