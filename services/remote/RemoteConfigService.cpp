#include "services/remote/RemoteConfigService.h"

#include <stdexcept>

#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "save/RemoteConfig.h"

float RemoteValue::Float() const {
    double number = 0;
    Value(String).ToNumber(number);
    return float(number);
}

bool RemoteValue::Boolean() const {
    bool flag = false;
    ReadValue(Value(String), flag);
    return flag;
}

namespace {
// A file plays the part of the server. It answers with the next step.
Task<std::vector<SettingLine>> AskServer() {
    co_await NextFrame();
    auto values = ReadSettings("assets/remote-config.txt");
    if (!values) throw std::runtime_error("assets/remote-config.txt cannot be read");
    co_return *values;
}

class RemoteConfigService : public IRemoteConfigService {
public:
    Task<> OnInit() override { return Fetch(); }

    Task<> Fetch() override {
        std::vector<SettingLine> fetched = co_await AskServer();
        for (auto& [line, name, value] : fetched) {
            Preferences::Set(name, value);
            auto known = Save::RemoteConfig.Configs.find(name);
            if (known != Save::RemoteConfig.Configs.end()) known->second = value;
        }
        Save::RemoteConfig.Save();
        On::RemoteConfigComplete.Post();
    }

    RemoteValue GetValue(const std::string& name) const override { return {Preferences::Text(name)}; }
};
SERVICE(IRemoteConfigService, RemoteConfigService)
}  // namespace
