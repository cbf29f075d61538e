/*
 * Turns a fetched list of names and values into a complete set, stores it in Preferences and
 * raises a signal. GetValue() reads that storage instead of the response, and the subscriber to
 * OnFetchSuccess uses it to fill the player's record. The defaults from RemoteConfigSave decide
 * which names exist.
 */
#include "services/remote/RemoteConfigService.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/SimulatedServiceFailure.h"
#include "framework/UnbiasedTime.h"
#include "save/RemoteConfig.h"
#include "services/remote/LocalRemoteConfig.h"

namespace {
// Simulates the server: returns the values of a local file in the next frame.
Task<std::optional<std::vector<SettingLine>>> FetchFromSimulatedServer() {
    co_await NextFrame();
    if (SimulatedServiceFailure::ShouldSimulateFailure("RemoteConfigService")) co_return std::nullopt;
    co_return LocalRemoteConfig::LoadConfigValues(UnbiasedTime::UtcNow());
}

class RemoteConfigService : public IRemoteConfigService {
public:
    Task<> OnInit(Architecture&) override {
        // Not awaited, so OnInit() does not wait for the response.
        Fetch();
        co_return;
    }

    Task<> Fetch() override {
        const std::optional<std::vector<SettingLine>> fetchedValues = co_await FetchFromSimulatedServer();
        if (!fetchedValues) {
            LogWarning("[RemoteConfigService] Cannot fetch the remote configuration");
            OnFetchError.Raise();
            co_return;
        }
        // A value that is missing in the response is reset to its default.
        std::map<std::string, std::string> values = defaults;
        // If a name occurs twice, first with 1 and then with 2, the value 2 remains.
        for (const SettingLine& fetched : *fetchedValues) {
            const bool isKnownName = values.contains(fetched.Name);
            if (isKnownName) values[fetched.Name] = fetched.Value;
        }
        // Stores everything before raising the signal, because subscribers read the values back
        // through GetValue().
        for (const auto& [name, value] : values) Preferences::Set(name, value);
        OnFetchSuccess.Raise();
    }

    std::string GetValue(const std::string& name) const override {
        if (!defaults.contains(name)) return {};
        return Preferences::GetText(name, defaults.at(name));
    }

private:
    const std::map<std::string, std::string> defaults = RemoteConfigSave().Configs;
};
SERVICE(IRemoteConfigService, RemoteConfigService)
}  // namespace

void CopyRemoteValuesToRecordAfterFetch() {
    auto* service = Game().GetService<IRemoteConfigService>();
    service->OnFetchSuccess.Subscribe([service] {
        // Changes only the texts, so the record keeps its set of names. The event comes last, when
        // the record is complete.
        for (auto& [name, text] : Save::RemoteConfig.Configs) text = service->GetValue(name);
        Save::RemoteConfig.UpdateFetchTime();
        Save::MarkRecordsChanged();
        On::RemoteConfigComplete.Post();
    });
}
