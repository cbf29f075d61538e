#pragma once

// What components can be that are only looked at for a while: fingers reach through their box, and all that it holds.
class TouchTransparent {
public:
    virtual ~TouchTransparent() = default;
    virtual bool IsTouchTransparent() const = 0;
};
