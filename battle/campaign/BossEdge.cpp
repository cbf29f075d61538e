// The edge of the area in which a boss fight takes place: a fence that appears around the hero when the level starts,
// and disappears when the level ends.
#include "battle/campaign/BossArea.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fighters/Player.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"

class BossEdge : public Component {
public:
    const Template* bound = nullptr;       // an obstacle that covers everything outside of the area
    const Template* post = nullptr;        // fence posts
    const Template* bannerPost = nullptr;  // every third post, and all on the left and right; nullptr = post
    const Template* cornerPost = nullptr;  // posts in the corners; nullptr = post
    const Template* vanish = nullptr;      // effect for removed scenery
    Object* posBoss = nullptr;             // where the boss spawns
    Vec InnerSize{18, 24};                 // size of the free area in `bound`; a multiple of `postSpacing`
    bool CoversMapWidth = false;           // whether the area is as wide as the map, so that its center is at X = 0
    FIELDS(bound, post, bannerPost, cornerPost, vanish, posBoss, InnerSize, CoversMapWidth)

protected:
    void OnWake() override {
        Listen(On::RunGame, &BossEdge::OnRunGame);
        Listen(On::ClearWave, &BossEdge::RemoveFence);
        Listen(On::BonusStage, &BossEdge::RemoveFence);
        Listen(On::OpenTeleport, &BossEdge::RemoveFence);
    }

private:
    // Distance between two posts: side by side at the top and the bottom, and behind each other on the left and right.
    static constexpr Vec postSpacing{2, 6};

    void OnRunGame() {
        RemoveFence();
        const bool isBossLevel = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Type == MissionType::KillBoss;
        if (isBossLevel) BuildFence();
    }

    // The hero stands a little below the center of the area, and the boss appears above the hero.
    void BuildFence() {
        constexpr float centerOffset = 2;  // distance between the hero and the center
        const Point heroPosition = GetPlayer()->Position();
        const Point center{CoversMapWidth ? 0 : heroPosition.X, heroPosition.Y + centerOffset};
        MoveBossSpawn(heroPosition, center);
        SpawnPiece(*bound, center);
        ClearSceneryAlongFence(center, InnerSize, *vanish);
        SpawnPosts(center);
    }

    // Places the boss's spawn position above the hero, but not too close to the fence.
    void MoveBossSpawn(Point heroPosition, Point center) {
        constexpr float distanceFromHero = 5;
        const float maxOffsetX = InnerSize.X / 2 - MaxBossWidth;
        const float bossX = std::clamp(heroPosition.X, center.X - maxOffsetX, center.X + maxOffsetX);
        posBoss->SetWorldPosition({bossX, heroPosition.Y + distanceFromHero});
    }

    void SpawnPosts(Point center) {
        SpawnPostsInCorners(center);
        SpawnPostsAtTopAndBottom(center);
        SpawnPostsOnLeftAndRight(center);
    }

    void SpawnPostsInCorners(Point center) {
        const Template& corner = cornerPost ? *cornerPost : *post;
        SpawnOnLeftAndRight(corner, center, InnerSize.Y / 2);
        SpawnOnLeftAndRight(corner, center, -InnerSize.Y / 2);
    }

    void SpawnPostsAtTopAndBottom(Point center) {
        constexpr int bannerInterval = 3;
        const int lastColumn = int(std::round(InnerSize.X / postSpacing.X));
        for (int column = 1; column < lastColumn; column++) {
            const Template& kind = column % bannerInterval == 0 ? GetBannerPost() : *post;
            const float x = float(column) * postSpacing.X - InnerSize.X / 2;
            SpawnPiece(kind, center + Vec{x, InnerSize.Y / 2});
            SpawnPiece(kind, center + Vec{x, -InnerSize.Y / 2});
        }
    }

    void SpawnPostsOnLeftAndRight(Point center) {
        const int lastRow = int(std::round(InnerSize.Y / postSpacing.Y));
        for (int row = 1; row < lastRow; row++)
            SpawnOnLeftAndRight(GetBannerPost(), center, float(row) * postSpacing.Y - InnerSize.Y / 2);
    }

    const Template& GetBannerPost() const { return bannerPost ? *bannerPost : *post; }

    // Spawns two posts at the same height. They stand on the walls beside the free area.
    void SpawnOnLeftAndRight(const Template& kind, Point center, float y) {
        constexpr float wallWidth = .75f;  // from the free area to the top of the wall
        const float x = InnerSize.X / 2 + wallWidth;
        SpawnPiece(kind, center + Vec{-x, y});
        SpawnPiece(kind, center + Vec{x, y});
    }

    void SpawnPiece(const Template& prefab, Point position) {
        Object& piece = Pool::Spawn(prefab, Owner());
        piece.SetWorldPosition(position);
        pieces.push_back(Pool::KeepSpawned(piece));
    }

    void RemoveFence() { pieces.clear(); }

    std::vector<ScopedHold> pieces;  // of the fence
};
COMPONENT(BossEdge);
