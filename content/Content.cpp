#include "content/Content.h"

#include "content/database/Table.h"
#include "content/database/Tokens.h"

ContentVariant GetContentVariant(const std::string& abTestGroup) {
    int number = 0;
    Tokens(abTestGroup).Read(0, number);  // remains 0 if the text is not a number
    return number == 1 ? ContentVariant::A : ContentVariant::B;
}

FileErrors LoadContent(const std::string& folder, ContentVariant variant) {
    FileErrors errors;
    Schema schema(folder, errors);
    for (auto& table : TableLoader::GetAll()) {
        std::string name = table.Name;
        if (variant == ContentVariant::B && schema.FindTable(name + "B")) name += "B";
        auto* spec = schema.FindTable(name);
        Sheet sheet;
        if (!spec || !sheet.Load(folder, name, errors)) {
            errors.push_back({folder + "/" + name + ".tsv", 0, "is missing, or is not listed in the schema"});
            continue;
        }
        if (sheet.Rows.empty() && spec->MinRows > 0) errors.push_back(sheet.MakeError(0, "", "has no rows"));
        RowReader reader(sheet, *spec, errors);
        try {
            table.Load(reader);
        } catch (const std::invalid_argument& error) {
            errors.push_back(sheet.MakeError(0, "", error.what()));
        }
    }
    return errors;
}
