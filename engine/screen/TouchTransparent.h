#pragma once

// Interface for components that can make their object and its children ignore touches, such as a toast.
class TouchTransparent {
public:
    virtual ~TouchTransparent() = default;
    virtual bool IsTouchTransparent() const = 0;
};
