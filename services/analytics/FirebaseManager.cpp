#include "services/analytics/FirebaseManager.h"

#include "save/RemoteConfig.h"
#include "save/player/General.h"
#include "services/ads/AdService.h"
#include "services/remote/RemoteConfigService.h"

namespace {
void TakeRemoteValues(const IRemoteConfigService& remote) {
    for (auto& [name, text] : Save::RemoteConfig.Configs)
        if (remote.WasDelivered(name)) text = remote.GetValue(name).String;
    Save::RemoteConfig.Save();
    On::RemoteConfigComplete.Post();
}
}  // namespace

void FirebaseManager::Init() {
    auto* remote = Game().GetService<IRemoteConfigService>();
    remote->OnFetchSuccess.Subscribe([remote] { TakeRemoteValues(*remote); });
    Game().GetService<IAdService>()->RewardVideo->OnRewarded.Subscribe([](auto&) { Save::General.AdsReward(); });
}
