#pragma once
#include "engine/world/Object.h"

class Template;

// Creates an object from the template to examine its components. The object stays inactive, and exists until the scene
// ends.
Object& CreateInactiveInstance(const Template& source);
