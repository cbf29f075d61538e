#pragma once
#include <array>
#include <optional>

#include "engine/pictures/FadingScope.h"
#include "engine/world/Object.h"

// A circle around its object in which attacks become transparent, so that the object stands free.
//
//     clearing    Clearing radius=2
class Clearing : public Component {
public:
    float Radius = 2.2f;
    bool KeepsTraces = false;  // whether attacks that lie on the ground stay visible
    FIELDS(Radius, KeepsTraces)

protected:
    void OnEnable() override;
};

// A picture that covers fighters like a veil. It becomes transparent in a Clearing.
//
//     pull     SortingGroup 1  Veil  pic=Hole/Arms
class Veil : public Component {};

enum class AttackLayer { Ground, AboveFighters };

// Applies all Clearings to everything that is drawn while this object exists. `worldToDrawing` converts world
// coordinates, in pixels, to the current drawing coordinates.
class ClearingScope {
public:
    ClearingScope(bool isApplied, AttackLayer layer, const Transform& worldToDrawing = {});

private:
    static constexpr size_t maxClearings = 4;  // the player's hero and a few bosses
    std::array<std::optional<Renderer::FadingScope>, maxClearings> scopes;
};
