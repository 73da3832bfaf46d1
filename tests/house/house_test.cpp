// What the compiler can't see, since it looks at one file at a time.
#include <gtest/gtest.h>
#include <map>
#include <regex>
#include <sstream>

#include "sources.h"

namespace {

using Tell = std::function<void(const std::string& file, const std::string& line)>;

void read_every_line(const Tell& tell) {
    read_folder("src", [&](const std::string& file, const std::string& text) {
        std::istringstream lines(text);
        for (std::string line; std::getline(lines, line);) tell(file, line);
    });
}

// Of two types of one name the linker keeps the code of one, and the game crashes somewhere else. Of a type
// and a namespace only the reader is confused.
TEST(House, no_two_types_share_a_name) {
    const std::regex opened("namespace( [\\w:]+)? \\{.*"), closed("\\}  // namespace.*"),
        type("(?:class|struct|enum class) (\\w+)(?: : .*)? \\{.*");
    std::map<std::string, std::string> known;
    std::set<std::string> spaces;
    std::string now;
    std::vector<std::string> around;
    read_every_line([&](const std::string& file, const std::string& line) {
        if (file != now) around.clear();
        now = file;
        std::smatch found;
        if (std::regex_match(line, found, opened)) {
            around.push_back(found[1].matched ? found[1].str() : file);
            spaces.insert(around.back());
        }
        if (std::regex_match(line, closed) && !around.empty()) around.pop_back();
        if (!std::regex_match(line, found, type)) return;
        std::string name;
        for (const std::string& space : around) name += space + "::";
        name += found[1].str();
        const auto [entry, is_new] = known.emplace(name, file);
        EXPECT_TRUE(is_new) << name << " is in " << entry->second << " and in " << file;
    });
    for (const auto& [name, file] : known)
        EXPECT_FALSE(spaces.contains(" " + name)) << name << " in " << file;
    EXPECT_GT(known.size(), 100u);
}

// A file moves, and what is written about it points nowhere.
TEST(House, remarks_name_files_that_exist) {
    std::vector<std::string> files;
    for (const char* room : {"src", "content"})
        read_folder(room, [&](const std::string& file, const std::string&) {
            files.push_back("/" + std::string(room) + "/" + file);
        });
    const std::regex name("[\\w/]+\\.(?:h|cpp|tsv)\\b");
    read_every_line([&](const std::string& file, const std::string& line) {
        const std::string remark = line.substr(std::min(line.find("//"), line.size()));
        for (std::sregex_iterator found(remark.begin(), remark.end(), name), end; found != end; ++found) {
            const auto is_meant = [&](const std::string& known) {
                return known.ends_with("/" + found->str());
            };
            EXPECT_TRUE(std::ranges::any_of(files, is_meant)) << file << " speaks of " << found->str();
        }
    });
}

// So that the game can be played without a window.
TEST(House, knows_only_what_is_below) {
    const std::map<std::string, std::vector<std::string>> ABOVE{
        {"base/", {"engine/", "rules/", "screens/", "story/"}},
        {"engine/", {"rules/", "screens/", "story/"}},
        {"rules/", {"engine/", "screens/", "story/"}},
        {"screens/", {"story/"}}};
    read_every_line([&](const std::string& file, const std::string& line) {
        for (const auto& [room, above] : ABOVE) {
            if (!file.starts_with(room)) continue;
            for (const std::string& other : above)
                EXPECT_FALSE(line.starts_with("#include \"" + other)) << file << ": " << line;
        }
    });
}

// Others stay behind when a test is killed.
TEST(House, knows_one_kind_of_temporary_folder) {
    read_folder("tests", [](const std::string& file, const std::string& text) {
        const bool is_this = file.starts_with("house/");
        EXPECT_TRUE(is_this || text.find("TempDir()") == std::string::npos)
            << "tests/" << file << ": take a TemporaryFolder (base/temporary_folder.h)";
    });
}

// The later one would replace the other.
TEST(House, takes_every_picture_once) {
    std::map<std::string, std::string> taken;
    read_folder("tests/stories", [&](const std::string& file, const std::string& text) {
        std::istringstream lines(text);
        for (std::string line; std::getline(lines, line);) {
            if (!file.ends_with(".story") || !line.starts_with("shot ")) continue;
            const auto [entry, is_new] = taken.emplace(line, file);
            EXPECT_TRUE(is_new) << line << " stands in " << entry->second << " and in " << file;
        }
    });
}

}  // namespace
