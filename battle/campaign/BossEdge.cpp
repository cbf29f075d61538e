#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Layers.h"
#include "battle/fighters/Player.h"
#include "battle/map/Scenery.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"

// Fences in the area of a boss fight.
class BossEdge : public Component {
public:
    const Template* bound = nullptr;   // an obstacle that covers everything outside of the area
    const Template* post = nullptr;    // fence posts
    const Template* vanish = nullptr;  // effect for removed scenery
    Object* posBoss = nullptr;         // where the boss spawns
    Vec Inside{18, 24};                // the size of the free area in `bound`
    bool OnlyVertical = false;  // whether the map is as narrow as the area, which then stays in the middle of the map
    FIELDS(bound, post, vanish, posBoss, Inside, OnlyVertical)

protected:
    void OnWake() override {
        Listen(On::RunGame, &BossEdge::OnRunGame);
        Listen(On::ClearWave, &BossEdge::Open);
        Listen(On::BonusStage, &BossEdge::Open);
        Listen(On::OpenTeleport, &BossEdge::Open);
    }

private:
    static constexpr float postsApart = 1;
    static constexpr float ahead = 2;      // distance from the hero to the center, towards the boss
    static constexpr float bossAhead = 5;  // distance from the hero
    static constexpr float bossWidth = 3.2f;
    static constexpr float tallest = 5;  // height of the tallest scenery, which would hide the southern fence

    void OnRunGame() {
        Open();
        if (ZoneLevels::S()->GetLevel().Mission.Type != MissionType::KillBoss) return;
        Point hero = Player::S()->Position(), middle = hero + Vec{0, ahead};
        if (OnlyVertical) middle.X = 0;
        float aside = Inside.X / 2 - bossWidth;  // keeps the boss off the fence
        posBoss->SetWorldPosition({std::clamp(hero.X, middle.X - aside, middle.X + aside), hero.Y + bossAhead});
        Put(*bound, middle);
        MakeRoom(middle);
        PlantPosts(middle);
    }

    // Removes the scenery along the fence. Otherwise there could be gaps that only the hero fits through.
    void MakeRoom(Point middle) {
        Vec half = Inside * .5f;
        for (float side : {-1.f, 1.f}) {
            Clear(middle + Vec{side * (half.X - bossWidth / 2), 0}, {bossWidth, Inside.Y});
            Clear(middle + Vec{0, side * (half.Y - bossWidth / 2)}, {Inside.X, bossWidth});
        }
        Clear(middle - Vec{0, half.Y + tallest / 2}, {Inside.X, tallest});
    }

    void PlantPosts(Point middle) {
        Vec half = Inside * .5f;
        for (float x = -half.X; x <= half.X; x += postsApart) {
            Put(*post, middle + Vec{x, half.Y});
            Put(*post, middle + Vec{x, -half.Y});
        }
        for (float y = postsApart - half.Y; y < half.Y; y += postsApart) {
            Put(*post, middle + Vec{-half.X, y});
            Put(*post, middle + Vec{half.X, y});
        }
    }

    void Clear(Point strip, Vec size) {
        for (Collider* c : Physics::FindColliders(Shape::Box(strip, size), Obstacles)) {
            Object* prop = Scenery::FindProp(c->Owner());
            if (!prop || !prop->IsActive()) continue;
            Pool::Spawn(*vanish, World::GetScene()).SetWorldPosition(prop->WorldPosition());
            Pool::Release(*prop);
        }
    }

    void Put(const Template& what, Point where) {
        Object& piece = Pool::Spawn(what, Owner());
        piece.SetWorldPosition(where);
        pieces.push_back(Pool::ReleaseWithHold(piece));
    }

    void Open() { pieces.clear(); }

    std::vector<Hold> pieces;
};
COMPONENT(BossEdge)
