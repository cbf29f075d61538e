#pragma once
#include <box2d/b2_shape.h>

#include <memory>

#include "engine/physics/Shape.h"

// Converts a shape for Box2D. `shape` is relative to its object, so a circle has its center at the origin. Returns
// nullptr for a rectangle that is too thin for Box2D.
std::unique_ptr<b2Shape> CreateBox2DShape(const Shape& shape);
