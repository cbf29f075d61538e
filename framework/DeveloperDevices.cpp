#include "framework/DeveloperDevices.h"

#include <unistd.h>

#include <algorithm>
#include <climits>

std::string DeviceName() {
    char name[HOST_NAME_MAX + 1] = "";
    gethostname(name, sizeof name);
    return name;
}

bool InBlacklist(const std::string& device, const std::string& listed) {
    std::vector<std::string> devices;
    ReadValue(Value(listed), devices);
    return std::ranges::count(devices, device) > 0;
}
