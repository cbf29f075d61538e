#pragma once
#include <functional>
#include <memory>
#include <string>
#include <thread>

#include "server/ServerSettings.h"

namespace httplib {
class Server;
}

// A request as it came in, and what goes back.
struct Incoming {
    std::string Method, Path, Body;
    std::string ApiKey, Authorization;  // headers
    std::string Sender;
};
struct Outgoing {
    int Status;
    std::string Body;
};

// Speaks HTTP or HTTPS on threads of its own, from its making to its end.
class Listener {
public:
    static constexpr size_t LargestBody = 12 << 20;

    // Throws if the port cannot be had or the certificate cannot be read. `answer` is called by several threads at
    // once.
    Listener(const ServerSettings& settings, std::function<Outgoing(const Incoming&)> answer);
    ~Listener();

    int Port() const { return port; }

private:
    std::unique_ptr<httplib::Server> server;
    int port = 0;
    std::thread accepting;
};
