#pragma once
#include <string>
#include <vector>

#include "engine/screen/Screen.h"

// Finds objects by the names that test scripts use. A name belongs to an object or to one of its components.
// `UIConfirm/btnYes` finds only objects inside UIConfirm, and `UIGemItem#2/txtPrice` only those inside the second
// UIGemItem.
namespace Script {
// Returns all objects with this name, including disabled ones.
std::vector<Object*> FindObjects(const std::string& name);
// Returns the objects with this name that are visible on the screen. Omits transparent objects and those that are
// scrolled out of view.
std::vector<VisibleBox> FindVisibleBoxes(const std::string& name);
// Returns the only visible object with this name. Throws a ScriptError if there is none or more than one.
VisibleBox GetUniqueVisibleBox(const std::string& objectName);
// Returns the names of the object and its parents, for use in messages.
std::string GetObjectPath(const Object& object);
}  // namespace Script
