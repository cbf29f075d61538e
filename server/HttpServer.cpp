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
constexpr size_t LargestHead = 8 << 10;  // each line takes as much from the beginning
constexpr std::chrono::seconds LongestFarewell(5);

std::string Header(MHD_Connection* line, const char* name) {
    const char* value = MHD_lookup_connection_value(line, MHD_HEADER_KIND, name);
    return value ? value : "";
}

std::string CallerOn(MHD_Connection* line) {
    return Connections::GetClientId(MHD_get_connection_info(line, MHD_CONNECTION_INFO_CLIENT_ADDRESS)->client_addr);
}

// The library asks this before it opens a line, and tells of each that is opened or about to be closed.
MHD_Result MayCome(void* traffic, const sockaddr* address, socklen_t) {
    return static_cast<RequestContext*>(traffic)->OpenConnections.CanConnect(Connections::GetClientId(address))
               ? MHD_YES
               : MHD_NO;
}
void OnLine(void* traffic, MHD_Connection* line, void** state, MHD_ConnectionNotificationCode what) {
    Connections& lines = static_cast<RequestContext*>(traffic)->OpenConnections;
    if (what == MHD_CONNECTION_NOTIFY_CLOSED) return lines.Close(static_cast<Connections::Connection*>(*state));
    int socket = MHD_get_connection_info(line, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd;
    *state = lines.Open(CallerOn(line), socket);
}

// Each line carries one request.
MHD_Result Respond(MHD_Connection* line, const HttpServerResponse& answer, const RequestContext& traffic) {
    void* body = const_cast<char*>(answer.Body.data());
    MHD_Response* response = MHD_create_response_from_buffer(answer.Body.size(), body, MHD_RESPMEM_MUST_COPY);
    MHD_add_response_header(response, "Connection", "close");
    MHD_add_response_header(response, ResponseHeader::Time, ToText(traffic.Now()).c_str());
    if (!answer.Mark.empty()) MHD_add_response_header(response, ResponseHeader::Mark, answer.Mark.c_str());
    if (!answer.Body.empty()) MHD_add_response_header(response, "Content-Type", "application/json");
    MHD_Result queued = MHD_queue_response(line, unsigned(answer.Status), response);
    MHD_destroy_response(response);
    return queued;
}

// The library calls this at the end of a request's head, with each piece of its body, when there is no more, and again
// when the answer is ready.
MHD_Result OnRequest(void* all, MHD_Connection* line, const char* path, const char* method, const char*,
                     const char* piece, size_t* size, void** state) {
    RequestContext& traffic = *static_cast<RequestContext*>(all);
    if (!*state) {
        HttpServerRequest head{.Method = method,
                               .Path = path,
                               .ApiKey = Header(line, "x-api-key"),
                               .Authorization = Header(line, "Authorization"),
                               .KnownMark = Header(line, ResponseHeader::Mark),
                               .Sender = CallerOn(line)};
        void* open = MHD_get_connection_info(line, MHD_CONNECTION_INFO_SOCKET_CONTEXT)->socket_context;
        auto* begun = new HttpExchange(traffic, static_cast<Connections::Connection*>(open), std::move(head));
        *state = begun;
        return begun->IsUnauthorized() ? Respond(line, begun->GetResponse(), traffic) : MHD_YES;
    }
    auto& exchange = *static_cast<HttpExchange*>(*state);
    if (*size > 0) {
        exchange.ReceiveBody({piece, std::exchange(*size, 0)});
        return MHD_YES;
    }
    if (exchange.HasResponse()) return Respond(line, exchange.GetResponse(), traffic);
    MHD_suspend_connection(line);
    auto goOn = [&exchange, line](bool isStored) {
        if (!isStored) exchange.MarkAsFailed();
        MHD_resume_connection(line);
    };
    bool hasTurn = traffic.PendingCalls.Add(CallerOn(line), [&traffic, &exchange, goOn] {
        exchange.GetResponse();
        traffic.Handler.CallWhenStored(goOn);
    });
    if (!hasTurn) goOn(false);
    return MHD_YES;
}

void OnEnd(void*, MHD_Connection*, void** state, MHD_RequestTerminationCode) {
    delete static_cast<HttpExchange*>(*state);
}

std::string ReadWhole(const std::string& file) {
    auto text = ReadFile(file);
    if (!text) throw std::runtime_error(file + " cannot be read");
    return *text;
}

// Empty where neither can be read.
std::string ReadIdentity(const ServerSettings& settings) {
    return ReadFile(settings.Certificate).value_or("") + ReadFile(settings.PrivateKey).value_or("");
}

// Throws where there is no such address.
std::shared_ptr<addrinfo> AddressOf(const std::string& host, int port) {
    addrinfo wanted{.ai_flags = AI_PASSIVE, .ai_socktype = SOCK_STREAM}, *found = nullptr;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0)
        throw std::runtime_error("there is no address " + host);
    return {found, freeaddrinfo};
}

// Half of the files that this program may open: the others are for all that is not a caller.
unsigned MostCallers() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    return unsigned(std::min<rlim_t>(files.rlim_cur / 2, 5'000));
}

int SocketOf(MHD_Daemon* daemon) { return MHD_get_daemon_info(daemon, MHD_DAEMON_INFO_LISTEN_FD)->listen_fd; }

// At the port of the former one, or else of the settings.
MHD_Daemon* Start(const ServerSettings& settings, RequestContext& traffic, MHD_Daemon* former = nullptr) {
    auto address = AddressOf(settings.Host, settings.Port);
    unsigned flags = MHD_USE_EPOLL_INTERNAL_THREAD | MHD_ALLOW_SUSPEND_RESUME;
    if (address->ai_family == AF_INET6) flags |= MHD_USE_DUAL_STACK;

    std::string certificate, key;
    MHD_OptionItem forHttps[] = {{MHD_OPTION_END}, {MHD_OPTION_END}, {MHD_OPTION_END}, {MHD_OPTION_END}};
    if (!settings.Certificate.empty()) {
        flags |= MHD_USE_TLS;
        certificate = ReadWhole(settings.Certificate);
        key = ReadWhole(settings.PrivateKey);
        forHttps[0] = {MHD_OPTION_HTTPS_MEM_CERT, 0, certificate.data()};
        forHttps[1] = {MHD_OPTION_HTTPS_MEM_KEY, 0, key.data()};
        forHttps[2] = {MHD_OPTION_HTTPS_PRIORITIES, 0, const_cast<char*>("NORMAL:-VERS-TLS1.0:-VERS-TLS1.1")};
    }
    int socket = former ? dup(SocketOf(former)) : -1;  // the library closes it in the end, also if it cannot start
    errno = 0;                                         // it stays so where the certificate is at fault
    // clang-format off
    auto* daemon = MHD_start_daemon(flags, 0, MayCome, &traffic, OnRequest, &traffic,
                                    MHD_OPTION_SOCK_ADDR, address->ai_addr,
                                    MHD_OPTION_LISTEN_SOCKET, socket,
                                    MHD_OPTION_NOTIFY_CONNECTION, OnLine, &traffic,
                                    MHD_OPTION_NOTIFY_COMPLETED, OnEnd, nullptr,
                                    MHD_OPTION_THREAD_POOL_SIZE, RequestContext::Threads,
                                    MHD_OPTION_CONNECTION_LIMIT, MostCallers(),
                                    MHD_OPTION_CONNECTION_TIMEOUT, unsigned(settings.IdleTimeout),
                                    MHD_OPTION_CONNECTION_MEMORY_LIMIT, LargestHead,
                                    MHD_OPTION_ARRAY, forHttps,
                                    MHD_OPTION_END);
    // clang-format on
    if (daemon) return daemon;
    if (errno == 0) throw std::runtime_error("the certificate and its key cannot be used");
    throw std::runtime_error("the port cannot be had on " + settings.Host + ": " + std::strerror(errno));
}

// One that has been quiesced leaves its socket open.
void Stop(MHD_Daemon* quiesced) {
    int socket = SocketOf(quiesced);
    MHD_stop_daemon(quiesced);
    close(socket);
}
}  // namespace

HttpServer::HttpServer(const ServerSettings& settings, IRequestHandler& handler)
    : settings(settings),
      traffic(std::make_unique<RequestContext>(handler, MostCallers(), settings)),
      identity(ReadIdentity(settings)),
      daemon(Start(settings, *traffic)) {}

HttpServer::~HttpServer() {
    MHD_quiesce_daemon(daemon);
    auto end = std::chrono::steady_clock::now() + LongestFarewell;
    while (traffic->Exchanges > 0 && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    traffic->PendingCalls.FinishAll();
    if (former) Stop(former);
    Stop(daemon);
}

void HttpServer::ReloadCertificate() {
    if (former) {
        bool isInUse = MHD_get_daemon_info(former, MHD_DAEMON_INFO_CURRENT_CONNECTIONS)->num_connections > 0;
        if (isInUse) return;
        Stop(std::exchange(former, nullptr));
    }
    std::string found = ReadIdentity(settings);
    if (found == identity) return;
    identity = found;
    former = std::exchange(daemon, Start(settings, *traffic, daemon));
    MHD_quiesce_daemon(former);
}

int HttpServer::Port() const { return MHD_get_daemon_info(daemon, MHD_DAEMON_INFO_BIND_PORT)->port; }
