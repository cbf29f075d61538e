/*
 * Defines the artifact table and finds an artifact by its bonus, which needs a scan because the
 * key is Id.
 */
#include "content/progression/Artifact.h"

namespace Base {
Table<int, ArtifactEntity> Artifact{"Artifact", &ArtifactEntity::Id};

const ArtifactEntity& GetArtifact(ArtifactBuffType buff) {
    for (auto& artifact : Artifact)
        if (artifact.BuffType == buff) return artifact;
    throw std::out_of_range("no artifact gives " + GetEnumName(buff));
}
}  // namespace Base
