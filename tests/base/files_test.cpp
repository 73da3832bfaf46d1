#include "base/files.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

#include "base/config_file.h"
#include "base/content.h"
#include "base/temporary_folder.h"
#include "base/text.h"
#include "base/workers.h"

struct FilesTest : testing::Test {
    TemporaryFolder temporary;
    const std::string& folder = temporary.path;
};

TEST_F(FilesTest, replaces_whole_files_or_none) {
    std::string path = Files::data_folder() + "a.sav";
    EXPECT_FALSE(Files::read(path));
    EXPECT_EQ(Files::write(path, "old"), Files::Written::done);
    EXPECT_EQ(Files::write(path, ""), Files::Written::done);
    EXPECT_EQ(Files::read(path), "");
    EXPECT_EQ(Files::write(path, std::string("n\0w", 3)), Files::Written::done);
    EXPECT_EQ(Files::read(path), std::string("n\0w", 3));
    EXPECT_EQ(Files::list(folder), std::vector<std::string>{"a.sav"});
    EXPECT_FALSE(Files::list(folder + "missing"));

    std::filesystem::create_directory(path + ".new");  // the new file can't be made
    EXPECT_EQ(Files::write(path, "lost"), Files::Written::not_opened);
    EXPECT_EQ(Files::read(path), std::string("n\0w", 3));
    EXPECT_EQ(Files::write(folder + "missing/a.sav", "x"), Files::Written::not_opened);
    EXPECT_TRUE(Files::remove(path));
    EXPECT_FALSE(Files::exists(path));
}

// Whoever starts the game while it runs, or again at once.
TEST_F(FilesTest, hold_one_game_at_a_time) {
    auto another_begins = [](double patience) {
        const pid_t game = fork();
        if (game == 0) _exit(Files::hold_data_folder(patience) ? 1 : 0);
        int begun = 0;
        waitpid(game, &begun, 0);
        return WEXITSTATUS(begun) == 1;
    };
    EXPECT_TRUE(another_begins(0));
    const pid_t running = fork();
    if (running == 0) {
        Files::hold_data_folder();
        Files::write(folder + "begun", Files::hold_data_folder() ? "twice" : "once");
        pause();
    }
    while (!Files::exists(folder + "begun")) usleep(1000);
    EXPECT_EQ(Files::read(folder + "begun"), "twice") << "it isn't in its own way";
    EXPECT_FALSE(another_begins(0.1));
    std::thread killer([&] {
        usleep(100'000);
        kill(running, SIGKILL);
    });
    EXPECT_TRUE(another_begins(10));
    killer.join();
    waitpid(running, nullptr, 0);
}

TEST(TemporaryFolder, goes_by_itself_or_after_its_process_was_killed) {
    const auto exists = [](const std::string& folder) { return std::filesystem::exists(folder); };
    std::string path = TemporaryFolder().path;
    EXPECT_FALSE(exists(path));

    const pid_t killed = fork();
    if (killed == 0) {
        new TemporaryFolder();
        _exit(0);
    }
    ASSERT_EQ(waitpid(killed, nullptr, 0), killed);
    const TemporaryFolder next;
    EXPECT_TRUE(exists(next.path));
    const std::string lost = format_text("kestravin_%d_", killed);
    for (const auto& entry : std::filesystem::directory_iterator(std::filesystem::temp_directory_path()))
        EXPECT_FALSE(entry.path().filename().string().starts_with(lost));
}

TEST_F(FilesTest, settings_keep_their_kinds_and_survive_nonsense) {
    std::string path = folder + "settings.cfg";
    ConfigFile file;
    file.set("audio", "volume", 80);
    file.set("audio", "mute", false);
    file.set("controls", "hold", 0.85);
    file.set("controls", "serial", INT64_MAX);
    file.set("save", "active", "a=\"b\"\\\n米");
    ASSERT_TRUE(file.save(path));

    ConfigFile back;
    back.load(path);
    EXPECT_EQ(back.get("audio", "volume", 1), 80);
    EXPECT_EQ(back.get("audio", "volume", 1.0), 80.0);
    EXPECT_EQ(back.get("audio", "mute", true), false);
    EXPECT_EQ(back.get("controls", "hold", 1.0), 0.85);
    EXPECT_EQ(back.get("controls", "serial", 0), INT64_MAX);
    EXPECT_EQ(back.get("save", "active", ""), "a=\"b\"\\\n米");
    EXPECT_EQ(back.get("display", "fps", 60), 60);
    back.erase_section("audio");
    EXPECT_FALSE(back.has("audio", "volume"));

    Files::write(path,
                 "=\n[\n[audio]\nvolume=loud\nlevel=\"loud\"\nmute=\"\nmusic=\"a\nfps=30\nfps\nhold="
                 "nan\nspeed=-inf\n");
    back.load(path);
    EXPECT_EQ(back.get("audio", "volume", 7), 7);
    EXPECT_EQ(back.get("audio", "level", 7), 7);
    EXPECT_EQ(back.get("audio", "fps", 7), 30);
    EXPECT_EQ(back.get("audio", "hold", 0.5), 0.5);
    EXPECT_EQ(back.get("audio", "speed", 0.5), 0.5);
    back.load(folder + "missing.cfg");
    EXPECT_FALSE(back.has("audio", "fps"));
}

TEST(Content, reads_tables_and_names_their_faults) {
    Content::Table table("goods.tsv", "# prices\nkind\tprice\tnote\r\nrice\t12\ta\\nb\nsalt\t1x\n");
    auto row = table.begin();
    EXPECT_EQ(row->text("kind"), "rice");
    EXPECT_EQ(row->whole("price"), 12);
    EXPECT_EQ(row->text("note"), "a\nb");
    ++row;
    EXPECT_EQ(row->whole("note", 3), 3);
    auto fault = [](auto read) -> std::string {
        try {
            read();
        } catch (const ContentFault& fault) {
            return fault.what();
        }
        return "none";
    };
    EXPECT_EQ(fault([&] { row->whole("price"); }),
              "content/goods.tsv, row 4, column price: '1x' is no such number");
    EXPECT_EQ(fault([&] { row->text("weight"); }),
              "content/goods.tsv, row 4, column weight: there is no such column");
    const Content::Table stews("stews.tsv",
                               "name\tneeds\tcolor\nporridge\trice:2 salt\tdedbc3\nsoup\tsolt\tgreen\n");
    const auto is_kind = [](const std::string& word) { return word == "rice" || word == "salt"; };
    EXPECT_EQ(fault([&] { stews.check_words(List{"needs"}, is_kind, "kind"); }),
              "content/stews.tsv, row 3, column needs: 'solt' is no kind");
    EXPECT_EQ(stews.begin()->color("color"), "dedbc3");
    EXPECT_EQ(fault([&] { std::next(stews.begin())->color("color"); }),
              "content/stews.tsv, row 3, column color: 'green' is no color");
    EXPECT_EQ(fault([&] { stews.begin()->one_of("name", {"", "soup"}); }),
              "content/stews.tsv, row 2, column name: 'porridge' means nothing here");
    EXPECT_EQ(fault([] { Content::Table("a.tsv", "a\tb\n1\t2\t3\n"); }),
              "content/a.tsv, row 2: 3 cells under 2 columns");
    EXPECT_EQ(Content::parse_json("fish.json", R"([{"b": 1.0, "a": [2, null, "米"]}])"),
              (List{Dict{{"b", 1.0}, {"a", List{2, Value(), "米"}}}}));
    EXPECT_NE(fault([] { Content::parse_json("fish.json", "[1,]"); }).find("content/fish.json, byte 4"),
              std::string::npos);
    EXPECT_NE(fault([] { Content::text("no such file"); }).find("missing"), std::string::npos);
}

TEST(Workers, finish_their_work) {
    std::atomic<int> finished = 0;
    {
        std::vector<Job> jobs;
        for (int job = 0; job < 50; ++job) jobs.emplace_back([&] { ++finished; });
        jobs[0].wait();
        EXPECT_TRUE(jobs[0].started() && jobs[0].done());
    }
    EXPECT_EQ(finished, 50);
    EXPECT_FALSE(Job().started());
}
