#include <gtest/gtest.h>

#include <atomic>
#include <csignal>
#include <filesystem>
#include <thread>

#include "engine/base/Files.h"
#include "tests/support/Certificate.h"
#include "tests/support/LocalServer.h"

namespace {
namespace fs = std::filesystem;

struct ServerBehavior {
    const char* Name;
    bool ClosesConnection;
    const char* LoggedError;  // name of the error that the game logs
};
void PrintTo(const ServerBehavior& server, std::ostream* out) { *out << server.Name; }

// Runs the game against a server that never completes a response.
class UnresponsiveServer : public testing::TestWithParam<ServerBehavior> {
protected:
    UnresponsiveServer() {
        fs::create_directories(folder + "/assets");
        WriteCertificate(certificate, "localhost");
    }
    ~UnresponsiveServer() { fs::remove_all(folder); }

    // Creates a copy of the game whose settings contain the address of the test server.
    void InstallGame(const std::string& address) const {
        fs::path program = fs::read_symlink("/proc/self/exe").replace_filename("game");
        fs::copy_file(program, folder + "/game");
        for (auto& entry : fs::directory_iterator("assets"))
            if (entry.path().filename() != "settings.txt")
                fs::create_symlink(fs::absolute(entry), folder + "/" + entry.path().string());
        WriteFile(folder + "/window.txt", "270 480");  // a small window renders faster
        WriteFile(folder + "/assets/settings.txt",
                  "ServerAddress " + address + "\n" + *ReadFile("assets/settings.txt"));
    }

    const std::string folder = testing::TempDir() + "unresponsive", certificate = folder + "/certificate.pem";
};

TEST_P(UnresponsiveServer, DoesNotEndTheGame) {
    std::atomic<bool> isOver = false;
    LocalServer<httplib::SSLServer> server(certificate.c_str(), certificate.c_str());
    server->set_pre_routing_handler([&](const httplib::Request&, httplib::Response& response) {
        while (!GetParam().ClosesConnection && !isOver) std::this_thread::sleep_for(std::chrono::milliseconds(50));
        response.set_content_provider(1000, "text/plain", [](size_t, size_t, httplib::DataSink& sink) {
            sink.write("half", 4);
            return false;
        });
        return httplib::Server::HandlerResponse::Handled;
    });
    InstallGame(server.Start("https"));

    // Test programs ignore SIGPIPE, and sometimes SIGHUP. The game would inherit this, so `env` restores the default
    // behavior of both signals.
    std::string command = "cd " + folder + " && echo $$ && SSL_CERT_FILE=" + certificate +
                          " SDL_VIDEODRIVER=offscreen exec env --default-signal=PIPE,HUP ./game --log --profile . 2>&1";
    FILE* game = popen(command.c_str(), "r");
    pid_t processId = 0;
    EXPECT_EQ(fscanf(game, "%d", &processId), 1);
    std::string log, expectedLine = "[WebRequestService] " + std::string(GetParam().LoggedError);
    // The game must exit normally after either signal.
    const int signal = GetParam().ClosesConnection ? SIGHUP : SIGTERM;
    for (char chunk[1000]; fgets(chunk, sizeof chunk, game);) {
        log += chunk;
        if (log.ends_with(expectedLine + "\n")) kill(processId, signal);  // stops the game after the expected error
    }
    EXPECT_EQ(pclose(game), 0) << log;
    EXPECT_NE(log.find(expectedLine), log.npos) << log;
    isOver = true;
}
INSTANTIATE_TEST_SUITE_P(Long, UnresponsiveServer,
                         testing::Values(ServerBehavior{"NeverResponds", false, "TimedOut"},
                                         ServerBehavior{"ClosesConnection", true, "Broken"}),
                         testing::PrintToStringParamName());
}  // namespace
