#pragma once
#include <httplib.h>

#include "server/ServerSettings.h"

// The library's server for Listener alone. Left to itself it keeps headers as long as somebody sends them; this one
// reads only so much of a connection, which carries one request.
class BoundedServer : public httplib::Server {
public:
    // Speaks HTTPS if the settings name a certificate; throws if that or its key cannot be read.
    BoundedServer(const ServerSettings& settings, size_t largestBody);

private:
    bool process_and_close_socket(socket_t socket) override;
    bool Serve(httplib::Stream& line);

    std::shared_ptr<SSL_CTX> tls;  // none for plain HTTP
    size_t largestBody;
};
