#include "ui/settings/CloudCopyOffer.h"

#include "framework/storage/StoredList.h"
#include "save/Search.h"
#include "save/storage/DamagedRecords.h"
#include "services/account/Account.h"
#include "services/account/CloudMarks.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
std::optional<CloudSave::Stored> found;

class CloudCopyFetcher : public Component {
    void OnWake() override { Listen(On::UploadHeldUp, &CloudCopyFetcher::OnUploadHeldUp); }
    void OnStart() override {
        if (DamagedRecords::HavePlayers() && !hasCome) Fetch();
    }

    // Who leaves the question open is not asked again about the same copy: he finds it in the settings.
    void OnUploadHeldUp(const std::string& mark) {
        std::vector<std::string> all = asked.Read();
        if (!AddOnce(all, mark)) return;
        asked.Write(all);
        Fetch();
    }

    static Task<> Fetch() {
        if (co_await Account::Reach()) found = co_await CloudSave::Download();
        hasCome |= found.has_value();
    }

    static inline const StoredList<std::string> asked{"CloudSave/Asked"};
    static inline bool hasCome = false;  // since the game began
};
COMPONENT(CloudCopyFetcher)
}  // namespace

// He may have decided in the settings meanwhile.
bool CloudCopyOffer::IsDue() {
    return found && (DamagedRecords::HavePlayers() || !Holds(CloudMarks::Known(), found->Mark));
}

void CloudCopyOffer::Open() {
    UICloudSaveConflict::Offer(std::move(*found));
    found.reset();
}
