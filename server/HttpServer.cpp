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

std::string GetHeader(MHD_Connection* connection, const char* name) {
    const char* value = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, name);
    return value ? value : "";
}

std::string GetClient(MHD_Connection* connection) {
    return Connections::GetClientId(
        MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CLIENT_ADDRESS)->client_addr);
}

// Called by the libmicrohttpd library before it accepts a connection.
MHD_Result OnAccept(void* context, const sockaddr* address, socklen_t) {
    return static_cast<RequestContext*>(context)->OpenConnections.CanConnect(Connections::GetClientId(address))
               ? MHD_YES
               : MHD_NO;
}
void OnConnectionChange(void* context, MHD_Connection* connection, void** state,
                        MHD_ConnectionNotificationCode change) {
    Connections& connections = static_cast<RequestContext*>(context)->OpenConnections;
    if (change == MHD_CONNECTION_NOTIFY_CLOSED)
        return connections.RemoveConnection(static_cast<Connections::Connection*>(*state));
    int socket = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd;
    *state = connections.AddConnection(GetClient(connection), socket);
}

// Queues the response. Connections are closed after one request.
MHD_Result Respond(MHD_Connection* connection, const HttpServerResponse& response, const RequestContext& context) {
    void* body = const_cast<char*>(response.Body.data());
    MHD_Response* message = MHD_create_response_from_buffer(response.Body.size(), body, MHD_RESPMEM_MUST_COPY);
    MHD_add_response_header(message, "Connection", "close");
    MHD_add_response_header(message, ResponseHeader::Time, ToText(context.Now()).c_str());
    if (!response.DatabaseId.empty())
        MHD_add_response_header(message, ResponseHeader::DatabaseId, response.DatabaseId.c_str());
    if (!response.Body.empty()) MHD_add_response_header(message, "Content-Type", "application/json");
    MHD_Result queued = MHD_queue_response(connection, unsigned(response.Status), message);
    MHD_destroy_response(message);
    return queued;
}

// Called by the libmicrohttpd library several times for each request: at the end of the header, for each part of the
// body, at the end of the body, and when the response is ready.
MHD_Result HandleLibraryCall(void* contextPointer, MHD_Connection* connection, const char* path, const char* method,
                             const char*, const char* chunk, size_t* size, void** state) {
    RequestContext& context = *static_cast<RequestContext*>(contextPointer);
    if (!*state) {
        HttpServerRequest header{.Method = method,
                                 .Path = path,
                                 .ApiKey = GetHeader(connection, "x-api-key"),
                                 .Authorization = GetHeader(connection, "Authorization"),
                                 .KnownDatabaseId = GetHeader(connection, ResponseHeader::DatabaseId),
                                 .Sender = GetClient(connection)};
        void* socketContext = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_SOCKET_CONTEXT)->socket_context;
        auto* exchange =
            new HttpExchange(context, static_cast<Connections::Connection*>(socketContext), std::move(header));
        *state = exchange;
        return exchange->IsUnauthorized() ? Respond(connection, exchange->GetResponse(), context) : MHD_YES;
    }
    auto& exchange = *static_cast<HttpExchange*>(*state);
    if (*size > 0) {
        exchange.ReceiveBody({chunk, std::exchange(*size, 0)});
        return MHD_YES;
    }
    if (exchange.HasResponse()) return Respond(connection, exchange.GetResponse(), context);
    MHD_suspend_connection(connection);
    auto resume = [&exchange, connection](bool isStored) {
        if (!isStored) exchange.ReplaceResponseWithError();
        MHD_resume_connection(connection);
    };
    bool isQueued = context.PendingCalls.AddTask(GetClient(connection), [&context, &exchange, resume] {
        exchange.GetResponse();
        context.Handler.CallWhenChangesStored(resume);
    });
    if (!isQueued) resume(false);
    return MHD_YES;
}

void OnRequestEnd(void*, MHD_Connection*, void** state, MHD_RequestTerminationCode) {
    delete static_cast<HttpExchange*>(*state);
}

std::string ReadRequiredFile(const std::string& file) {
    auto text = ReadFile(file);
    if (!text) throw std::runtime_error(file + " cannot be read");
    return *text;
}

// Returns the certificate and its key, or an empty text if they cannot be read.
std::string ReadCertificateAndKey(const ServerSettings& settings) {
    return ReadFile(settings.Certificate).value_or("") + ReadFile(settings.PrivateKey).value_or("");
}

// Resolves the host's address. Throws if the host is unknown.
std::shared_ptr<addrinfo> ResolveAddress(const std::string& host, int port) {
    addrinfo hints{.ai_flags = AI_PASSIVE, .ai_socktype = SOCK_STREAM}, *resolved = nullptr;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &resolved) != 0)
        throw std::runtime_error("there is no address " + host);
    return {resolved, freeaddrinfo};
}

// Returns half of the number of files that the process may open, but at most 5,000. The other half is for everything
// except connections.
unsigned GetMaxConnections() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    return unsigned(std::min<rlim_t>(files.rlim_cur / 2, 5'000));
}

int GetSocket(MHD_Daemon* daemon) { return MHD_get_daemon_info(daemon, MHD_DAEMON_INFO_LISTEN_FD)->listen_fd; }

// Starts a server of the libmicrohttpd library. Reuses the socket of the server `previous` if it is not null.
MHD_Daemon* Start(const ServerSettings& settings, RequestContext& context, MHD_Daemon* previous = nullptr) {
    auto address = ResolveAddress(settings.Host, settings.Port);
    unsigned flags = MHD_USE_EPOLL_INTERNAL_THREAD | MHD_ALLOW_SUSPEND_RESUME;
    if (address->ai_family == AF_INET6) flags |= MHD_USE_DUAL_STACK;

    std::string certificate, key;
    MHD_OptionItem httpsOptions[] = {{MHD_OPTION_END}, {MHD_OPTION_END}, {MHD_OPTION_END}, {MHD_OPTION_END}};
    if (!settings.Certificate.empty()) {
        flags |= MHD_USE_TLS;
        certificate = ReadRequiredFile(settings.Certificate);
        key = ReadRequiredFile(settings.PrivateKey);
        httpsOptions[0] = {MHD_OPTION_HTTPS_MEM_CERT, 0, certificate.data()};
        httpsOptions[1] = {MHD_OPTION_HTTPS_MEM_KEY, 0, key.data()};
        httpsOptions[2] = {MHD_OPTION_HTTPS_PRIORITIES, 0, const_cast<char*>("NORMAL:-VERS-TLS1.0:-VERS-TLS1.1")};
    }
    // A copy of the socket, because the library closes it even if the server cannot start.
    int socket = previous ? dup(GetSocket(previous)) : -1;
    errno = 0;  // errno remains 0 if the certificate is invalid
    // clang-format off
    auto* daemon = MHD_start_daemon(flags, 0, OnAccept, &context, HandleLibraryCall, &context,
                                    MHD_OPTION_SOCK_ADDR, address->ai_addr,
                                    MHD_OPTION_LISTEN_SOCKET, socket,
                                    MHD_OPTION_NOTIFY_CONNECTION, OnConnectionChange, &context,
                                    MHD_OPTION_NOTIFY_COMPLETED, OnRequestEnd, nullptr,
                                    MHD_OPTION_THREAD_POOL_SIZE, RequestContext::Threads,
                                    MHD_OPTION_CONNECTION_LIMIT, GetMaxConnections(),
                                    MHD_OPTION_CONNECTION_TIMEOUT, unsigned(settings.IdleTimeout),
                                    MHD_OPTION_CONNECTION_MEMORY_LIMIT, MaxHeaderSize,
                                    MHD_OPTION_ARRAY, httpsOptions,
                                    MHD_OPTION_END);
    // clang-format on
    if (daemon) return daemon;
    if (errno == 0) throw std::runtime_error("the certificate and its key cannot be used");
    throw std::runtime_error("the port cannot be had on " + settings.Host + ": " + std::strerror(errno));
}

// Stops a server that no longer accepts connections, and closes its socket.
void Stop(MHD_Daemon* stopping) {
    int socket = GetSocket(stopping);
    MHD_stop_daemon(stopping);
    close(socket);
}
}  // namespace

HttpServer::HttpServer(const ServerSettings& settings, IRequestHandler& handler)
    : settings(settings),
      context(std::make_unique<RequestContext>(handler, GetMaxConnections(), settings)),
      certificateAndKey(ReadCertificateAndKey(settings)),
      daemon(Start(settings, *context)) {}

HttpServer::~HttpServer() {
    MHD_quiesce_daemon(daemon);
    auto deadline = std::chrono::steady_clock::now() + ShutdownTimeout;
    while (context->Exchanges > 0 && std::chrono::steady_clock::now() < deadline)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    context->PendingCalls.FinishAllTasks();
    if (previous) Stop(previous);
    Stop(daemon);
}

void HttpServer::ReloadCertificate() {
    if (previous) {
        bool isInUse = MHD_get_daemon_info(previous, MHD_DAEMON_INFO_CURRENT_CONNECTIONS)->num_connections > 0;
        if (isInUse) return;
        Stop(previous);
        previous = nullptr;
    }
    std::string reloaded = ReadCertificateAndKey(settings);
    if (reloaded == certificateAndKey) return;
    certificateAndKey = reloaded;
    MHD_Daemon* newDaemon = Start(settings, *context, daemon);
    previous = daemon;
    daemon = newDaemon;
    MHD_quiesce_daemon(previous);
}

int HttpServer::Port() const { return MHD_get_daemon_info(daemon, MHD_DAEMON_INFO_BIND_PORT)->port; }
