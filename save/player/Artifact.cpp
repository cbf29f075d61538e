#include "save/player/Artifact.h"

#include "content/progression/Artifact.h"

ArtifactSave Save::Artifact;

int ArtifactSave::LevelOf(int id) const {
    auto level = LevelArtifactDic.find(id);
    return level == LevelArtifactDic.end() ? 0 : level->second;
}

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
