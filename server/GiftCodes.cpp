#include "server/GiftCodes.h"

#include "server/Keys.h"

GiftCodes::GiftCodes(Database& database, const ServerSettings& settings)
    : database(database),
      guesses(settings.GuessesAnHour, TimeSpan::FromHours(1)),
      guessesOfNew(10 * settings.GuessesAnHour, TimeSpan::FromHours(1)),
      guessesFromAddress(100 * settings.GuessesAnHour, TimeSpan::FromHours(1)) {}

bool GiftCodes::Add(const GiftCode& gift) {
    Value uses = gift.Uses ? Value(*gift.Uses) : Value();
    Value expiry = gift.ExpiresAt ? Value(gift.ExpiresAt->Ticks) : Value();
    Value added = database.First("INSERT OR IGNORE INTO gifts VALUES (?, ?, ?, ?) RETURNING Code",
                                 {gift.Code, gift.Value, uses, expiry});
    return !added.IsNull();
}

// Accounts cost nothing, so all that share an address share what may be guessed there, and new ones a small part of it:
// a whole town can have one address.
bool GiftCodes::MayGuess(const Call& call) {
    return guesses.Has(call.Account, call.Now) && guessesFromAddress.Has(call.Sender, call.Now) &&
           (!IsNew(call) || guessesOfNew.Has(call.Sender, call.Now));
}

void GiftCodes::NoteGuess(const Call& call) {
    guesses.Use(call.Account);
    guessesFromAddress.Use(call.Sender);
    if (IsNew(call)) guessesOfNew.Use(call.Sender);
}

bool GiftCodes::IsNew(const Call& call) {
    Value isOld = database.First("SELECT 1 FROM accounts WHERE Id = ? AND CreatedAt <= ?",
                                 {call.Account, ToText(call.Now.AddDays(-1))});
    return isOld.IsNull();
}

bool GiftCodes::IsFirst(const std::string& code, const std::string& who) {
    return !database.First("INSERT OR IGNORE INTO redeemed VALUES (?, ?) RETURNING Code", {code, who}).IsNull();
}

Value GiftCodes::Redeem(const Call& call) {
    std::string typed = call.Needed("Id");
    if (!MayGuess(call)) throw Refusal{Status::TooOften};
    Value known = database.First("SELECT Code FROM gifts WHERE Code = ?", {typed});
    if (known.IsNull()) {
        NoteGuess(call);
        throw Refusal{Status::GiftUnknown};
    }
    std::string code = known.Find("Code")->ToText();  // as it was added
    std::string claim = "claim " + Keys::Hash(call.Text("Claim"));
    Value toldBefore = database.First(R"(SELECT Code AS Id, Code AS Name, Value FROM gifts
        WHERE Code = ?1 AND EXISTS (SELECT 1 FROM redeemed WHERE Code = ?1 AND Who = ?2))",
                                      {code, claim});
    if (!toldBefore.IsNull()) return toldBefore;

    bool isFirst = IsFirst(code, "account " + call.Account) && IsFirst(code, "device " + call.Device) &&
                   IsFirst(code, "progress " + call.Needed("Progress"));
    if (!isFirst) throw Refusal{Status::GiftUsed};

    Value gift = database.First(R"(UPDATE gifts SET UsesLeft = UsesLeft - 1
        WHERE Code = ? AND (UsesLeft IS NULL OR UsesLeft > 0) AND (ExpiresAt IS NULL OR ExpiresAt > ?)
        RETURNING Code AS Id, Code AS Name, Value)",
                                {code, call.Now.Ticks});
    if (gift.IsNull()) throw Refusal{Status::GiftExpired};
    if (!call.Text("Claim").empty()) IsFirst(code, claim);
    return gift;
}

Value GiftCodes::Preview(const Call& call) {
    database.Run("SAVEPOINT preview");
    Value answer = Redeem(call);
    database.Run("ROLLBACK TO preview");
    return answer;
}
