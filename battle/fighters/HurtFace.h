#pragma once
#include "engine/base/ScopedHold.h"

class Puppet;

// Shows the face of a hurt hero until the hold is released.
ScopedHold ShowHurtFace(Puppet& figure);
