/*
 * Answers one request per connection, over plain HTTP or TLS, and limits how many bytes it reads
 * for it. The library hands each socket to process_and_close_socket(), which creates a line for it
 * and lets Serve() do the work. Serve() sets up TLS if there is a certificate, then wraps the
 * connection in a BoundedStream, whose allowance covers first the head and then the body.
 */
#include "server/BoundedServer.h"

namespace {
constexpr size_t LargestHead = 64 << 10;
constexpr size_t BodiesRead = 4;  // who sends somewhat too much is heard out, so that he gets his answer

// A connection that seems to end when its allowance is used up.
class BoundedStream : public httplib::Stream {
public:
    size_t Allowance = LargestHead;

    BoundedStream(httplib::Stream& line, SSL* session) : line(line), session(session) {}

    ssize_t read(char* into, size_t size) override {
        size = std::min(size, Allowance);
        // A result of 0 means the end of the connection, so the library stops reading. With 10
        // bytes left, a read of 4096 gets at most 10, and the next one gets 0.
        if (size == 0) return 0;
        ssize_t got = session ? SSL_read(session, into, int(size)) : line.read(into, size);
        if (got > 0) Allowance -= size_t(got);
        return got;
    }
    ssize_t write(const char* from, size_t size) override {
        if (!session) return line.write(from, size);
        int written = SSL_write(session, from, int(size));
        return written > 0 ? written : -1;
    }

    bool is_readable() const override { return line.is_readable(); }
    bool is_writable() const override { return line.is_writable(); }
    void get_remote_ip_and_port(std::string& ip, int& port) const override { line.get_remote_ip_and_port(ip, port); }
    void get_local_ip_and_port(std::string& ip, int& port) const override { line.get_local_ip_and_port(ip, port); }
    socket_t socket() const override { return line.socket(); }

private:
    httplib::Stream& line;
    SSL* session;  // none for plain HTTP
};

std::shared_ptr<SSL_CTX> ReadCertificate(const ServerSettings& settings) {
    std::shared_ptr<SSL_CTX> tls(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
    bool isRead = tls && SSL_CTX_use_certificate_chain_file(tls.get(), settings.Certificate.c_str()) == 1 &&
                  SSL_CTX_use_PrivateKey_file(tls.get(), settings.PrivateKey.c_str(), SSL_FILETYPE_PEM) == 1;
    if (!isRead) throw std::runtime_error("the certificate or its key cannot be read");
    SSL_CTX_set_min_proto_version(tls.get(), TLS1_2_VERSION);
    return tls;
}
}  // namespace

BoundedServer::BoundedServer(const ServerSettings& settings, size_t largestBody) : largestBody(largestBody) {
    if (!settings.Certificate.empty()) tls = ReadCertificate(settings);
    set_payload_max_length(largestBody);
    // Runs when the server starts to listen, so `callers` is not usable earlier. The library owns
    // the queue and deletes it. The settings are captured as a copy, because the lambda outlives
    // the constructor's parameter.
    new_task_queue = [this, settings] { return callers = new Callers(settings); };
    set_idle_interval(1);
}

// The library has given the socket its time limits, which hold for TLS too.
bool BoundedServer::process_and_close_socket(socket_t socket) {
    bool isServed;
    {
        // The block destroys the line before close(). Afterwards, the system can give the same
        // socket number to a new connection.
        Callers::Line line(*callers, socket);
        auto serve = [&](httplib::Stream& stream) { return Serve(stream, line); };
        isServed = httplib::detail::process_client_socket(socket, read_timeout_sec_, read_timeout_usec_,
                                                          write_timeout_sec_, write_timeout_usec_, serve);
    }
    shutdown(socket, SHUT_RDWR);
    close(socket);
    return isServed;
}

bool BoundedServer::Serve(httplib::Stream& plain, Callers::Line& line) {
    std::shared_ptr<SSL> session;
    if (tls) {
        session.reset(SSL_new(tls.get()), SSL_free);
        if (!session || SSL_set_fd(session.get(), plain.socket()) != 1 || SSL_accept(session.get()) != 1) return false;
    }
    BoundedStream stream(plain, session.get());
    auto onHeadRead = [&](httplib::Request&) {
        // Runs between head and body. Replaces the rest of the head's allowance instead of adding
        // to it: if the largest body has 1 MB, 4 MB can follow.
        stream.Allowance = BodiesRead * largestBody;
        line.OnHeadRead();
    };
    bool isClosed = false;
    bool isServed = process_request(stream, /*close_connection=*/true, isClosed, onHeadRead);
    // OpenSSL forbids SSL_shutdown() after a fatal error, so a failed request skips it.
    if (session && isServed) SSL_shutdown(session.get());
    return isServed;
}
