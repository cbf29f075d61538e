/*
 * Reads the host name and searches a list for a device name.
 */
#include "framework/DeveloperDevices.h"

#include <unistd.h>

#include <algorithm>
#include <climits>

std::string GetDeviceName() {
    char name[HOST_NAME_MAX + 1] = "";
    gethostname(name, sizeof name);
    return name;
}

bool InBlacklist(const std::string& deviceName, const std::string& developerDevices) {
    std::vector<std::string> devices;
    std::string names = developerDevices;
    // Allows spaces around listed names; `deviceName` itself is compared unchanged, including
    // case.
    std::erase(names, ' ');
    ReadValue(Value(names), devices);
    return std::ranges::count(devices, deviceName) > 0;
}
