#include "save/player/Artifact.h"

#include "content/progression/Artifact.h"
#include "save/Search.h"

ArtifactSave Save::Artifact;

int ArtifactSave::LevelOf(int id) const { return AmountOf(LevelArtifactDic, id); }

bool ArtifactSave::CheckUpLevel(int id) const {
    auto* row = Base::Artifact.Find(id);
    return row && LevelOf(id) < row->MaxLevel;
}

void ArtifactSave::LevelUp(int id) {
    if (CheckUpLevel(id)) LevelArtifactDic[id]++;
}

void ArtifactSave::Fix() {
    for (auto& row : Base::Artifact) LevelArtifactDic.try_emplace(row.Id, 0);
}
