/*
 * Sends requests to servers inside the test process and checks statuses, bodies and error names.
 * Handlers are registered before Start, which returns the address that the requests need. All
 * tests but the last block in SendHttpRequestAndWait; the last one calls Tasks::Update itself
 * until the response arrives. NameServer::Seconds and SSL_CERT_FILE affect the whole process, so
 * the tests set them back after use.
 */
#include "engine/device/Http.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <thread>

#include "tests/support/Certificate.h"
#include "tests/support/LocalServer.h"
#include "tests/support/NameServer.h"

namespace {
using PlainServer = LocalServer<httplib::Server>;

std::string GetErrorName(const HttpResponse& response) { return GetEnumName(response.Error); }

using Handler = httplib::Server::Handler;
Handler RespondWith(int status, const std::string& body) {
    // Captures copies, because the handler runs long after the caller's string is gone.
    return [=](const httplib::Request&, httplib::Response& res) {
        res.status = status;
        res.set_content(body, "text/plain");
    };
}
}  // namespace

TEST(Http, SendsRequestsAndReturnsResponses) {
    PlainServer server;
    server->Get("/strange", RespondWith(901, "own code"));
    server->Delete("/echo", [](const httplib::Request& req, httplib::Response& res) {
        res.set_content(req.body + req.get_header_value("x-api-key"), "text/plain");
    });
    std::string host = server.Start("http");

    // A status outside the standard ranges must reach the caller unchanged together with its body,
    // and still count as a failure.
    HttpResponse strange = SendHttpRequestAndWait({.Url = host + "/strange"});
    EXPECT_EQ(strange.Status, 901);
    EXPECT_EQ(strange.Body, "own code");
    EXPECT_TRUE(strange.IsFailed());
    // The server answers with the body followed by the header, so "{}k" proves that both arrived.
    EXPECT_EQ(SendHttpRequestAndWait(
                  {.Url = host + "/echo", .Method = "DELETE", .Headers = {{"x-api-key", "k"}}, .Body = "{}"})
                  .Body,
              "{}k");
    EXPECT_EQ(SendHttpRequestAndWait({.Url = host + "/nothing"}).Status, 404);
}

TEST(Http, NeverSendsHeadersToAnotherHostAfterRedirects) {
    PlainServer here, there;
    // This start value tells "no request came" from "a request came without the key", which would
    // leave an empty string.
    std::string keyThere = "never asked", keyHere;
    there->Get("/end",
               [&](const httplib::Request& req, httplib::Response&) { keyThere = req.get_header_value("x-api-key"); });
    here->Get("/end",
              [&](const httplib::Request& req, httplib::Response&) { keyHere = req.get_header_value("x-api-key"); });
    std::string elsewhere = there.Start("http") + "/end";
    here->Get("/away", [&](const httplib::Request&, httplib::Response& res) { res.set_redirect(elsewhere); });
    here->Post("/away", [&](const httplib::Request&, httplib::Response& res) { res.set_redirect(elsewhere); });
    here->Get("/near", [&](const httplib::Request&, httplib::Response& res) { res.set_redirect("/end"); });
    here->Get("/round", [&](const httplib::Request&, httplib::Response& res) { res.set_redirect("/round"); });
    std::string host = here.Start("http");

    std::map<std::string, std::string> key{{"x-api-key", "secret"}};
    // A redirect after a POST is returned to the caller as it is, and the other server is never
    // contacted. The GET below is followed, but without its headers.
    EXPECT_EQ(SendHttpRequestAndWait({.Url = host + "/away", .Method = "POST", .Headers = key}).Status, 302);
    EXPECT_EQ(keyThere, "never asked");
    EXPECT_EQ(SendHttpRequestAndWait({.Url = host + "/away", .Headers = key}).Status, 200);
    EXPECT_EQ(keyThere, "");
    EXPECT_EQ(SendHttpRequestAndWait({.Url = host + "/near", .Headers = key}).Status, 200);
    EXPECT_EQ(keyHere, "secret");
    // The address redirects to itself, so following redirects has to end at some point, and it
    // ends with this error.
    EXPECT_EQ(GetErrorName(SendHttpRequestAndWait({.Url = host + "/round"})), "BadAddress");
}

TEST(Http, ReportsTheReasonForFailures) {
    PlainServer server;
    server->Get("/slow", [](const httplib::Request&, httplib::Response&) {
        std::this_thread::sleep_for(std::chrono::milliseconds(600));
    });
    server->Get("/long", RespondWith(200, std::string(5000, 'x')));
    std::string host = server.Start("http");
    // The handler sleeps for .6 s, three times as long as the request may take.
    EXPECT_EQ(GetErrorName(SendHttpRequestAndWait({.Url = host + "/slow", .TimeOut = .2})), "TimedOut");
    // The limit is inclusive: 5000 bytes are too many for 4999, but fit into 5000.
    EXPECT_EQ(GetErrorName(SendHttpRequestAndWait({.Url = host + "/long", .MaxSize = 4999})), "TooLarge");
    EXPECT_EQ(SendHttpRequestAndWait({.Url = host + "/long", .MaxSize = 5000}).Body.size(), 5000u);
    EXPECT_EQ(GetErrorName(SendHttpRequestAndWait({.Url = "http://localhost:1/"})), "NoConnection");
    // Plain http works with localhost in the other tests, but not with example.org. The whole host
    // name counts, so one that merely begins with localhost is refused, as is an address with a
    // user name.
    for (const char* url : {"", "nonsense", "ftp://localhost/", "http://example.org/", "http://localhost.example.org/",
                            "https://user@localhost/"})
        EXPECT_EQ(GetErrorName(SendHttpRequestAndWait({.Url = url})), "BadAddress") << url;
}

TEST(Http, RespectsTheTimeoutDuringSlowDnsLookups) {
    PlainServer server;
    // Atomic, because the handler runs on a thread of the server while the test reads the number.
    std::atomic<int> calls = 0;
    server->Get("/", [&](const httplib::Request&, httplib::Response&) { calls++; });
    std::string host = server.Start("http");
    NameServer::Seconds = 1;
    auto begin = std::chrono::steady_clock::now();
    EXPECT_EQ(GetErrorName(SendHttpRequestAndWait({.Url = host, .TimeOut = .2})), "TimedOut");
    // The lookup takes 1 s. Returning within .7 s shows that the caller does not wait for its end.
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(700));
    NameServer::Seconds = 0;
    // Waits until the slow lookup has surely ended. The request that was given up must not reach
    // the server afterwards.
    std::this_thread::sleep_for(std::chrono::milliseconds(1200));
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(SendHttpRequestAndWait({.Url = host}).Status, 200);
    EXPECT_EQ(calls, 1);
}

TEST(Http, TimesOutIfTheDnsServerDoesNotRespond) {
    PlainServer server;
    server->Get("/", RespondWith(200, "ok"));
    std::string host = server.Start("http");
    // The request has no timeout of its own here, so the limit for connecting must end it, two
    // seconds before the lookup would.
    NameServer::Seconds = HttpRequest::ConnectTimeout + 2;
    EXPECT_EQ(GetErrorName(SendHttpRequestAndWait({.Url = host})), "TimedOut") << "waited for the DNS server";
    NameServer::Seconds = 0;
}

TEST(Http, RejectsUntrustedCertificates) {
    std::string file = testing::TempDir() + "certificate.pem";
    WriteCertificate(file, "localhost");
    // The file contains both the certificate and its private key, so it is passed for both
    // parameters.
    LocalServer<httplib::SSLServer> server(file.c_str(), file.c_str());
    server->Get("/", RespondWith(200, "ok"));
    std::string host = server.Start("https");
    EXPECT_EQ(GetErrorName(SendHttpRequestAndWait({.Url = host})), "NotTrusted");

    // Makes the certificate trusted. A request was already sent before, so the client must not
    // keep the trusted certificates from its first use.
    setenv("SSL_CERT_FILE", file.c_str(), 1);
    EXPECT_EQ(SendHttpRequestAndWait({.Url = host}).Body, "ok");
    // This is the same server and port, but addressed by number. Trusting the certificate is not
    // enough if it names only localhost.
    EXPECT_EQ(GetErrorName(SendHttpRequestAndWait({.Url = "https://127.0.0.1" + host.substr(host.rfind(':'))})),
              "NotTrusted")
        << "the certificate names another host";
    unsetenv("SSL_CERT_FILE");
    remove(file.c_str());
}

TEST(Http, ReturnsResponsesOnTheMainThread) {
    PlainServer server;
    server->Get("/", RespondWith(200, "ok"));
    Task<HttpResponse> response = SendHttpRequest({.Url = server.Start("http")});
    // The response cannot be there yet, even if the server was quick, as it is only delivered by
    // the calls of Tasks::Update below.
    EXPECT_FALSE(response.IsDone());
    while (!response.IsDone()) Tasks::Update();
    EXPECT_EQ(response.Get().Body, "ok");
    Tasks::WaitForWorkerThreads();
}
