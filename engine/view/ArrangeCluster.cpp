// Arranges the pictures of a group on the ground, such as a boulder between stones. Seen from above:
//
//        s   s
//      s   L   M        L = large, M = medium, s = small
//        M   s
#include "engine/view/ArrangeCluster.h"

namespace {
class ClusterArranger {
public:
    ClusterArranger(const GroundTheme::Cluster& cluster, const GroundRandom& random, Point center)
        : cluster(cluster),
          random(random),
          center(center),
          largeRadius(GetRadius(cluster.Large)),
          mediumRadius(GetRadius(cluster.Medium)) {}

    std::vector<ClusterItem> Arrange() {
        AddItem(cluster.Large, cluster.LargeTint, center);
        AddMediumPictures();
        AddSmallPictures();
        std::erase_if(items, [](const ClusterItem& item) { return !*item.Pic; });  // all three pictures are optional
        return std::move(items);
    }

private:
    float GetRadius(const Picture& picture) const { return picture.Size().X / PixelsPerUnit / 2 * cluster.Size; }

    // Adds two pictures beside the large one. A third place stays free, so that the group is not symmetrical.
    void AddMediumPictures() {
        constexpr int count = 2, placeCount = 3;
        constexpr float visibleShare = .8f;  // the large picture covers the rest of the radius
        const float distance = largeRadius + mediumRadius * visibleShare;
        for (int i = 0; i < count; i++)
            AddItem(cluster.Medium, cluster.MediumTint, GetPositionAround(i, placeCount, distance));
    }

    // Adds pictures all around the others.
    void AddSmallPictures() {
        constexpr float gap = .2f;                          // between the large picture and the small ones
        constexpr float ringDistances[] = {1, 1.6f, 2.2f};  // in radii of a medium picture
        for (int i = 0; i < cluster.Count; i++) {
            const float ringDistance = ringDistances[i % std::size(ringDistances)];
            const float distance = largeRadius + mediumRadius * ringDistance + gap;
            AddItem(cluster.Small, cluster.SmallTint, GetPositionAround(i, cluster.Count, distance));
        }
    }

    // Returns one of `placeCount` places on an oval around the center, with small random changes.
    Point GetPositionAround(int place, int placeCount, float distance) const {
        constexpr float angleVariation = .6f;  // fraction of the angle between two places
        constexpr float distanceVariation = .25f;
        constexpr Vec flattened{1, .6f};  // the ground is seen from an angle
        const float firstAngle = 360 * random.GetFraction(GroundRandom::Rotation);
        const float angleChange = angleVariation * random.GetFraction(GroundRandom::Rotation, place);
        const float angle = firstAngle + (place + angleChange) / placeCount * 360;
        const float distanceChange = distanceVariation * random.GetVariation(GroundRandom::OffsetX, place);
        return center + Vec{distance * (1 + distanceChange), 0}.Rotated(angle).ScaledBy(flattened);
    }

    void AddItem(const Picture& picture, Color tint, Point position) {
        constexpr float sizeVariation = .15f;
        const int index = int(items.size());
        const float sizeChange = sizeVariation * random.GetVariation(GroundRandom::Size, index);
        items.push_back({.Pic = &picture,
                         .Tint = tint,
                         .Position = position,
                         .Size = cluster.Size * (1 + sizeChange),
                         .IsMirrored = random.GetVariation(GroundRandom::Mirroring, index) < 0});
    }

    const GroundTheme::Cluster& cluster;
    const GroundRandom random;
    const Point center;
    const float largeRadius, mediumRadius;  // in world units
    std::vector<ClusterItem> items;
};
}  // namespace

std::vector<ClusterItem> ArrangeCluster(const GroundTheme::Cluster& cluster, const GroundRandom& random, Point center) {
    return ClusterArranger(cluster, random, center).Arrange();
}
