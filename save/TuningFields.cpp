// Lists the members of GameConfig by name. Does the same as FIELDS, for members that Tuning.inc describes as
// VALUE(type, name, default). As with FIELDS, the visitor can change the members, although the function is const.
#include "save/Tuning.h"

void GameConfig::ForEachField(const FieldVisitor& visit) const {
#define VALUE(Type, Name, ...) visit(Field{#Name, const_cast<Type*>(&Name), &GetValueType<Type>()});
#include "save/Tuning.inc"
#undef VALUE
}
