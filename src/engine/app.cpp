#include "engine/app.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include "base/outside.h"
#include "engine/fingers.h"
#include "engine/screen.h"
#include "engine/sound.h"
#include "engine/speaker.h"

static constexpr double LONGEST_FRAME_SECONDS = 0.1;  // after a hitch the game goes on where it was

static constexpr double SOUND_SECONDS = 0.05;  // sounds need fewer frames than what moves
static constexpr double LONGEST_SLEEP_SECONDS = 3600;

static int frame_cap = 60;

namespace {

// Hands the window's events on to the scene.
class Window {
public:
    Window(Screen& screen, Scene& scene) : _screen(screen), _scene(scene), _fingers(scene) {
        SDL_AddEventWatch(_at_once, this);
        SDL_StopTextInput();
    }
    ~Window() { SDL_DelEventWatch(_at_once, this); }

    void handle(const SDL_Event& event);
    void resize();
    void draw();
    void follow_scene();  // the cursor and the keyboard that it wants

private:
    // Phones may never come back from these: they are answered before the system is. Some tell of the end on
    // a thread of their own, while a frame may be running: the loop answers as soon as that is over.
    static int _at_once(void* data, SDL_Event* event) {
        auto& window = *static_cast<Window*>(data);
        bool leaves = event->type == SDL_APP_WILLENTERBACKGROUND || event->type == SDL_APP_TERMINATING;
        if (leaves && SDL_ThreadID() == window._thread)
            window._leave();
        else if (leaves)
            window._leaves_soon = true;
        return 0;
    }
    void _leave();
    void _window_event(const SDL_WindowEvent& event);
    void _mouse(PointerPhase phase, int x, int y, int button = 0, Point movement = {});
    void _finger(const SDL_TouchFingerEvent& event);
    void _key(const SDL_KeyboardEvent& event);

    Point _units(float x, float y) const { return Point{x, y} / _points_per_unit; }

    const SDL_threadID _thread = SDL_ThreadID();
    std::atomic<bool> _leaves_soon = false;
    Screen& _screen;
    Scene& _scene;
    Size _points;  // the window in the system's own measure, in which it tells places
    float _points_per_unit = 1;
    Fingers _fingers;
    int _held_button = 0;  // of the mouse, as SDL counts them
    Weak<Control> _writer;
    Control::Cursor _cursor = Control::Cursor::arrow;
    std::array<SDL_Cursor*, 4> _cursors{};
};

void Window::resize() {
    int width = 0, height = 0;
    SDL_GetWindowSize(_screen.window, &width, &height);
    _points = {static_cast<float>(width), static_cast<float>(height)};
    _points_per_unit = Painter::unit(width, height);
    Size units = App::units(width, height);
    bool same = units == _scene.size() && _points_per_unit == _scene.unit_points();
    if (!same) _scene.resize(units, _points_per_unit);
    _scene.redraw();
}

void Window::draw() {
    if (SDL_GetWindowFlags(_screen.window) & SDL_WINDOW_MINIMIZED) return;
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(_screen.window, &width, &height);
    _screen.painter.begin(width, height);
    _scene.draw(_screen.painter);
    _screen.painter.finish();
    _screen.show();
}

void Window::follow_scene() {
    static constexpr SDL_SystemCursor SYSTEM[] = {SDL_SYSTEM_CURSOR_ARROW, SDL_SYSTEM_CURSOR_HAND,
                                                  SDL_SYSTEM_CURSOR_SIZEALL, SDL_SYSTEM_CURSOR_IBEAM};
    Control* hovered = _scene.hovered();
    Control::Cursor cursor = hovered ? hovered->cursor : Control::Cursor::arrow;
    if (std::exchange(_cursor, cursor) != cursor) {
        auto kind = static_cast<std::size_t>(cursor);
        if (!_cursors[kind]) _cursors[kind] = SDL_CreateSystemCursor(SYSTEM[kind]);
        SDL_SetCursor(_cursors[kind]);
    }
    // On a phone, listening for text brings up the keyboard, which keeps the place of the text in view;
    // elsewhere it costs nothing.
    Control* focus = _scene.focus();
    bool listens = focus && (focus->wants_keyboard || !SDL_HasScreenKeyboardSupport());
    if (listens && !(_writer == focus)) {
        Rect place = focus->window_rect();
        auto points = [&](float units) { return static_cast<int>(units * _points_per_unit); };
        SDL_Rect text{points(place.left()), points(place.top()), points(place.size.x), points(place.size.y)};
        SDL_SetTextInputRect(&text);
    }
    _writer = listens ? focus : nullptr;
    if (listens == (SDL_IsTextInputActive() == SDL_TRUE)) return;
    listens ? SDL_StartTextInput() : SDL_StopTextInput();
}

void Window::_leave() {
    _fingers.forget();
    _scene.tell_everybody(Notice::to_background);
}

void Window::_mouse(PointerPhase phase, int x, int y, int button, Point movement) {
    static constexpr int BUTTONS[] = {0, 0, 2, 1};  // SDL counts left, middle, right from 1
    if (button >= static_cast<int>(std::size(BUTTONS))) return;
    // One button plays at a time: what the others do meanwhile counts for nothing.
    if (button > 0 && _held_button > 0 && button != _held_button) return;
    if (button > 0) _held_button = phase == PointerPhase::pressed ? button : 0;
    PointerEvent event;
    event.kind = PointerKind::mouse;
    event.phase = phase;
    event.button = BUTTONS[button];
    event.window = _units(static_cast<float>(x), static_cast<float>(y));
    event.movement = movement;
    _scene.pointer(event);
}

void Window::_finger(const SDL_TouchFingerEvent& event) {
    const Fingers::Id id{event.touchId, event.fingerId};
    const Point at = _units(event.x * _points.x, event.y * _points.y);
    if (event.type == SDL_FINGERDOWN) return _fingers.press(id, at);
    if (event.type == SDL_FINGERUP) return _fingers.lift(id, at);
    _fingers.move(id, at, _units(event.dx * _points.x, event.dy * _points.y));
}

void Window::_key(const SDL_KeyboardEvent& event) {
    using Key = KeyEvent::Key;
    static const std::map<SDL_Keycode, Key> KEYS = {
        {SDLK_RETURN, Key::enter},  {SDLK_KP_ENTER, Key::enter}, {SDLK_BACKSPACE, Key::backspace},
        {SDLK_DELETE, Key::remove}, {SDLK_LEFT, Key::left},      {SDLK_RIGHT, Key::right},
        {SDLK_UP, Key::up},         {SDLK_DOWN, Key::down},      {SDLK_HOME, Key::home},
        {SDLK_END, Key::end},       {SDLK_TAB, Key::tab},        {SDLK_SPACE, Key::space},
    };
    SDL_Keycode code = event.keysym.sym;
    bool pressed = event.type == SDL_KEYDOWN;
    if (code == SDLK_ESCAPE || code == SDLK_AC_BACK) {
        bool asked = pressed && !event.repeat;
        if (asked && !_scene.back() && code == SDLK_AC_BACK) SDL_MinimizeWindow(_screen.window);
        return;
    }
    auto named = KEYS.find(code);
    KeyEvent key;
    key.key = named == KEYS.end() ? Key::other : named->second;
    key.pressed = pressed;
    key.repeated = event.repeat != 0;
    key.shift = event.keysym.mod & KMOD_SHIFT;
    key.control = event.keysym.mod & (KMOD_CTRL | KMOD_GUI);
    if (code > ' ' && code < 127) key.letter = static_cast<char>(code);
    _scene.key(key);
}

void Window::_window_event(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            return resize();
        case SDL_WINDOWEVENT_EXPOSED:
        case SDL_WINDOWEVENT_RESTORED:
            return _scene.redraw();
        case SDL_WINDOWEVENT_LEAVE:
            if (SDL_GetMouseState(nullptr, nullptr) == 0) _mouse(PointerPhase::moved, -1, -1);
            return;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return _scene.tell_everybody(Notice::focus_gained);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            _held_button = 0;  // nobody may tell when it is let go
            return _scene.tell_everybody(Notice::focus_lost);
        default:
            return;
    }
}

void Window::handle(const SDL_Event& event) {
    if (_leaves_soon.exchange(false)) _leave();
    const auto& wheel = event.wheel;
    switch (event.type) {
        case SDL_QUIT:
            if (_scene.may_close()) _scene.close();
            return;
        case SDL_WINDOWEVENT:
            return _window_event(event.window);
        case SDL_MOUSEMOTION: {
            const auto& motion = event.motion;
            Point movement = _units(static_cast<float>(motion.xrel), static_cast<float>(motion.yrel));
            return _mouse(PointerPhase::moved, motion.x, motion.y, 0, movement);
        }
        case SDL_MOUSEBUTTONDOWN:
            return _mouse(PointerPhase::pressed, event.button.x, event.button.y, event.button.button);
        case SDL_MOUSEBUTTONUP:
            return _mouse(PointerPhase::released, event.button.x, event.button.y, event.button.button);
        case SDL_MOUSEWHEEL:
            return _mouse(PointerPhase::wheel, wheel.mouseX, wheel.mouseY, 0,
                          {wheel.preciseX, wheel.preciseY});
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            return _finger(event.tfinger);
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            return _key(event.key);
        case SDL_TEXTINPUT:
            return _scene.text_input(event.text.text);
        case SDL_TEXTEDITING:
            return _scene.text_composing(event.edit.text);
        case SDL_TEXTEDITING_EXT:  // a long one
            _scene.text_composing(event.editExt.text);
            return SDL_free(event.editExt.text);
        default:
            return;
    }
}

// Sleeps until something happens, a routine wakes or the sounds need it. The time that was slept passes
// before an event begins anything new.
void sleep(Window& window, Scene& scene, double& last) {
    double rests = std::min(scene.rests(), Sounds::playing() ? SOUND_SECONDS : LONGEST_SLEEP_SECONDS);
    if (rests <= 0) return;
    SDL_Event event;  // waiting without one leaves a mark behind each time, until the queue is full of them
    bool happened = SDL_WaitEventTimeout(&event, static_cast<int>(std::ceil(rests * 1000))) != 0;
    double now = Outside::seconds();
    scene.frame(std::min(now - last, rests));
    last = now;
    if (happened) window.handle(event);
}

// One turn for each frame.
void run_loop(Window& window, Scene& scene) {
    double last = Outside::seconds();
    while (!scene.closed()) {
        sleep(window, scene, last);
        for (SDL_Event event; SDL_PollEvent(&event);) window.handle(event);
        double now = Outside::seconds();
        scene.frame(std::min(now - last, LONGEST_FRAME_SECONDS));
        last = now;
        window.follow_scene();
        if (scene.needs_drawing()) window.draw();
        // Where the display sets the pace this only rests when it is faster than the cap; hence a little
        // less.
        double rest = 1.0 / frame_cap - (Outside::seconds() - now) - 0.001;
        if (rest > 0) SDL_Delay(static_cast<unsigned>(rest * 1000));
    }
}

}  // namespace

std::string App::run(const std::string& title, const std::function<void(Scene&)>& begin,
                     const std::string& window_file) {
    Screen* screen = Screen::in_a_window(title, window_file);
    if (!screen) {
        return "The game can't open its window: " + Screen::problem() +
               ".\nTo look at it all the same, let a story take pictures of it:\n"
               "    echo 'shot first' | build/story --shots . -";
    }
    SDL_GL_SetSwapInterval(1);
    Scene scene({480, 860});
    Window window(*screen, scene);
    window.resize();
    begin(scene);
    window.draw();
    Speaker speaker;  // after the first picture: some devices take long to wake up
    run_loop(window, scene);
    scene.tell_everybody(Notice::to_background);
    if (!window_file.empty()) screen->remember_size(window_file);
    SDL_HideWindow(screen->window);
    return "";
}

void App::set_frame_cap(int frames_per_second) { frame_cap = frames_per_second; }

Size App::units(int width, int height) {
    return Size{static_cast<float>(width), static_cast<float>(height)} / Painter::unit(width, height);
}

Pixels App::take_picture(const std::function<void(Canvas&)>& draw, int width, int height) {
    Screen* screen = Screen::anywhere();
    if (!screen) return {};
    unsigned target = 0, colors = 0;
    glGenFramebuffers(1, &target);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glGenRenderbuffers(1, &colors);
    glBindRenderbuffer(GL_RENDERBUFFER, colors);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, colors);

    screen->painter.begin(width, height);
    draw(screen->painter);
    screen->painter.finish();

    Pixels picture(width, height);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.bytes.data());
    auto row = [&](int y) { return picture.bytes.begin() + static_cast<std::ptrdiff_t>(y) * width * 4; };
    for (int y = 0; y < height / 2; ++y)  // OpenGL counts rows from below
        std::swap_ranges(row(y), row(y + 1), row(height - 1 - y));
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDeleteRenderbuffers(1, &colors);
    glDeleteFramebuffers(1, &target);
    return picture;
}

Pixels App::take_picture(Scene& scene, int width, int height) {
    Size size = units(width, height);
    if (!(size == scene.size())) scene.resize(size, Painter::unit(width, height));
    return take_picture([&](Canvas& canvas) { scene.draw(canvas); }, width, height);
}
