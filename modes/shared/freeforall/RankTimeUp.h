#pragma once
#include "modes/shared/freeforall/PlaceMedal.h"

class Hero;

// One hero's row in a ranking.
class RankTimeUp : public Component {
public:
    PlaceMedal* place = nullptr;
    Image* imgAvatar = nullptr;
    Text *txtName = nullptr, *txtPoint = nullptr;
    Object* objOwn = nullptr;    // the player's row stands out
    Object* objTitan = nullptr;  // may be absent
    int Letters = 0;             // a longer name is cut; 0: never
    FIELDS(place, imgAvatar, txtName, txtPoint, objOwn, objTitan, Letters)

    // Who he is: once.
    void Set(const Hero& hero, Color nameColor);
    // How he stands: as often as that may have changed.
    void UpdateScore(const Hero& hero);
};

// The first so many letters and "...", or all of a name that is no longer.
std::string ShortenName(const std::string& name, int maxLength);
