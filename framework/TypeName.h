#pragma once
#include <string>
#include <typeinfo>

// Returns the name of a type with its namespace, such as "services::AdServiceSettings".
std::string GetFullTypeName(const std::type_info& type);
// Returns the name of a type without its namespace, such as "AdServiceSettings".
std::string GetShortTypeName(const std::type_info& type);
