#pragma once
#include <httplib.h>

#include "server/Callers.h"

// The library's server for Listener alone. Left to itself it reads headers without end and waits for them without end;
// this one reads only so much of a connection, which carries one request, and Callers limits its time.
class BoundedServer : public httplib::Server {
public:
    // Speaks HTTPS if the settings name a certificate; throws if that or its key cannot be read.
    BoundedServer(const ServerSettings& settings, size_t largestBody);

private:
    bool process_and_close_socket(socket_t socket) override;
    bool Serve(httplib::Stream& plain, Callers::Line& line);

    std::shared_ptr<SSL_CTX> tls;  // none for plain HTTP
    size_t largestBody;
    Callers* callers = nullptr;  // the library's, as long as it listens
};
