#pragma once
#include "engine/pictures/Picture.h"
#include "engine/screen/Visual.h"

// A round portrait from the web. The file has limits of size and time.
class WebImage : public Visual {
public:
    Picture Default;  // without an address, and until the portrait is there
    Picture Error;    // where it cannot be had
    FIELDS(Default, Error)

    // Shows the portrait at that address in place of the one before, which can no longer come late. The address is a
    // stranger's word: one that does not lead to those who sign players in is as good as none.
    void Load(const std::string& url);
    void LoadFromAnyHost(const std::string& url);
    bool IsLoading() const { return loading.IsRunning(); }
    // It has come, and is drawn.
    bool IsLoaded() const { return portrait != nullptr; }

    void Draw(const Rect& area, bool isGrey) override;

    struct Portrait;

private:
    Routine LoadPortrait(std::string url);

    std::shared_ptr<Portrait> portrait;
    bool hasFailed = false;
    double loadedAt = 0;
    RoutineHandle loading;
};
