#include "ui/settings/CloudCopyOffer.h"

#include "save/storage/DamagedRecords.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
std::optional<CloudSave::Stored> found;

class CloudCopyFetcher : public Component {
    void OnStart() override {
        static bool hasAsked = false;
        if (!DamagedRecords::Names().empty() && !std::exchange(hasAsked, true)) Fetch();
    }

    static Task<> Fetch() { found = co_await CloudSave::Download(); }
};
COMPONENT(CloudCopyFetcher)
}  // namespace

bool CloudCopyOffer::IsDue() { return found && !DamagedRecords::Names().empty(); }

void CloudCopyOffer::Open() {
    UICloudSaveConflict::Offer(std::move(*found));
    found.reset();
}
