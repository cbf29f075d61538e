#include <gtest/gtest.h>

#include <atomic>
#include <csignal>
#include <filesystem>
#include <thread>

#include "engine/base/Files.h"
#include "tests/support/Certificate.h"
#include "tests/support/Local.h"

namespace {
namespace fs = std::filesystem;

struct BadServer {
    const char* Name;
    bool HangsUp;
    const char* Fault;  // the error's name in the game's log
};
void PrintTo(const BadServer& server, std::ostream* out) { *out << server.Name; }

// Runs the game against a server that never completes a response.
class Silence : public testing::TestWithParam<BadServer> {
protected:
    Silence() {
        fs::create_directories(home + "/assets");
        WriteCertificate(certificate, "localhost");
    }
    ~Silence() { fs::remove_all(home); }

    // Creates a copy of the game whose settings contain this server address.
    void Install(const std::string& address) const {
        fs::path program = fs::read_symlink("/proc/self/exe").replace_filename("game");
        fs::copy_file(program, home + "/game");
        for (auto& part : fs::directory_iterator("assets"))
            if (part.path().filename() != "settings.txt")
                fs::create_symlink(fs::absolute(part), home + "/" + part.path().string());
        WriteFile(home + "/window.txt", "270 480");  // a small window renders faster
        WriteFile(home + "/assets/settings.txt", "ServerAddress " + address + "\n" + *ReadFile("assets/settings.txt"));
    }

    const std::string home = testing::TempDir() + "silence", certificate = home + "/certificate.pem";
};

TEST_P(Silence, EndsNoGame) {
    std::atomic<bool> isOver = false;
    Local<httplib::SSLServer> server(certificate.c_str(), certificate.c_str());
    server->set_pre_routing_handler([&](const httplib::Request&, httplib::Response& answer) {
        while (!GetParam().HangsUp && !isOver) std::this_thread::sleep_for(std::chrono::milliseconds(50));
        answer.set_content_provider(1000, "text/plain", [](size_t, size_t, httplib::DataSink& sink) {
            sink.write("half", 4);
            return false;
        });
        return httplib::Server::HandlerResponse::Handled;
    });
    Install(server.Start("https"));

    // Test programs ignore SIGPIPE, and SIGHUP too if they were started that way. The game would inherit this, so `env`
    // restores both signals.
    std::string play = "cd " + home + " && echo $$ && SSL_CERT_FILE=" + certificate +
                       " SDL_VIDEODRIVER=offscreen exec env --default-signal=PIPE,HUP ./game --log --profile . 2>&1";
    FILE* game = popen(play.c_str(), "r");
    pid_t id = 0;
    EXPECT_EQ(fscanf(game, "%d", &id), 1);
    std::string log, error = "[WebRequestService] " + std::string(GetParam().Fault);
    const int ending = GetParam().HangsUp ? SIGHUP : SIGTERM;  // the game has to exit normally after either signal
    for (char part[1000]; fgets(part, sizeof part, game);) {
        log += part;
        if (log.ends_with(error + "\n")) kill(id, ending);  // otherwise, the game would continue
    }
    EXPECT_EQ(pclose(game), 0) << log;
    EXPECT_NE(log.find(error), log.npos) << log;
    isOver = true;
}
INSTANTIATE_TEST_SUITE_P(Long, Silence,
                         testing::Values(BadServer{"SaysNothing", false, "TimedOut"},
                                         BadServer{"HangsUp", true, "Broken"}),
                         testing::PrintToStringParamName());
}  // namespace
