#include "screens/kit/exploration_confirmation.h"

#include "screens/art/approved_art.h"
#include "screens/kit/skins.h"

static constexpr float WIDTH = 432, EDGE = 24;
static constexpr float ANSWER_HEIGHT = 52;
static constexpr Size CLOSE{48, 48}, ILLUSTRATION{80, 88};
static const Color SHADE{0.02f, 0.015f, 0.01f, 0.65f}, BOARD = 0x2d2218;
static const Color TEXT = 0xefdfba, CAPTION = 0xfff0ce;
static const Color FRAME = 0xb49973, AT_HAND = 0xffdb8a, OTHER = 0x8e7353;

static Label& add_text(Control& row, float size) {
    auto& text = row.add<Label>("", Font{size});
    text.style->color = TEXT;
    text.across = Fit::expand();
    text.wrap();
    return text;
}

static Button& add_button(Control& row, Color tint, float height) {
    auto& button = row.add<Button>();
    Skins::dress(button, "skins/wood", 8,
                 {tint, tint.lightened(0.12f), tint.darkened(0.15f), tint.darkened(0.4f)});
    button.style->font = Font{18};
    button.style->color = button.style->color_hover = button.style->color_pressed = CAPTION;
    button.set_least_size({height, height});
    return button;
}

ExplorationConfirmation::ExplorationConfirmation(std::string name, int layer)
    : Layer(layer, std::move(name)) {
    touch = Touch::stop;
    set_visible(false);
    auto& middle = add<Center>();
    middle.fill();
    _panel = &middle.add<Panel>(Skins::box("skins/wood", 12, FRAME));
    auto& column = _panel->add<Panel>(Box::flat(BOARD, Color::CLEAR, 0, 0, 12)).add<Column>(14.f);

    auto& head = column.add<Row>(4.f);
    _heading = &add_text(head, 22);
    auto& close = add_button(head, OTHER, CLOSE.y);
    close.set_caption("×");

    auto& body = column.add<Row>(12.f);
    _illustration = &body.add<PictureView>(ApprovedArt::texture("items/crate"), ILLUSTRATION);
    _message = &add_text(body, 17);
    _content = &column.add<Column>(10.f);

    auto& answers = column.add<Row>(10.f);
    _accept = &add_button(answers, OTHER, ANSWER_HEIGHT);
    _cancel = &add_button(answers, AT_HAND, ANSWER_HEIGHT);
    _accept->across = _cancel->across = Fit::expand();
    on(_accept->pressed, [this] { accept(); });
    on(_cancel->pressed, [this] { cancel(); });
    on(close.pressed, [this] { cancel(); });
}

static bool says(const std::string& text, const char* words) { return text.find(words) != std::string::npos; }

static const char* answer_to(const std::string& text) {
    static constexpr std::pair<const char*, const char*> ANSWERS[] = {
        {"逃", "确认逃跑"}, {"删除", "确认删除"}, {"重新开始", "重新开始"}};
    for (auto [word, answer] : ANSWERS) {
        if (says(text, word)) return answer;
    }
    return "确认";
}

void ExplorationConfirmation::popup_centered() {
    // What was found and left behind is lost, unless the text says that it is kept.
    bool loses_finds = says(dialog_text, "未收物资") && !says(dialog_text, "会保留");
    _illustration->set_visible(loses_finds);
    if (loses_finds) {
        _heading->set_text("⚠  还有物资没带走");
        _message->set_text("离开后，不能再回来拾取。\n要放弃剩余物资吗？");
        _accept->set_caption("放弃并离开");
        _cancel->set_caption("留下收物资");
    } else {
        _heading->set_text("⚠  " + title);
        _message->set_text(dialog_text);
        _accept->set_caption(ok_button_text == "确认" ? answer_to(dialog_text) : ok_button_text);
        _cancel->set_caption(cancel_button_text);
    }
    _fit();
    if (!visible()) _previous_focus = Scene::get().focus();
    set_visible(true);
    _cancel->take_focus();
}

void ExplorationConfirmation::_fit() {
    _panel->set_least_size({std::min(WIDTH, Scene::get().size().x - EDGE), 0});
}

void ExplorationConfirmation::_answer(const Signal<>& answer) {
    if (!visible()) return;
    set_visible(false);
    answer();
}

void ExplorationConfirmation::accept() { _answer(confirmed); }
void ExplorationConfirmation::cancel() { _answer(canceled); }

bool ExplorationConfirmation::back() {
    cancel();
    return true;
}

void ExplorationConfirmation::notice(Notice notice) {
    if (notice == Notice::window_resized) _fit();
    if (notice != Notice::hidden) return;
    Weak<Control> before = std::exchange(_previous_focus, {});
    if (before && before->on_screen()) before->take_focus();
}

void ExplorationConfirmation::draw(Canvas& canvas) { canvas.rectangle({{}, size()}, SHADE); }
