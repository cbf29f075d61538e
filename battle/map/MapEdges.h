#pragma once
#include "engine/world/Template.h"

// Encloses a map with walls and posts. Nothing can leave the map or be placed outside of it.
//
// Usage in a template:
//
//     edges   MapEdges size=20;26 postPrb=Duel/Post
class MapEdges : public Component {
public:
    Vec Size{20, 26};                     // centered on the object
    const Template* postPrb = nullptr;    // fence post
    const Template* bannerPrb = nullptr;  // every third post; nullptr = postPrb
    const Template* cornerPrb = nullptr;  // posts in the corners; nullptr = postPrb
    float Spacing = 1;                    // distance between two posts
    float SideSpacing = 5.6f;             // the same on the left and right side, where posts stand behind each other
    float Outset = 0;                     // distance of the posts from the edge, towards the outside
    FIELDS(Size, postPrb, bannerPrb, cornerPrb, Spacing, SideSpacing, Outset)

    // Returns the nearest position that is at least `margin` away from all edges. Returns `position` if the map has no
    // edges.
    static Point ClampToMap(Point position, float margin);

protected:
    void OnWake() override;
    void OnEnable() override;

private:
    Rect GetInnerArea() const;
    void BuildWalls();
    // Adds a wall. `center` is relative to the center of the map.
    void BuildWall(Point center, Vec size);
    void BuildFence();
    void PlaceFencePosts(Point start, Point end, float spacing);
    const Template& GetPostTemplate(int index) const;
};
