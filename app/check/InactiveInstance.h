#pragma once
#include "engine/world/Object.h"

class Template;

// Creates an object from the template to examine its components. The object stays inactive. The scene destroys the
// object when the scene ends.
Object& AddInactiveInstanceToScene(const Template& source);
