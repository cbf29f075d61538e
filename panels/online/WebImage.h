#pragma once
#include "engine/pictures/Picture.h"
#include "engine/screen/Visual.h"

// A round portrait that is downloaded from the web. The download has a size limit and a timeout.
class WebImage : public Visual {
public:
    Picture Default;  // shown without a URL and during the download
    Picture Error;    // shown if the download has failed
    FIELDS(Default, Error)

    // Downloads and shows the portrait at `url`. Cancels the previous request. Shows the default picture if the URL
    // does not belong to one of the sign-in providers.
    void Load(const std::string& url);
    void LoadWithoutHostCheck(const std::string& url);
    bool IsLoading() const { return loading.IsRunning(); }
    // Whether the portrait has been downloaded.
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
