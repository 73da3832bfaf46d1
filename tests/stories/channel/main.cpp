// channel_window STORY... plays the game as the channel's build has it, whose gate stands before it. The SDK
// is a small page at the foot of the window, on which the player says what it answers.
#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "story/game_on_stage.h"
#include "story/tell_stories.h"

namespace {

// Stands in for the SDK: every request puts up a page of buttons and stays unanswered until one is
// pressed, which then reports the result.
class PlayedSdk : public Layer, public PelorinSdk {
public:
    PlayedSdk() : Layer(300, "Pelorin") {}

    void check_update() override {
        _ask("更新检查", {{"已是最新", [this] { update_result(0, ""); }},
                          {"没有网络", [this] { update_result(7, ""); }}});
    }
    void login() override {
        _ask("登录", {{"通过", [this] { auth_result(100, ""); }},
                      {"还能玩一分钟",
                       [this] {
                           auth_result(100, "");
                           // The login passes at once, and a second result follows 60 seconds
                           // later, when the player may already be in the middle of a game.
                           later(60, [this] { auth_result(9, "今天的游玩时间已用完。"); });
                       }},
                      {"停用", [this] {
                           std::string reasons = "账号已停用。";
                           // Makes a reason of 61 lines, to see what the gate does with a very
                           // long text.
                           for (int rule = 1; rule <= 60; ++rule)
                               reasons += "\n依据第" + std::to_string(rule) + "条。";
                           auth_result(1102, reasons);
                       }}});
    }

private:
    using Answer = std::pair<const char*, std::function<void()>>;
    // There is one page at a time: a new question throws away the one before, answered or not.
    void _ask(const std::string& what, const std::vector<Answer>& answers) {
        free_children();
        auto& page = add<Panel>();
        // Anchored to the middle of the lower edge: 400 wide, 90 high, ending 110 above the edge.
        page.stretch({0.5f, 1, 0.5f, 1}, {-200, -200, 200, -110});
        auto& rows = page.add<Column>();
        rows.add<Label>("Pelorin · " + what);
        auto& row = rows.add<Row>();
        for (const Answer& answer : answers) {
            auto& button = row.add<Button>(answer.first);
            // The button is freed by its own press, hence on_later, and the answer is copied
            // because the list is gone by then. The page goes before tell() runs, since tell() may
            // lead to the next question, whose page would otherwise be cleared away.
            button.on_later(button.pressed, [this, tell = answer.second] {
                free_children();
                tell();
            });
        }
    }
};

struct ChannelBuild : GameOnStage {
    void begin(Scene& scene) override {
        // Comes first, since the menu whose gate is activated below belongs to the game that this
        // sets up.
        GameOnStage::begin(scene);
        auto& sdk = scene.root().add<PlayedSdk>();
        menu().gate.activate(&sdk);
    }
};

}  // namespace

int main(int count, char** words) {
    ChannelBuild build;
    return tell_stories(build, count, words);
}
