#include "content/Content.h"

#include "content/database/Table.h"
#include "content/database/Tokens.h"

ContentVariant GetContentVariant(const std::string& abDifficulty) {
    int number = 0;
    Tokens(abDifficulty).Read(0, number);  // what is no number stays 0
    return number == 1 ? ContentVariant::A : ContentVariant::B;
}

FileErrors LoadContent(const std::string& folder, ContentVariant variant) {
    FileErrors faults;
    Schema schema(folder, faults);
    for (auto& table : TableLoader::GetAll()) {
        std::string name = table.Name;
        if (variant == ContentVariant::B && schema.Find(name + "B")) name += "B";
        auto* spec = schema.Find(name);
        Sheet sheet;
        if (!spec || !sheet.Load(folder, name, faults)) {
            faults.push_back({folder + "/" + name + ".tsv", 0, "is missing, here or in the schema"});
            continue;
        }
        if (sheet.Rows.empty() && spec->LeastRows > 0) faults.push_back(sheet.MakeError(0, "", "has no rows"));
        RowReader reader(sheet, *spec, faults);
        try {
            table.Load(reader);
        } catch (const std::invalid_argument& refusal) {
            faults.push_back(sheet.MakeError(0, "", refusal.what()));
        }
    }
    return faults;
}
