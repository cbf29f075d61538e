#pragma once
#include "engine/world/Object.h"

// Connects a callback of `component` with the action of another component, such as "OnBuy(Small)". Searches the
// component's object and its parents up to `root`. Returns an error message, or nullopt on success.
std::optional<std::string> BindCallback(const Component& component, const Field& callbackField,
                                        const std::string& actionWithArgument, const Object& root);
