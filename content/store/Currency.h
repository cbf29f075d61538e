/*
 * Lists the tags of a package; None is -1.
 */
#pragma once
#include "engine/Fields.h"

ENUM(PackageTag, None = -1, Hot, Best)
