#include "content/Content.h"

#include "content/database/Table.h"
#include "content/database/Tokens.h"

ContentVariant VariantOf(const std::string& abDifficulty) {
    int number = 0;
    Tokens(abDifficulty).Read(0, number);  // what is no number stays 0
    return number == 1 ? ContentVariant::A : ContentVariant::B;
}

Faults LoadContent(const std::string& folder, ContentVariant variant) {
    Faults faults;
    Schema schema(folder, faults);
    for (auto& table : TableLoader::All()) {
        std::string name = table.Name;
        if (variant == ContentVariant::B && schema.Find(name + "B")) name += "B";
        auto* spec = schema.Find(name);
        Sheet sheet;
        if (!spec || !sheet.Read(folder, name, faults)) {
            faults.push_back({folder + "/" + name + ".tsv", 0, "is missing, here or in the schema"});
            continue;
        }
        if (sheet.Rows.empty() && spec->LeastRows > 0) faults.push_back(sheet.Wrong(0, "", "has no rows"));
        RowReader reader(sheet, *spec, faults);
        try {
            table.Load(reader);
        } catch (const std::invalid_argument& refusal) {
            faults.push_back(sheet.Wrong(0, "", refusal.what()));
        }
    }
    return faults;
}
