#pragma once
#include <string>

// The network address of a host on the open internet. Empty for one that nobody knows, and for one that is this machine
// or stands in its private network.
std::string FindPublicHost(const std::string& name);
