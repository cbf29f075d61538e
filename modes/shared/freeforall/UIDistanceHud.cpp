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
COMPONENT(UIDistanceItemHero, UIDistanceItem)

// Shows markers for rivals outside of the screen.
class UIDistanceHud : public Component {
public:
    const Template* itemPrb = nullptr;
    FIELDS(itemPrb)

private:
    void Update() override {
        const FreeForAll& battle = *FreeForAll::GetCurrent();
        bool isPlaying = !battle.IsOver() && !Player::S()->IsDead();
        for (const Hero* hero : battle.GetHeroes()) {
            if (hero->IsPlayer) continue;
            UIDistanceItemHero& item = GetMarker(*hero);
            if (isPlaying && battle.ShouldShowMarker(*hero)) item.Follow(*hero);
            else item.Owner().SetActive(false);
        }
    }

    UIDistanceItemHero& GetMarker(const Hero& hero) {
        UIDistanceItemHero*& item = items[&hero];
        if (item) return *item;
        item = Pool::Spawn<UIDistanceItemHero>(*itemPrb, Owner());
        item->imgIcon->SetPicture("AvatarSkin/" + std::to_string(hero.Skin));
        return *item;
    }

    std::map<const Hero*, UIDistanceItemHero*> items;
};
COMPONENT(UIDistanceHud)
}  // namespace
