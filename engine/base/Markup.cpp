// Parses the files in assets that describe objects, pictures and more. Lines with more indentation are the children of
// the line above them.
#include "engine/base/Markup.h"

#include "engine/base/Files.h"
#include "engine/base/MarkupLineReader.h"
#include "engine/base/Split.h"

const std::string* MarkupWord::FindArgument(std::string_view argumentName) const {
    for (auto& [name, value] : Arguments)
        if (name == argumentName) return &value;
    return nullptr;
}

const std::string* MarkupLine::FindArgument(std::string_view argumentName) const {
    for (auto& word : Words)
        if (auto* value = word.FindArgument(argumentName)) return value;
    return nullptr;
}

namespace {
// Builds the tree of lines from their indentation.
class LineTree {
public:
    // Adds a line as the last child of the previous line with less indentation.
    void AddLine(MarkupLine line, int indentation) {
        while (ancestors.back().Indentation >= indentation) ancestors.pop_back();
        std::vector<MarkupLine>& siblings = ancestors.back().Line->Children;
        // push_back() may move the earlier siblings in memory. This is safe, because the loop above has removed their
        // pointers from `ancestors`.
        siblings.push_back(std::move(line));
        ancestors.push_back({indentation, &siblings.back()});
    }
    std::vector<MarkupLine>& TopLines() { return root.Children; }

private:
    struct Ancestor {
        int Indentation;
        MarkupLine* Line;
    };
    MarkupLine root;
    std::vector<Ancestor> ancestors{{-1, &root}};
};

}  // namespace

std::vector<MarkupLine> ParseMarkup(std::string_view text, const std::string& fileName,
                                    std::vector<FileError>& errors) {
    LineTree tree;
    for (int lineNumber = 1; !text.empty(); lineNumber++) {
        std::string_view content = TakeFirstLine(text);
        const size_t indentation = std::min(content.find_first_not_of(" \r"), content.size());
        content.remove_prefix(indentation);
        const bool isEmptyOrComment = content.empty() || content.starts_with('#');
        if (isEmptyOrComment) continue;

        MarkupLine line{.File = fileName, .Line = lineNumber};
        const std::string error = ParseLineContent(content, line);
        if (error.empty()) tree.AddLine(std::move(line), int(indentation));
        else errors.push_back(line.MakeError(error));
    }
    return std::move(tree.TopLines());
}

std::vector<MarkupLine> LoadMarkup(const std::string& path, std::vector<FileError>& errors) {
    auto text = ReadFile(path);
    if (text) return ParseMarkup(*text, path, errors);
    errors.push_back({path, 0, "cannot be read"});
    return {};
}
