#pragma once
#include <vector>

#include "engine/base/Geometry.h"

class Box;
class Ground;
class Object;
class Visual;

// Decides in which order the objects of a scene are drawn:
//
// 1. Each object belongs to a group. Without a SortingGroup component, every object is a group of its own.
// 2. Groups with a lower `Order` are drawn first.
// 3. Among groups with the same order, those that are higher on the screen are drawn first, because they are farther
//    away. For a figure, the position of its feet counts.
// 4. Within a group, parents are drawn before their children.

// A set of objects that are drawn together.
struct DrawGroup {
    int Order = 0;     // see SortingGroup
    float Y = 0;       // vertical position of the first object's center in pixels, from top to bottom
    size_t Index = 0;  // number of the group; the same for all its parts, even if they have another order
};

// Something to draw: either a visual, such as a picture or a puppet, or a tree of boxes, such as a health bar.
struct DrawItem {
    DrawGroup Group;
    int Index = 0;              // order within the group
    Visual* Content = nullptr;  // null for a tree of boxes
    Box* BoxTree = nullptr;     // root of the boxes, which draws its children itself; null for a visual
    Transform ToScreen;

    Object& Owner() const;
    Rect GetLocalArea() const;
    // Returns how far the feet of a figure are below its center, in pixels on the screen. Returns 0 for everything
    // else. Ignores jumps, so that a figure in the air stays in front of everything behind its place on the ground.
    float GetFeetDistance() const;
    void Draw() const;
    void DrawShadow() const;
};

struct SceneContent {
    std::vector<DrawItem> Items;  // from back to front
    std::vector<const Ground*> Grounds;
};

// Returns everything that is visible in a scene. `worldPixelsToScreen` converts world coordinates in pixels, in which
// the y axis points down.
SceneContent CollectFromBackToFront(const Object& scene, const Transform& worldPixelsToScreen);
