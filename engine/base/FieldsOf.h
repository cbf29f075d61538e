#pragma once
#include "engine/base/Fields.h"

// Declares the fields of a member as the fields of the class, such as FIELDS_OF(settings). So a class can keep its
// settings in a struct of their own, and templates can still set them.
#define FIELDS_OF(member)                                \
    template <class = void>                              \
    void ForEachField(const FieldVisitor& visit) const { \
        member.ForEachField(visit);                      \
    }
