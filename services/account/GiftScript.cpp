// A test script command that creates gift codes.
#include "engine/script/Script.h"
#include "framework/UnbiasedTime.h"
#include "services/web/BuiltInServer.h"

namespace {
void AddGiftCode(ScriptWords& words) {
    GiftCode giftCode;
    giftCode.Code = words.ReadNextText();
    giftCode.Value = words.ReadNextText();
    // The optional words are read by position, so DAYS can only follow USES: a command ending in
    // `1 7` sets one use and an expiry seven days from now. Omitted words leave the defaults of
    // GiftCode.
    if (words.HasMoreWords()) giftCode.Uses = int(words.ReadNextNumber());
    if (words.HasMoreWords()) giftCode.ExpiresAt = UnbiasedTime::UtcNow().AddDays(words.ReadNextNumber());
    const bool isNewCode = GetOrStartBuiltInServer()->AddGiftCode(giftCode);
    // Throws so that a script does not go on with the older gift of the same code.
    if (!isNewCode) throw ScriptError{"this code already exists"};
}
const ScriptCommand gift("gift CODE VALUE [USES [DAYS]]", "creates a gift code on the game's server", AddGiftCode);
}  // namespace
