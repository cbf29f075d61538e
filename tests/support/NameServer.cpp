/*
 * Defines getaddrinfo() in the test program itself, so lookups arrive here first and can be
 * delayed.
 */
#include "tests/support/NameServer.h"

#include <dlfcn.h>
#include <netdb.h>

#include <string_view>
#include <thread>

extern "C" int getaddrinfo(const char* host, const char* port, const addrinfo* hints, addrinfo** result) {
    // RTLD_NEXT skips this definition; otherwise the call would recurse endlessly.
    static const auto systemFunction = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    std::this_thread::sleep_for(std::chrono::seconds(NameServer::Seconds));
    bool isLoopback = host && std::string_view(host) == "loopback";
    return systemFunction(isLoopback ? nullptr : host, port, hints, result);
}
