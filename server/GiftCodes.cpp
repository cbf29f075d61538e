#include "server/GiftCodes.h"

#include "server/Keys.h"

GiftCodes::GiftCodes(Database& database, const ServerSettings& settings)
    : database(database),
      guesses(settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)),
      guessesOfNew(10 * settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)),
      guessesFromAddress(100 * settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)) {}

bool GiftCodes::Add(const GiftCode& gift) {
    Value uses = gift.Uses ? Value(*gift.Uses) : Value();
    Value expiry = gift.ExpiresAt ? Value(gift.ExpiresAt->Ticks) : Value();
    Value added = database.QueryFirst("INSERT OR IGNORE INTO gifts VALUES (?, ?, ?, ?) RETURNING Code",
                                      {gift.Code, gift.Value, uses, expiry});
    return !added.IsNull();
}

// Accounts cost nothing, so all that share an address share what may be guessed there, and new ones a small part of it:
// a whole town can have one address.
bool GiftCodes::CanTryCode(const ApiCall& call) {
    return guesses.IsAllowed(call.Account, call.Now) && guessesFromAddress.IsAllowed(call.Sender, call.Now) &&
           (!IsNewAccount(call) || guessesOfNew.IsAllowed(call.Sender, call.Now));
}

void GiftCodes::CountFailedTry(const ApiCall& call) {
    guesses.Consume(call.Account);
    guessesFromAddress.Consume(call.Sender);
    if (IsNewAccount(call)) guessesOfNew.Consume(call.Sender);
}

bool GiftCodes::IsNewAccount(const ApiCall& call) {
    Value isOld = database.QueryFirst("SELECT 1 FROM accounts WHERE Id = ? AND CreatedAt <= ?",
                                      {call.Account, ToText(call.Now.AddDays(-1))});
    return isOld.IsNull();
}

bool GiftCodes::MarkUsedBy(const std::string& code, const std::string& user) {
    return !database.QueryFirst("INSERT OR IGNORE INTO gifted VALUES (?, ?) RETURNING Code", {code, user}).IsNull();
}

Value GiftCodes::Redeem(const ApiCall& call) {
    std::string typed = call.GetRequiredText("Id");
    if (!CanTryCode(call)) throw ApiError{HttpStatus::TooOften};
    Value known = database.QueryFirst("SELECT Code FROM gifts WHERE Code = ?", {typed});
    if (known.IsNull()) {
        CountFailedTry(call);
        throw ApiError{HttpStatus::GiftUnknown};
    }
    std::string code = known.Find("Code")->ToText();  // as it was added
    std::string claim = "claim " + Keys::Hash(call.GetText("Claim"));
    Value toldBefore = database.QueryFirst(R"(SELECT Code AS Id, Code AS Name, Value FROM gifts
        WHERE Code = ?1 AND EXISTS (SELECT 1 FROM gifted WHERE Code = ?1 AND Who = ?2))",
                                           {code, claim});
    if (!toldBefore.IsNull()) return toldBefore;

    bool isFirst = MarkUsedBy(code, "account " + call.Account) && MarkUsedBy(code, "device " + call.Device) &&
                   MarkUsedBy(code, "progress " + call.GetRequiredText("Progress"));
    if (!isFirst) throw ApiError{HttpStatus::GiftUsed};

    Value gift = database.QueryFirst(R"(UPDATE gifts SET UsesLeft = UsesLeft - 1
        WHERE Code = ? AND (UsesLeft IS NULL OR UsesLeft > 0) AND (ExpiresAt IS NULL OR ExpiresAt > ?)
        RETURNING Code AS Id, Code AS Name, Value)",
                                     {code, call.Now.Ticks});
    if (gift.IsNull()) throw ApiError{HttpStatus::GiftExpired};
    if (!call.GetText("Claim").empty()) MarkUsedBy(code, claim);
    return gift;
}

Value GiftCodes::Preview(const ApiCall& call) {
    database.Query("SAVEPOINT preview");
    Value answer = Redeem(call);
    database.Query("ROLLBACK TO preview");
    return answer;
}
