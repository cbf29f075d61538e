#include "server/HttpServer.h"

#include <microhttpd.h>
#include <netdb.h>
#include <sys/resource.h>
#include <unistd.h>

#include <cstring>
#include <thread>

#include "engine/base/Files.h"
#include "server/ApiCall.h"
#include "server/HttpExchange.h"

namespace {
constexpr size_t MaxHeaderSize = 8 << 10;  // bytes; reserved for each connection
constexpr std::chrono::seconds ShutdownTimeout(5);

std::string GetHeader(MHD_Connection* connection, const char* headerName) {
    const char* value = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, headerName);
    return value ? value : "";
}

std::string GetClientId(MHD_Connection* connection) {
    const auto* info = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CLIENT_ADDRESS);
    return Connections::GetClientId(info->client_addr);
}

// Called by the libmicrohttpd library before it accepts a connection.
MHD_Result OnAccept(void* contextPointer, const sockaddr* address, socklen_t) {
    RequestContext& context = *static_cast<RequestContext*>(contextPointer);
    const bool canConnect = context.OpenConnections.CanConnect(Connections::GetClientId(address));
    return canConnect ? MHD_YES : MHD_NO;
}

// Called by the libmicrohttpd library after it has accepted or closed a connection. `connectionPointer` stores a
// pointer to our data for the connection.
void OnConnectionChange(void* contextPointer, MHD_Connection* connection, void** connectionPointer,
                        MHD_ConnectionNotificationCode change) {
    Connections& connections = static_cast<RequestContext*>(contextPointer)->OpenConnections;
    if (change == MHD_CONNECTION_NOTIFY_CLOSED) {
        connections.RemoveConnection(static_cast<Connections::Connection*>(*connectionPointer));
    } else {
        const int socket = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd;
        *connectionPointer = connections.AddConnection(GetClientId(connection), socket);
    }
}

// Queues the response. Connections are closed after one request.
MHD_Result QueueResponse(MHD_Connection* connection, const HttpServerResponse& response,
                         const RequestContext& context) {
    void* body = const_cast<char*>(response.Body.data());
    MHD_Response* message = MHD_create_response_from_buffer(response.Body.size(), body, MHD_RESPMEM_MUST_COPY);
    MHD_add_response_header(message, "Connection", "close");
    MHD_add_response_header(message, ResponseHeader::Time, ToText(context.Now()).c_str());
    if (!response.DatabaseId.empty())
        MHD_add_response_header(message, ResponseHeader::DatabaseId, response.DatabaseId.c_str());
    if (!response.Body.empty()) MHD_add_response_header(message, "Content-Type", "application/json");
    const MHD_Result result = MHD_queue_response(connection, unsigned(response.Status), message);
    MHD_destroy_response(message);
    return result;
}

// Returns the data that OnConnectionChange() has stored for this connection.
Connections::Connection* GetConnectionData(MHD_Connection* connection) {
    const auto* info = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_SOCKET_CONTEXT);
    return static_cast<Connections::Connection*>(info->socket_context);
}

std::unique_ptr<HttpExchange> CreateExchange(RequestContext& context, MHD_Connection* connection, const char* method,
                                             const char* path) {
    HttpServerRequest request{.Method = method,
                              .Path = path,
                              .ApiKey = GetHeader(connection, RequestHeader::ApiKey),
                              .Authorization = GetHeader(connection, RequestHeader::Authorization),
                              .LastDatabaseId = GetHeader(connection, RequestHeader::LastDatabaseId),
                              .Sender = GetClientId(connection)};
    return std::make_unique<HttpExchange>(context, GetConnectionData(connection), std::move(request));
}

MHD_Result RespondToRejectedRequest(MHD_Connection* connection, HttpExchange& exchange, const RequestContext& context) {
    exchange.CreateResponse();
    return QueueResponse(connection, exchange.GetResponse(), context);
}

// Processes a complete request on another thread. The connection is suspended until the response is ready.
void ProcessInBackground(RequestContext& context, MHD_Connection* connection, HttpExchange& exchange) {
    MHD_suspend_connection(connection);
    auto resumeConnection = [&exchange, connection](bool areChangesStored) {
        if (!areChangesStored) exchange.ReplaceResponseWithError();
        MHD_resume_connection(connection);
    };
    const bool isQueued =
        context.PendingCalls.AddTask(GetClientId(connection), [&context, &exchange, resumeConnection] {
            exchange.CreateResponse();
            context.Handler.CallAfterStoreAttempt(resumeConnection);
        });
    if (!isQueued) {
        exchange.ReplaceResponseWithError();
        MHD_resume_connection(connection);
    }
}

// Called at the end of the header. Rejects requests without a valid API key before their body arrives.
MHD_Result StartRequest(RequestContext& context, MHD_Connection* connection, const char* method, const char* path,
                        void** exchangePointer) {
    HttpExchange* exchange = CreateExchange(context, connection, method, path).release();
    *exchangePointer = exchange;  // deleted by OnRequestEnd()
    constexpr MHD_Result waitForBody = MHD_YES;
    return exchange->IsUnauthorized() ? RespondToRejectedRequest(connection, *exchange, context) : waitForBody;
}

// Called by the libmicrohttpd library several times for each request: at the end of the header, for each part of the
// body, at the end of the body, and when the response is ready.
MHD_Result OnRequestProgress(void* contextPointer, MHD_Connection* connection, const char* path, const char* method,
                             const char*, const char* chunk, size_t* chunkSize, void** exchangePointer) {
    RequestContext& context = *static_cast<RequestContext*>(contextPointer);
    const bool isNewRequest = !*exchangePointer;
    if (isNewRequest) return StartRequest(context, connection, method, path, exchangePointer);
    HttpExchange& exchange = *static_cast<HttpExchange*>(*exchangePointer);
    const bool hasBodyPart = *chunkSize > 0;
    if (hasBodyPart) {
        exchange.ReceiveBody({chunk, *chunkSize});
        *chunkSize = 0;  // number of bytes that are still unprocessed
        return MHD_YES;
    }
    if (exchange.HasResponse()) return QueueResponse(connection, exchange.GetResponse(), context);
    if (exchange.IsRejected()) return RespondToRejectedRequest(connection, exchange, context);
    ProcessInBackground(context, connection, exchange);
    return MHD_YES;
}

void OnRequestEnd(void*, MHD_Connection*, void** exchangePointer, MHD_RequestTerminationCode) {
    delete static_cast<HttpExchange*>(*exchangePointer);
}

std::string ReadRequiredFile(const std::string& file) {
    const auto content = ReadFile(file);
    if (!content) throw std::runtime_error(file + " cannot be read");
    return *content;
}

// Returns the content of the certificate file, followed by the content of the key file. A file that cannot be read
// counts as empty.
std::string ReadCertificateAndKey(const ServerSettings& settings) {
    return ReadFile(settings.Certificate).value_or("") + ReadFile(settings.PrivateKey).value_or("");
}

// Resolves the host's address. Throws if the host is unknown.
std::shared_ptr<addrinfo> ResolveAddress(const std::string& host, int port) {
    const addrinfo hints{.ai_flags = AI_PASSIVE, .ai_socktype = SOCK_STREAM};
    addrinfo* address = nullptr;
    const int error = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &address);
    if (error != 0) throw std::runtime_error("there is no address " + host);
    return {address, freeaddrinfo};
}

// Returns half of the number of files that the process may open, but at most 5,000. The other half is for everything
// except connections.
unsigned GetMaxConnections() {
    constexpr rlim_t maxConnections = 5'000;
    rlimit openFiles{};
    getrlimit(RLIMIT_NOFILE, &openFiles);
    return unsigned(std::min(openFiles.rlim_cur / 2, maxConnections));
}

int GetSocket(MHD_Daemon* daemon) { return MHD_get_daemon_info(daemon, MHD_DAEMON_INFO_LISTEN_FD)->listen_fd; }

bool UsesHttps(const ServerSettings& settings) { return !settings.Certificate.empty(); }

// The options of the libmicrohttpd library for HTTPS. The options contain pointers to `certificate` and `key`, so this
// object must exist until the server has started.
class HttpsOptions {
public:
    explicit HttpsOptions(const ServerSettings& settings) {
        if (!UsesHttps(settings)) return;
        certificate = ReadRequiredFile(settings.Certificate);
        key = ReadRequiredFile(settings.PrivateKey);
        char* const allowedProtocols = const_cast<char*>("NORMAL:-VERS-TLS1.0:-VERS-TLS1.1");
        options = {{MHD_OPTION_HTTPS_MEM_CERT, 0, certificate.data()},
                   {MHD_OPTION_HTTPS_MEM_KEY, 0, key.data()},
                   {MHD_OPTION_HTTPS_PRIORITIES, 0, allowedProtocols},
                   {MHD_OPTION_END}};
    }
    HttpsOptions(const HttpsOptions&) = delete;

    MHD_OptionItem* GetOptions() { return options.data(); }

private:
    std::string certificate, key;
    std::vector<MHD_OptionItem> options{{MHD_OPTION_END}};
};

unsigned GetServerFlags(const ServerSettings& settings, const addrinfo& address) {
    unsigned flags = MHD_USE_EPOLL_INTERNAL_THREAD | MHD_ALLOW_SUSPEND_RESUME;
    if (address.ai_family == AF_INET6) flags |= MHD_USE_DUAL_STACK;
    if (UsesHttps(settings)) flags |= MHD_USE_TLS;
    return flags;
}

// Returns the reason why the library could not start a server. `errorNumber` is 0 if the certificate is invalid.
std::runtime_error GetStartError(const std::string& host, int errorNumber) {
    if (errorNumber == 0) return std::runtime_error("the certificate and its key cannot be used");
    return std::runtime_error("the port is not available on " + host + ": " + std::strerror(errorNumber));
}

constexpr int NewSocket = -1;

// Returns a copy of the socket for the libmicrohttpd library. The library closes the socket that it receives, even if
// the server cannot start. The copy keeps the original socket open. `NewSocket` needs no copy, because it makes the
// library open a socket itself.
int CopySocketForLibrary(int socket) { return socket == NewSocket ? NewSocket : dup(socket); }

// Starts a server of the libmicrohttpd library. The server accepts connections on `listeningSocket`, even if another
// server still uses the same socket.
MHD_Daemon* StartDaemon(const ServerSettings& settings, RequestContext& context, int listeningSocket = NewSocket) {
    const std::shared_ptr<addrinfo> address = ResolveAddress(settings.Host, settings.Port);
    const unsigned flags = GetServerFlags(settings, *address);
    HttpsOptions httpsOptions(settings);
    const int librarySocket = CopySocketForLibrary(listeningSocket);
    constexpr uint16_t unusedPort = 0;  // `address` contains the port
    errno = 0;
    // clang-format off
    MHD_Daemon* daemon = MHD_start_daemon(flags, unusedPort, OnAccept, &context, OnRequestProgress, &context,
                                          MHD_OPTION_SOCK_ADDR, address->ai_addr,
                                          MHD_OPTION_LISTEN_SOCKET, librarySocket,
                                          MHD_OPTION_NOTIFY_CONNECTION, OnConnectionChange, &context,
                                          MHD_OPTION_NOTIFY_COMPLETED, OnRequestEnd, nullptr,
                                          MHD_OPTION_THREAD_POOL_SIZE, RequestContext::Threads,
                                          MHD_OPTION_CONNECTION_LIMIT, GetMaxConnections(),
                                          MHD_OPTION_CONNECTION_TIMEOUT, unsigned(settings.IdleTimeout),
                                          MHD_OPTION_CONNECTION_MEMORY_LIMIT, MaxHeaderSize,
                                          MHD_OPTION_ARRAY, httpsOptions.GetOptions(),
                                          MHD_OPTION_END);
    // clang-format on
    if (!daemon) throw GetStartError(settings.Host, errno);
    return daemon;
}

// Makes a server accept no more connections. The server's socket stays open until StopDaemon() is called.
void StopAcceptingConnections(MHD_Daemon* daemon) { MHD_quiesce_daemon(daemon); }

// Stops a server that no longer accepts connections, and closes its socket.
void StopDaemon(MHD_Daemon* daemon) {
    const int socket = GetSocket(daemon);
    MHD_stop_daemon(daemon);
    close(socket);
}
}  // namespace

HttpServer::HttpServer(const ServerSettings& settings, IRequestHandler& handler)
    : settings(settings),
      context(std::make_unique<RequestContext>(handler, GetMaxConnections(), settings)),
      lastTriedCertificate(ReadCertificateAndKey(settings)),
      daemon(StartDaemon(settings, *context)) {}

HttpServer::~HttpServer() {
    StopAcceptingConnections(daemon);
    WaitForOpenRequests();
    context->PendingCalls.FinishAllTasks();
    if (daemonWithOldCertificate) StopDaemon(daemonWithOldCertificate);
    StopDaemon(daemon);
}

void HttpServer::WaitForOpenRequests() const {
    constexpr std::chrono::milliseconds checkInterval(5);
    const auto deadline = std::chrono::steady_clock::now() + ShutdownTimeout;
    while (context->Exchanges > 0 && std::chrono::steady_clock::now() < deadline)
        std::this_thread::sleep_for(checkInterval);
}

void HttpServer::ReloadCertificate() {
    StopOldServerIfIdle();
    if (daemonWithOldCertificate) return;
    const std::string certificate = ReadCertificateAndKey(settings);
    if (certificate == lastTriedCertificate) return;
    lastTriedCertificate = certificate;  // also if the certificate is invalid, so that the server does not try it again
    MHD_Daemon* newDaemon = StartDaemon(settings, *context, GetSocket(daemon));
    daemonWithOldCertificate = daemon;
    daemon = newDaemon;
    StopAcceptingConnections(daemonWithOldCertificate);
}

void HttpServer::StopOldServerIfIdle() {
    if (!daemonWithOldCertificate) return;
    const auto* info = MHD_get_daemon_info(daemonWithOldCertificate, MHD_DAEMON_INFO_CURRENT_CONNECTIONS);
    const bool isInUse = info->num_connections > 0;
    if (isInUse) return;
    StopDaemon(daemonWithOldCertificate);
    daemonWithOldCertificate = nullptr;
}

int HttpServer::Port() const { return MHD_get_daemon_info(daemon, MHD_DAEMON_INFO_BIND_PORT)->port; }
