#pragma once
#include <string>
#include <vector>

#include "engine/screen/Screen.h"

// What play scripts call things: by the name of the object or of what it is, `UIConfirm/btnYes` where there are
// several, and `UIGemItem#2/txtPrice` for the second of them.
namespace Script {
// All objects of that name, switched off or not.
std::vector<Object*> FindObjects(const std::string& name);
// Those of them that are on the screen, and not fully see-through or scrolled away from a list's view.
std::vector<VisibleBox> FindVisibleBoxes(const std::string& name);
// The only one of them. Ends the script if there is none, or more than one.
VisibleBox GetOnlyVisibleBox(const std::string& name);
// Where it stands in the tree, for messages.
std::string GetPath(const Object& object);
}  // namespace Script
