#include "server/Accounts.h"

#include "engine/base/Utf8.h"
#include "server/AuthProvider.h"
#include "server/Keys.h"

namespace {
constexpr size_t IdBytes = 12, MarkBytes = 12, TokenBytes = 32;
constexpr size_t LongestAddress = 2048, LongestProof = 4096;

// Where the identities of one provider are kept.
struct Identities {
    AuthProvider Provider;
    const char *Column, *FindOwner, *Set;
};
const Identities AllIdentities[] = {
    {AuthProvider::Google, "GoogleId", "SELECT Id FROM accounts WHERE GoogleId = ?",
     "UPDATE accounts SET GoogleId = ? WHERE Id = ?"},
    {AuthProvider::Apple, "AppleId", "SELECT Id FROM accounts WHERE AppleId = ?",
     "UPDATE accounts SET AppleId = ? WHERE Id = ?"},
    {AuthProvider::Facebook, "FacebookId", "SELECT Id FROM accounts WHERE FacebookId = ?",
     "UPDATE accounts SET FacebookId = ? WHERE Id = ?"},
};

const Identities& IdentitiesOf(const Call& call) {
    AuthProvider provider = ToAuthenticationProvider(call.Needed("ProviderId"));
    for (auto& identities : AllIdentities)
        if (identities.Provider == provider) return identities;
    throw Refusal{Status::BadRequest};
}

// Others see a player's name and picture, so both are trimmed to what does them no harm.
std::string NameIn(const Call& call, const char* member) { return ShortLine(call.Text(member), Accounts::LongestName); }
std::string AvatarIn(const Call& call, const char* member) {
    std::string address = call.Text(member, LongestAddress);
    return address.starts_with("https://") ? address : "";
}

// Empty where there is no such row, or nothing in the cell.
std::string TextOf(const Value& row, const char* column) {
    const Value* cell = row.Find(column);
    return cell && !cell->IsNull() ? cell->ToText() : "";
}
}  // namespace

Accounts::Accounts(Database& database, const ServerSettings& settings)
    : database(database), settings(settings), room(settings.BytesADay, TimeSpan::FromDays(1)) {}

std::string Accounts::DeviceOf(const std::string& account, const std::string& token) {
    // Looked up by its hash: the time that takes tells nothing about a token.
    // A host who deletes accounts by other means than this server leaves their devices behind.
    Value row =
        database.First("SELECT Device FROM devices JOIN accounts ON Id = Account WHERE Token = ? AND Account = ?",
                       {Keys::Hash(token), account});
    if (row.IsNull()) throw Refusal{Status::Forbidden};
    return TextOf(row, "Device");
}

bool Accounts::IsBanned(const std::string& account) {
    return !database.First("SELECT 1 FROM accounts WHERE Id = ? AND Ban = 1", {account}).IsNull();
}

Value Accounts::SignIn(const Call& call) {
    std::string device = Keys::Hash(call.Needed("Id"));
    const Value* said = call.Body.Find("SignedOut");
    bool hasSignedOut = said && *said == Value(true);
    std::string account =
        TextOf(database.First("SELECT Account FROM devices JOIN accounts ON Id = Account WHERE Device = ?", {device}),
               "Account");
    if (account.empty() || hasSignedOut) account = HomeOf(device).value_or(account);
    if (account.empty() || (hasSignedOut && IsLinked(account))) account = Create(call, device, account);

    Value answer = Describe(account, {"Name", "Avatar", "Ban"});
    answer.Set("Token", Admit(device, account));
    return answer;
}

Value Accounts::Link(const Call& call) {
    const Identities& identities = IdentitiesOf(call);
    std::string person = call.Needed("UserId");
    std::string name = NameIn(call, "UserName"), avatar = AvatarIn(call, "UserAvatar");
    bool isTestPerson =
        Keys::AreEqual(call.Text("IdToken", LongestProof), TestPersonToken(identities.Provider, person));
    if (!isTestPerson || !settings.AcceptsTestPersons) throw Refusal{Status::Unauthorized};

    std::string account = TextOf(database.First(identities.FindOwner, {person}), "Id");
    if (account.empty()) {
        bool isTaken = !TextOf(Describe(call.Account, {}), identities.Column).empty();
        account = isTaken ? Create(call, call.Device, call.Account) : call.Account;
        database.Run(identities.Set, {person, account});
        database.Run("UPDATE accounts SET Name = ?, Avatar = ? WHERE Id = ? AND Name = ''", {name, avatar, account});
    }
    if (account != call.Account) database.Run("INSERT OR IGNORE INTO homes VALUES (?, ?)", {call.Device, call.Account});
    Value answer = Describe(account, {"UserName", "UserAvatar"});
    answer.Set("Token", Admit(call.Device, account));
    return answer;
}

Value Accounts::Unlink(const Call& call) {
    database.Run(IdentitiesOf(call).Set, {Value(), call.Account});
    return Describe(call.Account, {});
}

Value Accounts::Update(const Call& call) {
    if (call.Has("Name"))
        database.Run("UPDATE accounts SET Name = ? WHERE Id = ?", {NameIn(call, "Name"), call.Account});
    if (call.Has("Avatar"))
        database.Run("UPDATE accounts SET Avatar = ? WHERE Id = ?", {AvatarIn(call, "Avatar"), call.Account});
    if (call.Has("AppVersion"))
        database.Run("UPDATE accounts SET AppVersion = ? WHERE Id = ?", {call.Text("AppVersion"), call.Account});
    if (call.Has("Metadata")) Store(call);
    return Describe(call.Account, {"Name", "Avatar", "Ban", "SaveVersion", "SaveMark", "UpdatedAt"});
}

Value Accounts::Read(const Call& call) {
    Value answer = Describe(
        call.Account, {"Name", "Avatar", "Ban", "SaveVersion", "SaveMark", "AppVersion", "CreatedAt", "UpdatedAt"});
    Value copy = database.First("SELECT Metadata FROM accounts WHERE Id = ?", {call.Account});
    answer.Set("Metadata", TextOf(copy, "Metadata"));
    return answer;
}

Value Accounts::ReadVersion(const Call& call) {
    return Describe(call.Account, {"UserName", "UserAvatar", "Ban", "SaveVersion", "SaveMark"});
}

Value Accounts::Delete(const Call& call) {
    if (IsBanned(call.Account))
        database.Run("INSERT OR IGNORE INTO banned_devices SELECT Device FROM devices WHERE Account = ?",
                     {call.Account});
    database.Run("DELETE FROM accounts WHERE Id = ?", {call.Account});
    return Value::Map();
}

std::optional<std::string> Accounts::HomeOf(const std::string& device) {
    Value home = database.First("SELECT Account FROM homes JOIN accounts ON Id = Account WHERE Device = ?", {device});
    database.Run("DELETE FROM homes WHERE Device = ?", {device});
    if (home.IsNull()) return {};
    return TextOf(home, "Account");
}

bool Accounts::IsLinked(const std::string& account) {
    Value ids = Describe(account, {});
    return std::ranges::any_of(AllIdentities,
                               [&](auto& identities) { return !TextOf(ids, identities.Column).empty(); });
}

std::string Accounts::Create(const Call& call, const std::string& device, const std::string& before) {
    constexpr int64_t AccountBytes = 1024;
    TakeRoom(call, AccountBytes);
    std::string account = Keys::Random(IdBytes);
    bool isBanned =
        IsBanned(before) || !database.First("SELECT 1 FROM banned_devices WHERE Device = ?", {device}).IsNull();
    database.Run("INSERT INTO accounts (Id, AppVersion, CreatedAt, UpdatedAt, Ban) VALUES (?1, ?2, ?3, ?3, ?4)",
                 {account, call.Text("AppVersion"), ToText(call.Now), int(isBanned)});
    return account;
}

void Accounts::Store(const Call& call) {
    std::string copy = call.Needed("Metadata", LargestCopy);
    Value stored = database.First(R"(SELECT SaveMark, LENGTH(CAST(Metadata AS BLOB)) AS Bytes
        FROM accounts LEFT JOIN marks ON Account = Id WHERE Id = ?)",
                                  {call.Account});
    std::string mark = TextOf(stored, "SaveMark");
    if (!mark.empty() && call.Text("Replaces") != mark) throw Refusal{Status::Conflict};

    int64_t bytes = 0;
    stored.Find("Bytes")->ToInteger(bytes);
    TakeRoom(call, int64_t(copy.size()) - bytes);
    database.Run("UPDATE accounts SET Metadata = ?, SaveVersion = SaveVersion + 1, UpdatedAt = ? WHERE Id = ?",
                 {copy, ToText(call.Now), call.Account});
    std::string newMark = call.Has("SaveMark") ? call.Needed("SaveMark") : Keys::Random(MarkBytes);
    database.Run("REPLACE INTO marks VALUES (?, ?)", {call.Account, newMark});
}

void Accounts::TakeRoom(const Call& call, int64_t bytes) {
    if (bytes <= 0) return;
    if (!room.Has(call.Sender, call.Now, bytes)) throw Refusal{Status::TooOften};
    room.Use(call.Sender, bytes);
}

std::string Accounts::Admit(const std::string& device, const std::string& account) {
    std::string before = TextOf(database.First("SELECT Account FROM devices WHERE Device = ?", {device}), "Account");
    std::string token = Keys::Random(TokenBytes);
    database.Run("REPLACE INTO devices VALUES (?, ?, ?)", {device, account, Keys::Hash(token)});
    bool isLeft = database.First("SELECT 1 FROM devices WHERE Account = ?", {before}).IsNull();
    if (isLeft) database.Run("DELETE FROM scores WHERE Account = ?", {before});
    return token;
}

Value Accounts::Describe(const std::string& account, std::initializer_list<const char*> members) {
    Value row = database.First(R"(SELECT GoogleId, AppleId, FacebookId, Name, Avatar, Name AS UserName,
        Avatar AS UserAvatar, Ban, SaveVersion, IFNULL(SaveMark, '') AS SaveMark, AppVersion, CreatedAt, UpdatedAt
        FROM accounts LEFT JOIN marks ON Account = Id WHERE Id = ?)",
                               {account});
    Value answer;
    answer.Set("Id", account);
    for (auto& identities : AllIdentities) answer.Set(identities.Column, TextOf(row, identities.Column));
    for (const char* member : members) answer.Set(member, *row.Find(member));
    return answer;
}
