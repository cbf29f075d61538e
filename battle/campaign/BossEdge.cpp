#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Layers.h"
#include "battle/fighters/Player.h"
#include "battle/map/Scenery.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"

// Fences in the ground on which a boss is fought: nobody runs from him, and his charges end at it.
class BossEdge : public Component {
public:
    const Template* bound = nullptr;   // all that lies outside is an obstacle
    const Template* post = nullptr;    // these mark the line
    const Template* vanish = nullptr;  // seen where something has to make room
    Object* posBoss = nullptr;         // where he appears
    Vec Inside{18, 24};                // as wide and high as `bound` leaves free
    bool OnlyVertical = false;         // the map is no wider, so the edge stays in its middle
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
    static constexpr float ahead = 2;      // of the hero lies the middle: between him and the boss
    static constexpr float bossAhead = 5;  // of the hero
    static constexpr float bossWidth = 3.2f;
    static constexpr float tallest = 5;  // of all scenery: so near to the southern fence it would stand before it

    void OnRunGame() {
        Open();
        if (ZoneLevels::S()->GetLevel().Mission.Type != MissionType::KillBoss) return;
        Point hero = Player::S()->Position(), middle = hero + Vec{0, ahead};
        if (OnlyVertical) middle.X = 0;
        float aside = Inside.X / 2 - bossWidth;  // or he would stand astride the fence
        posBoss->SetWorldPosition({std::clamp(hero.X, middle.X - aside, middle.X + aside), hero.Y + bossAhead});
        Put(*bound, middle);
        MakeRoom(middle);
        PlantPosts(middle);
    }

    // Takes the scenery away along the fence: no gap remains between them in which only the hero finds room.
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
