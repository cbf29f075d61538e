#pragma once
#include "engine/world/Template.h"

// A map with edges. Nobody gets out, and nothing is put down outside.
//
//     edges   MapEdges size=20;26 postPrb=Duel/Post
class MapEdges : public Component {
public:
    Vec Size{20, 26};                   // around its object
    const Template* postPrb = nullptr;  // stands all along them
    float Spacing = 1;                  // from one post to the next
    FIELDS(Size, postPrb, Spacing)

    // The nearest place that is at least so far from all edges; the place itself on a map without any.
    static Point ClampInside(Point position, float margin);

protected:
    void OnWake() override;
    void OnEnable() override;

private:
    Rect GetInnerArea() const;
    void BuildWall(Vec offset);
    void PlacePosts(Point start, Point end);
};
