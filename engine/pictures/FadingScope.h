#pragma once
#include "engine/base/Geometry.h"

namespace Renderer {

// Makes a circle transparent in everything that is drawn while this object exists. The center of the circle is
// invisible, and the opacity increases towards its edge. Position and radius are in the current drawing coordinates.
// If the radius is 0, nothing becomes transparent. Several scopes make several circles transparent.
class FadingScope {
public:
    FadingScope(Point center, float radius);
    ~FadingScope();
    FadingScope(const FadingScope&) = delete;
};

}  // namespace Renderer
