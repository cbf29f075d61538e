#pragma once
#include "modes/shared/freeforall/PlaceMedal.h"

class Hero;

// A row of the ranking that shows one hero.
class RankTimeUp : public Component {
public:
    PlaceMedal* place = nullptr;
    Image* imgAvatar = nullptr;
    Text *txtName = nullptr, *txtPoint = nullptr;
    Object* objOwn = nullptr;    // highlights the player's row
    Object* objTitan = nullptr;  // optional; visible if the hero is the titan
    int Letters = 0;             // maximum length of the name in characters; 0 = unlimited
    FIELDS(place, imgAvatar, txtName, txtPoint, objOwn, objTitan, Letters)

    // Sets the name, the picture and the current score.
    void Set(const Hero& hero, Color nameColor);
    // Updates the rank, the points and the mark of the titan.
    void UpdateScore(const Hero& hero);
};

// Returns the name. If it is longer than `maxLength` characters, cuts it and adds "...".
std::string ShortenName(const std::string& name, int maxLength);
