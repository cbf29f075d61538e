#pragma once
#include "engine/world/Template.h"

// A map with edges. Nobody gets out, nothing is put down outside, and the camera shows little of what lies there.
//
//     edges   MapEdges size=20;26 postPrb=Duel/Post
class MapEdges : public Component {
public:
    Vec Size{20, 26};                   // around its object
    float Margin = 3;                   // so far the camera sees beyond the other edges
    float Headroom = 0;                 // so much farther beyond the upper one, where panels lie over what it sees
    float Thumbroom = 10;               // so far beyond the lower one, where the player's thumb lies over it
    const Template* postPrb = nullptr;  // stands all along them
    float Spacing = 1;                  // from one post to the next
    FIELDS(Size, Margin, Headroom, Thumbroom, postPrb, Spacing)

    // The nearest place that is at least so far from all edges; the place itself on a map without any.
    static Point Within(Point place, float room);

protected:
    void OnWake() override;
    void OnStart() override;

private:
    Rect Inside() const;
    void BuildWall(Vec side);
    void PlantPosts(Point from, Point to);
};
