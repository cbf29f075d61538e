#pragma once

class Picture;

// Returns a simple white shape for the shadow of a standing picture. It follows the picture's outline without holes,
// but parts that are wider than the foot, such as a treetop, are narrower. The result is as wide as the picture, and
// ends at its lowest visible point.
Picture GetShadowShape(const Picture& picture);
