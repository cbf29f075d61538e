#include "framework/DeveloperDevices.h"

#include <unistd.h>

#include <algorithm>
#include <climits>

std::string GetDeviceName() {
    char name[HOST_NAME_MAX + 1] = "";
    gethostname(name, sizeof name);
    return name;
}

bool InBlacklist(const std::string& device, const std::string& blacklist) {
    std::vector<std::string> devices;
    std::string names = blacklist;
    std::erase(names, ' ');
    ReadValue(Value(names), devices);
    return std::ranges::count(devices, device) > 0;
}
