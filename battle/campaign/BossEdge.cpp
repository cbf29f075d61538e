#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Layers.h"
#include "battle/fighters/Player.h"
#include "battle/map/Scenery.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"

// Puts a fence around the area of a boss fight.
class BossEdge : public Component {
public:
    const Template* bound = nullptr;       // an obstacle that covers everything outside of the area
    const Template* post = nullptr;        // fence posts
    const Template* bannerPost = nullptr;  // every third post; nullptr = post
    const Template* cornerPost = nullptr;  // posts in the corners; nullptr = post
    const Template* vanish = nullptr;      // effect for removed scenery
    Object* posBoss = nullptr;             // where the boss spawns
    Vec InnerSize{18, 24};                 // size of the free area in `bound`; a multiple of both spacings
    bool OnlyVertical = false;             // see CoversMapWidth()
    FIELDS(bound, post, bannerPost, cornerPost, vanish, posBoss, InnerSize, OnlyVertical)

protected:
    void OnWake() override {
        Listen(On::RunGame, &BossEdge::OnRunGame);
        Listen(On::ClearWave, &BossEdge::RemoveFence);
        Listen(On::BonusStage, &BossEdge::RemoveFence);
        Listen(On::OpenTeleport, &BossEdge::RemoveFence);
    }

private:
    // Whether the map is as narrow as the fenced area, so that the center of the area is always at X = 0.
    bool CoversMapWidth() const { return OnlyVertical; }

    static constexpr float postSpacing = 2;
    static constexpr float sidePostSpacing = 6;    // on the left and right, where posts stand behind each other
    static constexpr float sideWallOffset = .75f;  // from the free area to the top of the wall on the left and right
    static constexpr float centerOffset = 2;       // distance from the hero to the center, towards the boss
    static constexpr float bossOffset = 5;         // distance from the hero
    static constexpr float bossWidth = 3.2f;
    static constexpr float maxSceneryHeight = 5;  // height of the tallest scenery, which would hide the southern fence

    void OnRunGame() {
        RemoveFence();
        bool isBossLevel = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Type == MissionType::KillBoss;
        if (isBossLevel) BuildFence();
    }

    void BuildFence() {
        Point heroPosition = GetPlayer()->Position();
        Point center = heroPosition + Vec{0, centerOffset};
        if (CoversMapWidth()) center.X = 0;
        MoveBossSpawn(heroPosition, center);
        SpawnPiece(*bound, center);
        ClearPathInsideFence(center);
        ClearSceneryHidingSouthernFence(center);
        SpawnUpperAndLowerPosts(center);
        SpawnPostsBetweenCorners(center);
    }

    // Places the boss's spawn position above the hero, but not too close to the fence.
    void MoveBossSpawn(Point heroPosition, Point center) {
        float maxOffsetX = InnerSize.X / 2 - bossWidth;
        float bossX = std::clamp(heroPosition.X, center.X - maxOffsetX, center.X + maxOffsetX);
        posBoss->SetWorldPosition({bossX, heroPosition.Y + bossOffset});
    }

    // Removes the scenery along the inside of the fence, so that the boss can follow the hero everywhere. Otherwise,
    // the hero could escape through gaps between the scenery and the fence that are too narrow for the boss.
    void ClearPathInsideFence(Point center) {
        const Vec verticalPathSize{bossWidth, InnerSize.Y};
        const Vec horizontalPathSize{InnerSize.X, bossWidth};
        const Vec toRightPath{InnerSize.X / 2 - bossWidth / 2, 0};
        const Vec toUpperPath{0, InnerSize.Y / 2 - bossWidth / 2};
        for (float side : {-1.f, 1.f}) {
            RemoveScenery(center + side * toRightPath, verticalPathSize);
            RemoveScenery(center + side * toUpperPath, horizontalPathSize);
        }
    }

    // Removes the scenery below the southern fence that is tall enough to hide it.
    void ClearSceneryHidingSouthernFence(Point center) {
        const Vec toSceneryBelow{0, InnerSize.Y * .5f + maxSceneryHeight / 2};
        RemoveScenery(center - toSceneryBelow, {InnerSize.X, maxSceneryHeight});
    }

    // Includes the posts in the four corners.
    void SpawnUpperAndLowerPosts(Point center) {
        const Vec halfSize = InnerSize * .5f;
        const int lastIndex = int(std::round(InnerSize.X / postSpacing));
        for (int index = 0; index <= lastIndex; index++) {
            const bool isCorner = index == 0 || index == lastIndex;
            const Template& kind = isCorner && cornerPost ? *cornerPost : GetPost(index);
            float x = float(index) * postSpacing - halfSize.X;
            if (isCorner) x += std::copysign(sideWallOffset, x);
            SpawnPiece(kind, center + Vec{x, halfSize.Y});
            SpawnPiece(kind, center + Vec{x, -halfSize.Y});
        }
    }

    void SpawnPostsBetweenCorners(Point center) {
        const Vec halfSize = InnerSize * .5f;
        const float x = halfSize.X + sideWallOffset;
        const int lastIndex = int(std::round(InnerSize.Y / sidePostSpacing));
        for (int index = 1; index < lastIndex; index++) {
            const float y = float(index) * sidePostSpacing - halfSize.Y;
            const Template& kind = bannerPost ? *bannerPost : *post;
            SpawnPiece(kind, center + Vec{-x, y});
            SpawnPiece(kind, center + Vec{x, y});
        }
    }

    // Returns the kind of a post that is not in a corner. `index` counts from the left or lower corner.
    const Template& GetPost(int index) const {
        constexpr int bannerInterval = 3;
        return bannerPost && index % bannerInterval == 0 ? *bannerPost : *post;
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

    std::vector<ScopedHold> pieces;
};
COMPONENT(BossEdge);
