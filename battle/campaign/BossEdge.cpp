#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Layers.h"
#include "battle/fighters/Player.h"
#include "battle/map/Scenery.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"

// Puts a fence around the area of a boss fight.
class BossEdge : public Component {
public:
    const Template* bound = nullptr;   // an obstacle that covers everything outside of the area
    const Template* post = nullptr;    // fence posts
    const Template* vanish = nullptr;  // effect for removed scenery
    Object* posBoss = nullptr;         // where the boss spawns
    Vec Inside{18, 24};                // size of the free area in `bound`
    // Whether the map is only as wide as the area. The area is then centered horizontally on the map.
    bool OnlyVertical = false;
    FIELDS(bound, post, vanish, posBoss, Inside, OnlyVertical)

protected:
    void OnWake() override {
        Listen(On::RunGame, &BossEdge::OnRunGame);
        Listen(On::ClearWave, &BossEdge::RemoveFence);
        Listen(On::BonusStage, &BossEdge::RemoveFence);
        Listen(On::OpenTeleport, &BossEdge::RemoveFence);
    }

private:
    static constexpr float postSpacing = 1;
    static constexpr float centerOffset = 2;  // distance from the hero to the center, towards the boss
    static constexpr float bossOffset = 5;    // distance from the hero
    static constexpr float bossWidth = 3.2f;
    static constexpr float maxSceneryHeight = 5;  // height of the tallest scenery, which would hide the southern fence

    void OnRunGame() {
        RemoveFence();
        if (ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Type != MissionType::KillBoss) return;
        Point heroPosition = Player::S()->Position();
        Point center = heroPosition + Vec{0, centerOffset};
        if (OnlyVertical) center.X = 0;
        float maxOffset = Inside.X / 2 - bossWidth;  // keeps the boss away from the fence
        float bossX = std::clamp(heroPosition.X, center.X - maxOffset, center.X + maxOffset);
        posBoss->SetWorldPosition({bossX, heroPosition.Y + bossOffset});
        SpawnPiece(*bound, center);
        ClearBorder(center);
        SpawnPosts(center);
    }

    // Removes the scenery along the fence, which could otherwise have gaps that only the hero fits through.
    void ClearBorder(Point center) {
        Vec half = Inside * .5f;
        for (float side : {-1.f, 1.f}) {
            RemoveScenery(center + Vec{side * (half.X - bossWidth / 2), 0}, {bossWidth, Inside.Y});
            RemoveScenery(center + Vec{0, side * (half.Y - bossWidth / 2)}, {Inside.X, bossWidth});
        }
        RemoveScenery(center - Vec{0, half.Y + maxSceneryHeight / 2}, {Inside.X, maxSceneryHeight});
    }

    void SpawnPosts(Point center) {
        Vec half = Inside * .5f;
        for (float x = -half.X; x <= half.X; x += postSpacing) {
            SpawnPiece(*post, center + Vec{x, half.Y});
            SpawnPiece(*post, center + Vec{x, -half.Y});
        }
        for (float y = postSpacing - half.Y; y < half.Y; y += postSpacing) {
            SpawnPiece(*post, center + Vec{-half.X, y});
            SpawnPiece(*post, center + Vec{half.X, y});
        }
    }

    void RemoveScenery(Point center, Vec size) {
        for (Collider* c : Physics::FindColliders(Shape::MakeBox(center, size), Obstacles)) {
            Object* prop = Scenery::FindPropContaining(c->Owner());
            if (!prop || !prop->IsActive()) continue;
            Pool::Spawn(*vanish, World::GetScene()).SetWorldPosition(prop->WorldPosition());
            Pool::Release(*prop);
        }
    }

    void SpawnPiece(const Template& prefab, Point position) {
        Object& piece = Pool::Spawn(prefab, Owner());
        piece.SetWorldPosition(position);
        pieces.push_back(Pool::KeepSpawned(piece));
    }

    void RemoveFence() { pieces.clear(); }

    std::vector<Hold> pieces;
};
COMPONENT(BossEdge)
