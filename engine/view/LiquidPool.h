#pragma once
#include "engine/world/Object.h"

// An oval pool around its object, such as a puddle on a street. Its picture is drawn by another component.
class LiquidPool : public Component {
public:
    Vec Size{3.2f, 2.1f};  // in world units
    ::Color Color;
    FIELDS(Size, Color)

    // Returns the enabled pool at this position in the world, or nullptr.
    static const LiquidPool* FindAt(Point position);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    bool Contains(Point position) const;
};
