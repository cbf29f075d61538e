#include "ui/events/hub/EventDatesFetch.h"

#include "engine/base/Time.h"
#include "save/RemoteConfig.h"
#include "save/events/EventModeUtils.h"
#include "services/remote/RemoteConfigService.h"

using EventModeUtils::GetToday;

bool EventDatesFetch::IsDue() const {
    const bool hasDatesOfToday = Save::RemoteConfig.GetLastFetchTime().Date() == GetToday();
    const bool hasTriedToday = dayOfLastAttempt == GetToday();
    return !hasDatesOfToday && (!hasTriedToday || Time::RealTimeNow() >= nextRetry);
}

Until EventDatesFetch::Start() {
    constexpr double timeout = 5, retryInterval = 60;  // seconds
    const double startTime = Time::RealTimeNow();
    dayOfLastAttempt = GetToday();
    nextRetry = startTime + retryInterval;
    Task<> fetching = Game().GetService<IRemoteConfigService>()->Fetch();
    return Until([=] { return fetching.IsDone() || Time::RealTimeNow() >= startTime + timeout; });
}
