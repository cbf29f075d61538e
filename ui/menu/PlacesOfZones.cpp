// The place of each zone on the Battle tab: the objects between the map in the background and the two figures, the hero
// and the boss. Each page of the scrolling list shows a zone. The page after the last zone announces more of them.
#include "content/Settings.h"
#include "engine/world/Pool.h"
#include "save/player/User.h"
#include "ui/menu/UIMainMenu.h"

// Creates the places of the selected page and of its neighbors, which the player sees while scrolling.
void UIMainMenu::CreatePlacesInSight() {
    const int firstPage = std::max(selectedPage - 1, 0), lastPage = std::min(selectedPage + 1, ComingSoonPage);
    for (int page = firstPage; page <= lastPage; page++)
        if (viewPort->Children()[page]->Children().empty()) CreatePlace(page);
}

// Creates the objects of a place. They are hazy, so that the figures stand out. Locked zones are in thick mist.
void UIMainMenu::CreatePlace(int page) {
    constexpr float haze = .16f, mist = .5f;  // share of the sky's color in the colors of the objects
    const bool isZone = page != ComingSoonPage;
    const bool isLockedZone = isZone && page > Save::User.GetNextZone();
    const std::string name = isZone ? std::to_string(page) : "Soon";
    Object& place = Pool::Spawn(*Template::Find("ZonePlace/" + name), *viewPort->Children()[page]);

    const int lastZone = ComingSoonPage - 1;  // its sky also covers the page after it
    const Color horizonColor = GetHorizonColor(std::min(page, lastZone));
    for (Image* image : place.FindComponentsInChildren<Image>())
        image->Pic = GetHazyPicture(image->Pic, horizonColor.WithAlpha(isLockedZone ? mist : haze));
}

Color UIMainMenu::GetHorizonColor(int zoneId) const {
    const int mapId = Base::BackgroundMap[zoneId].MapId;
    const Image* sky = lands->Children()[mapId]->FindComponentInChildren<Image>();
    return sky->Fill.Bottom;
}
