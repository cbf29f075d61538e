#pragma once

struct Edge;
class Picture;

// Returns the picture with an additional outline, which makes it larger on all sides. Replaces an outline that this
// function has added before. If the width is 0, returns the original picture.
Picture GetOutlinedPicture(const Picture& picture, const Edge& outline);
