#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Time.h"
#include "server/AuthProvider.h"
#include "server/Server.h"
#include "server/ServerDatabase.h"
#include "tests/support/Caller.h"

// The body of a call that links an account with a test person.
inline std::string LinkOf(const std::string& person, AuthProvider provider = AuthProvider::Google) {
    return ToJson(Value::Map{{"ProviderId", ToProviderID(provider)},
                             {"UserId", person},
                             {"UserName", person},
                             {"IdToken", MakeTestUserToken(provider, person)}});
}

// A server for each test, with one gift code: MOON.
class OwnServer : public testing::Test {
protected:
    OwnServer() {
        Clock::StartSimulation(DateTime(2026, 1, 6, 8));
        settings.AcceptsTestUsers = true;
        settings.IdleTimeout = settings.TransferTimeout = 600;  // a busy machine makes callers slow
        Start();
        server->AddGiftCode({"MOON", "Currency;Coin;5"});
    }
    ~OwnServer() {
        server = nullptr;
        std::filesystem::remove_all(settings.Folder);
    }

    void Start() {
        server = nullptr;
        server = std::make_unique<Server>(settings);
    }
    Caller SignIn(const std::string& device) { return Caller::SignIn(server->GetAddress(), device); }
    // The status that the code brings him.
    static int Redeem(const Caller& caller, const std::string& code) {
        return caller.Ask("PUT", "/gift-code/{id}", ToJson(Value::Map{{"Id", code}, {"Progress", caller.Id}})).Status;
    }

    ServerSettings settings = ServerSettings::Load(testing::TempDir() + "server-" + std::to_string(getpid()));
    std::unique_ptr<Server> server;
};
