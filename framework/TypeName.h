#pragma once
#include <string>
#include <typeinfo>

// "services::AdServiceSettings"
std::string FullNameOf(const std::type_info& type);
// "AdServiceSettings"
std::string ShortNameOf(const std::type_info& type);
