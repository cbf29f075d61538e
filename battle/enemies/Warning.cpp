#include "battle/enemies/Warning.h"

#include "battle/fight/Strike.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"

COMPONENT(Warning);

void Warning::FillUp(Object& marker, float duration) {
    const auto* warning = marker.FindComponentInChildren<Warning>();
    if (warning) ScaleTo(*warning->filling, {1, 1}, {.Seconds = duration, .Curve = Ease::Linear});
}

Object& Warning::MarkBlast(const Template& blast, Point position, float size, float delay) {
    constexpr float markerRadius = 1.5f;  // units, at a scale of 1
    const auto& blastArea = *Pool::GetPrototype(blast).GetComponent<Overlap>();
    Object& marker = Pool::Spawn(*Template::Find("Enemy/AlertPosition"), World::GetScene());
    marker.SetWorldPosition(position);
    marker.Scale = Vec{1, 1} * (size * blastArea.Radius / markerRadius);
    FillUp(marker, delay + blastArea.Delay);
    return marker;
}
