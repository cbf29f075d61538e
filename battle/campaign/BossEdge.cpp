// Puts a fence around the area of a boss fight when the level starts, and removes it when the level ends.
#include "battle/campaign/BossArea.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fighters/Player.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"

class BossEdge : public Component {
public:
    const Template* bound = nullptr;       // an obstacle that covers everything outside of the area
    const Template* post = nullptr;        // fence posts
    const Template* bannerPost = nullptr;  // every third post; nullptr = post
    const Template* cornerPost = nullptr;  // posts in the corners; nullptr = post
    const Template* vanish = nullptr;      // effect for removed scenery
    Object* posBoss = nullptr;             // where the boss spawns
    Vec InnerSize{18, 24};                 // size of the free area in `bound`; a multiple of `postSpacing`
    bool CoversMapWidth = false;           // whether the map is so narrow that the center must be at X = 0
    FIELDS(bound, post, bannerPost, cornerPost, vanish, posBoss, InnerSize, CoversMapWidth)

protected:
    void OnWake() override {
        Listen(On::RunGame, &BossEdge::OnRunGame);
        Listen(On::ClearWave, &BossEdge::RemoveFence);
        Listen(On::BonusStage, &BossEdge::RemoveFence);
        Listen(On::OpenTeleport, &BossEdge::RemoveFence);
    }

private:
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
        constexpr float postSpacing = 2;
        const Vec halfSize = InnerSize * .5f;
        const int lastColumn = int(std::round(InnerSize.X / postSpacing));
        const int lastRow = int(std::round(InnerSize.Y / postSpacing));
        for (int column = 0; column <= lastColumn; column++) {
            const float x = float(column) * postSpacing - halfSize.X;
            const bool isCorner = column == 0 || column == lastColumn;
            SpawnTwoPosts(GetPost(column, isCorner), center + Vec{x, halfSize.Y}, center + Vec{x, -halfSize.Y});
        }
        for (int row = 1; row < lastRow; row++) {  // without the corners
            const float y = float(row) * postSpacing - halfSize.Y;
            SpawnTwoPosts(GetPost(row, /*isCorner=*/false), center + Vec{-halfSize.X, y}, center + Vec{halfSize.X, y});
        }
    }

    // Returns the kind of a post. `index` counts from the left or lower corner.
    const Template& GetPost(int index, bool isCorner) const {
        constexpr int bannerInterval = 3;
        if (isCorner && cornerPost) return *cornerPost;
        return bannerPost && index % bannerInterval == 0 ? *bannerPost : *post;
    }

    void SpawnTwoPosts(const Template& kind, Point first, Point second) {
        SpawnPiece(kind, first);
        SpawnPiece(kind, second);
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
