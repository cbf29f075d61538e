#include "engine/world/Pool.h"
#include "modes/shared/freeforall/FreeForAll.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "ui/battle/hud/UIDistanceHubElite.h"

namespace {
// A marker that points to a rival. Shows the rival's picture and, depending on the mode, its level and rank.
class UIDistanceItemHero : public UIDistanceItem {
public:
    Image* imgFrame = nullptr;
    Text* txtLevel = nullptr;  // `txtLevel` and `place` are optional
    PlaceMedal* place = nullptr;
    FIELDS_AFTER(UIDistanceItem, imgFrame, txtLevel, place)

    void Follow(const Hero& hero) {
        PointAt(hero);
        if (!Owner().IsSelfActive()) return;
        imgFrame->Tint = FreeForAll::GetMarkerColor(hero);
        if (txtLevel) txtLevel->SetText(std::to_string(hero.Level + 1));
        if (place) place->SetRank(hero.Top);
    }
};
COMPONENT(UIDistanceItemHero, UIDistanceItem);

// Shows markers for rivals outside of the screen.
class UIDistanceHud : public Component {
public:
    const Template* itemPrb = nullptr;
    FIELDS(itemPrb)

private:
    void Update() override {
        for (const Hero* hero : FreeForAll::GetCurrent()->GetHeroes())
            if (!hero->IsPlayer) UpdateMarker(*hero);
    }

    void UpdateMarker(const Hero& rival) {
        const FreeForAll& battle = *FreeForAll::GetCurrent();
        UIDistanceItemHero& marker = GetMarker(rival);
        if (!battle.IsOver() && battle.ShouldShowMarker(rival)) marker.Follow(rival);
        else marker.Owner().SetActive(false);
    }

    // Creates the marker if necessary.
    UIDistanceItemHero& GetMarker(const Hero& rival) {
        if (!items.contains(&rival)) items[&rival] = CreateMarker(rival);
        return *items.at(&rival);
    }

    UIDistanceItemHero* CreateMarker(const Hero& rival) {
        auto* marker = Pool::Spawn<UIDistanceItemHero>(*itemPrb, Owner());
        marker->imgIcon->SetPicture("AvatarSkin/" + std::to_string(rival.Skin));
        return marker;
    }

    std::map<const Hero*, UIDistanceItemHero*> items;
};
COMPONENT(UIDistanceHud);
}  // namespace
