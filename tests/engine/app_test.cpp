/*
 * Runs the real App on SDL's offscreen driver and checks what reaches a control. The tests push
 * raw SDL events from inside a running scene or from another thread, and an Ear filling the window
 * writes each call it gets into a vector owned by the test. That vector outlives App::run, so it
 * can be compared afterwards. Every run needs an SDL_QUIT at the end, or App::run would not
 * return.
 */
#include "engine/app.h"

#include <SDL.h>
#include <chrono>
#include <gtest/gtest.h>
#include <thread>

namespace {

// Fills the window and writes down what it hears.
struct Ear : Control {
    std::vector<std::string>& heard;

    explicit Ear(std::vector<std::string>& log) : heard(log) { fill(); }
    // Without the focus, keys and text would have no control to go to.
    void entered() override { take_focus(); }
    void draw(Canvas&) override { heard.push_back("drawn"); }
    void pointer(PointerEvent& event) override {
        // Indexed by the number of event.phase, so the order here must follow that enum.
        static const char* const PHASES[] = {"press", "move", "release", "cancel", "wheel"};
        std::string who = event.kind == PointerKind::mouse ? "mouse" : "finger";
        heard.push_back(
            who + std::to_string(event.index + event.button) + " " + PHASES[static_cast<int>(event.phase)] +
            " " + std::to_string(std::lround(event.at.x)) + "," + std::to_string(std::lround(event.at.y)));
    }
    bool key(const KeyEvent& event) override {
        if (event.pressed)
            heard.push_back("key " + (event.key == KeyEvent::Key::enter ? "enter" : event.letter));
        return true;
    }
    void text_input(const std::string& text) override { heard.push_back("text " + text); }
    void text_composing(const std::string& text) override { heard.push_back("composing " + text); }
    bool back() override {
        heard.push_back("back");
        return true;
    }
    void notice(Notice notice) override {
        if (notice == Notice::to_background) heard.push_back("background");
    }
};

// SDL gives finger positions as shares of the window from 0 to 1, so x and y go in unscaled.
void push_finger(unsigned type, SDL_FingerID id, float x, float y) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = id;
    event.tfinger.x = x;
    event.tfinger.y = y;
    SDL_PushEvent(&event);
}

void push_mouse(unsigned type, int button, Point share) {
    int width = 0, height = 0;
    // Mouse events carry window pixels, unlike fingers, so the share is scaled here. This needs a
    // current GL window, so call it only while App::run is going, on the thread that draws.
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    SDL_Event event{};
    event.type = type;
    event.button.button = static_cast<Uint8>(button);
    event.button.x = static_cast<int>(std::lround(share.x * static_cast<float>(width)));
    event.button.y = static_cast<int>(std::lround(share.y * static_cast<float>(height)));
    SDL_PushEvent(&event);
}

void push_key(SDL_Keycode code) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = code;
    SDL_PushEvent(&event);
}

// What an input method has so far, and then what it settles.
void push_text(const std::string& composing, const std::string& text) {
    SDL_Event event{};
    event.type = SDL_TEXTEDITING_EXT;
    // The event carries a pointer, so the text is a heap copy that whoever takes the event has to
    // free with SDL_free. SDL_PushEvent copies the event itself, which is why the same variable
    // can be filled again below.
    event.editExt.text = SDL_strdup(composing.c_str());
    SDL_PushEvent(&event);
    event.type = SDL_TEXTINPUT;
    // Cuts the text to the fixed array inside the event, so only short texts arrive whole.
    SDL_strlcpy(event.text.text, text.c_str(), sizeof event.text.text);
    SDL_PushEvent(&event);
}

void push(unsigned type) {
    SDL_Event event{};
    event.type = type;
    SDL_PushEvent(&event);
}

}  // namespace

// The first wait lets the scene get going before anything is pushed; the second lets the pushed
// events be handled before the next step. Both functions are taken by value because the coroutine
// outlives the call that made it.
static Routine play(std::function<void()> first, std::function<void()> then) {
    co_await next_frame();
    first();
    co_await next_frame();
    then();
}

// What the system tells becomes one stream of events in units; each finger has the lowest free index.
TEST(App, HandsOnWhatFingersMouseAndKeysDo) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::vector<std::string> heard;
    auto touch_and_type = [&] {
        heard.clear();
        // Finger 901 gets index 0 and 77 gets 1. Once 901 lifts, 0 is free again and goes to 902,
        // which never lifts. In a space of 480 by 860 units, a share of 0.5, 0.5 arrives as
        // 240,430.
        push_finger(SDL_FINGERDOWN, 901, 0.5f, 0.5f);
        push_finger(SDL_FINGERDOWN, 77, 0.25f, 0.25f);
        push_finger(SDL_FINGERUP, 901, 0.5f, 0.5f);
        push_finger(SDL_FINGERDOWN, 902, 0.75f, 0.5f);
        push_finger(SDL_FINGERUP, 77, 0.25f, 0.25f);
        push_finger(SDL_FINGERMOTION, 5, 0.1f, 0.1f);  // it never came down
        push_mouse(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, {0.2f, 0.2f});
        push_mouse(SDL_MOUSEBUTTONUP, SDL_BUTTON_RIGHT, {0.2f, 0.2f});
        push_mouse(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, {0.2f, 0.2f});
        // Neither this press nor its release may show up in the log while the left button is held.
        push_mouse(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, {0.2f, 0.2f});  // while it carries something
        push_mouse(SDL_MOUSEBUTTONUP, SDL_BUTTON_RIGHT, {0.2f, 0.2f});
        push_mouse(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, {0.6f, 0.2f});
        push_key(SDLK_a);
        push_key(SDLK_RETURN);
        push_text("ni hao", "你好");
        push_key(SDLK_ESCAPE);
    };
    auto leave = [&] {
        push(SDL_APP_WILLENTERBACKGROUND);
        // Written straight after the push, yet expected after "background": the notice has to be
        // delivered during SDL_PushEvent itself, before the system is let go on.
        heard.push_back("the system goes on");
        push(SDL_QUIT);
    };
    std::string problem = App::run("test", [&](Scene& scene) {
        scene.root().add<Ear>(heard);
        scene.root().run(play(touch_and_type, leave));
    });
    EXPECT_EQ(problem, "");
    // How many frames are drawn depends on timing, so they are left out of the comparison.
    std::erase(heard, "drawn");
    EXPECT_EQ(heard, (std::vector<std::string>{
                         "finger0 press 240,430", "finger1 press 120,215", "finger0 release 240,430",
                         "finger0 press 360,430", "finger1 release 120,215", "mouse1 press 96,172",
                         "mouse1 release 96,172", "mouse0 press 96,172", "mouse0 release 288,172", "key a",
                         "key enter", "composing ni hao", "text 你好", "back",
                         "finger0 cancel 360,430",  // nobody can tell how its touch would have ended
                         "background", "the system goes on", "background"}));
}

TEST(App, SavesInNoFrameWhenTheSystemEndsItFromElsewhere) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::vector<std::string> heard;
    auto end = [&] {
        // The join makes sure the event has been pushed before the next line is logged. Coming
        // from another thread in the middle of a frame, its notice must wait until that frame is
        // over; the second "background" comes from the quit.
        std::thread(push, SDL_APP_TERMINATING).join();
        heard.push_back("the frame is over");
    };
    App::run("test", [&](Scene& scene) {
        scene.root().add<Ear>(heard);
        scene.root().run(play(end, [] { push(SDL_QUIT); }));
    });
    std::erase(heard, "drawn");
    EXPECT_EQ(heard, (std::vector<std::string>{"the frame is over", "background", "background"}));
}

TEST(App, AnIdleScreenSleeps) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::vector<std::string> heard;
    std::thread later([] {
        // Nothing happens for 300 milliseconds. Drawing at 60 frames a second would give about 18
        // draws, so a limit of 3 tells sleeping from looping.
        std::this_thread::sleep_for(std::chrono::milliseconds(300));
        push(SDL_QUIT);
    });
    App::run("test", [&](Scene& scene) { scene.root().add<Ear>(heard); });
    later.join();
    EXPECT_LE(std::ranges::count(heard, "drawn"), 3);
    EXPECT_GE(std::ranges::count(heard, "drawn"), 1);
}
