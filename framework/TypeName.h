#pragma once
#include <string>
#include <typeinfo>

// "services::AdServiceSettings"
std::string GetFullTypeName(const std::type_info& type);
// "AdServiceSettings"
std::string GetShortTypeName(const std::type_info& type);
