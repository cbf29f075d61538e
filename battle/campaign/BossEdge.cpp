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
        bool isBossLevel = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Type == MissionType::KillBoss;
        if (isBossLevel) BuildFence();
    }

    void BuildFence() {
        Point heroPosition = Player::S()->Position();
        Point center = heroPosition + Vec{0, centerOffset};
        if (OnlyVertical) center.X = 0;
        MoveBossSpawn(heroPosition, center);
        SpawnPiece(*bound, center);
        ClearBorder(center);
        SpawnPosts(center);
    }

    // Moves the position at which the boss spawns above the hero, but keeps it away from the fence.
    void MoveBossSpawn(Point heroPosition, Point center) {
        float maxOffsetX = Inside.X / 2 - bossWidth;
        float bossX = std::clamp(heroPosition.X, center.X - maxOffsetX, center.X + maxOffsetX);
        posBoss->SetWorldPosition({bossX, heroPosition.Y + bossOffset});
    }

    // Removes the scenery along the fence, which could otherwise have gaps that only the hero fits through.
    void ClearBorder(Point center) {
        Vec halfSize = Inside * .5f;
        Vec verticalStrip{bossWidth, Inside.Y}, horizontalStrip{Inside.X, bossWidth};
        float stripX = halfSize.X - bossWidth / 2, stripY = halfSize.Y - bossWidth / 2;  // distances from the center
        RemoveScenery(center + Vec{-stripX, 0}, verticalStrip);
        RemoveScenery(center + Vec{0, -stripY}, horizontalStrip);
        RemoveScenery(center + Vec{stripX, 0}, verticalStrip);
        RemoveScenery(center + Vec{0, stripY}, horizontalStrip);
        // Also removes the scenery below the southern fence that is tall enough to hide it.
        RemoveScenery(center - Vec{0, halfSize.Y + maxSceneryHeight / 2}, {Inside.X, maxSceneryHeight});
    }

    void SpawnPosts(Point center) {
        Vec halfSize = Inside * .5f;
        for (float x = -halfSize.X; x <= halfSize.X; x += postSpacing) {
            SpawnPiece(*post, center + Vec{x, halfSize.Y});
            SpawnPiece(*post, center + Vec{x, -halfSize.Y});
        }
        for (float y = postSpacing - halfSize.Y; y < halfSize.Y; y += postSpacing) {
            SpawnPiece(*post, center + Vec{-halfSize.X, y});
            SpawnPiece(*post, center + Vec{halfSize.X, y});
        }
    }

    void RemoveScenery(Point center, Vec size) {
        for (Collider* obstacle : Physics::FindColliders(Shape::MakeBox(center, size), Obstacles)) {
            Object* prop = Scenery::FindPropContaining(obstacle->Owner());
            bool isVisibleProp = prop && prop->IsActive();  // a prop with several colliders may already be removed
            if (isVisibleProp) {
                Pool::Spawn(*vanish, World::GetScene()).SetWorldPosition(prop->WorldPosition());
                Pool::Release(*prop);
            }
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
COMPONENT(BossEdge);
