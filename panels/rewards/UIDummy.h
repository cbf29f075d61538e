#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"

// The icon of a currency that bursts out of somewhere, gathers with the others again, and flies into its counter.
class UIDummy : public Component {
public:
    Image* visual = nullptr;
    FIELDS(visual)

    void Set(CurrencyType type) { visual->SetPicture("Icon/" + NameOf(type)); }
    // Calls back when it arrives, and is gone.
    void Loot(Point start, Object& end, std::function<void()> arrived);
    // The same with one hop to the side, in exactly so many seconds.
    void Hop(Point start, Object& end, float seconds, std::function<void()> arrived);

private:
    Routine Fly(Ref<Object> end, std::function<void()> arrived);
    Routine HopThere(Ref<Object> end, float seconds, std::function<void()> arrived);
};
