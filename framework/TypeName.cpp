#include "framework/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>

std::string GetFullTypeName(const std::type_info& type) {
    char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    std::string text = name ? name : type.name();
    std::free(name);
    return text;
}

std::string GetShortTypeName(const std::type_info& type) {
    std::string name = GetFullTypeName(type);
    size_t space = name.rfind("::");
    return space == name.npos ? name : name.substr(space + 2);
}
