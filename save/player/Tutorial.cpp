#include "save/player/Tutorial.h"

#include "save/Search.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Skins.h"

TutorialSave Save::Tutorial;

void TutorialSave::Fix() {
    auto& gear = Save::Equipment.Dictionary;
    auto& heroes = Save::Skin.Dictionary;
    auto finish = [&](int tutorial, bool done) {
        if (done) AddOnce(Complete, tutorial);
    };
    finish(1, !gear.empty());
    finish(2, std::ranges::any_of(gear, [](auto& item) { return item.second.Equiped; }));
    finish(4, std::ranges::any_of(heroes, [](auto& hero) { return hero.second.Star > 0; }));
    finish(5, Save::General.IsPlayedPvp);
}
