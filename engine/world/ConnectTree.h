#pragma once
#include "engine/world/TemplateCompiler.h"

// Connects the objects of a new tree: sets fields that refer to other objects, and binds actions to callbacks.
void ConnectTree(Object& root, const Template::Node& rootNode, std::vector<FileError>& errors);
