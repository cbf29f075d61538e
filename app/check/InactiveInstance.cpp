/*
 * Deactivates a new parent before it instantiates the template below it, so the copy starts
 * inactive.
 */
#include "app/check/InactiveInstance.h"

#include "engine/world/Template.h"
#include "engine/world/World.h"

Object& AddInactiveInstanceToScene(const Template& source) {
    Object& inactiveParent = World::GetScene().AddChild("check");
    inactiveParent.SetActive(false);
    return source.Instantiate(inactiveParent);
}
