/*
 * Binds a free port on construction, then serves from a background thread after Start(). Register
 * handlers through the arrow operator before that.
 */
#pragma once
#include <httplib.h>

#include <thread>

// An HTTP server on this computer that stops when the object is destroyed.
template <class Server>
class LocalServer {
public:
    template <class... A>
    explicit LocalServer(A... a) : server(a...), port(server.bind_to_any_port("127.0.0.1")) {}
    ~LocalServer() {
        server.stop();
        // Not joinable if Start() was never called.
        if (thread.joinable()) thread.join();
    }
    Server* operator->() { return &server; }
    std::string Start(const std::string& scheme) {
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
        return scheme + "://localhost:" + std::to_string(port);
    }

private:
    // Must stay declared before port, whose initializer uses it.
    Server server;
    int port;
    std::thread thread;
};
