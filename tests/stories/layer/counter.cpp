/*
 * Builds the counter in two columns: a guest whose words are typed out letter by letter, and
 * beside him the fields, switches and a button that works only while held. Handlers turn what the
 * player does into lines in the notebook, which they hold by reference, so the notebook must
 * outlive the page's controls. The guest and the truck each keep a handle to a running routine,
 * and stop or replace it when the player acts again.
 */
#include "counter.h"

#include "base/text.h"
#include "engine/check_box.h"
#include "engine/drop_down.h"
#include "engine/label.h"
#include "engine/number_field.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "engine/rich_label.h"
#include "engine/slider.h"
#include "engine/switch.h"
#include "engine/text_field.h"

namespace {

class Guest : public Column {
public:
    explicit Guest(Notebook& notes) : Column(8), _notes(notes) {
        auto& row = add<Row>(10.f);
        auto& frame = row.add<Panel>(Box::flat(0x26312d, 0x7c7150, 1, 3, 1));
        frame.add<PictureView>(Pictures::get("portraits/worker_xu"), Size{86, 110});

        auto& beside = row.add<Column>(6.f);
        beside.across = Fit::expand();
        auto& name = beside.add<Label>("徐师傅 · 熟客", Font{16, true});
        name.style->color = 0xdfc892;
        _speech = &beside.add<Label>("", "Speech");
        _speech->style->box = Box::flat(0xe6d7b0, 0x916846, 1, 6, {12, 8});
        _speech->style->color = 0x392e25;
        _speech->down = Fit::expand();
        _speech->wrap();
        _add_answers();
        _add_rumours();
    }
    void entered() override { _say("掌柜的，雨这么大还开着灯。柜上那盏旧油灯，卖不卖？"); }

private:
    // The new text goes in first, because _speak() reads its length from the label. The old
    // routine is stopped before the next starts, or two of them would set the number of shown
    // characters in turn and the speech would flicker.
    void _say(const std::string& words) {
        _speech->set_text("“" + words + "”");
        _speaking.stop();
        _speaking = run(_speak());
    }
    // Counts up to and including the length, so the last round shows the whole text, closing quote
    // included. A speech of 40 characters takes 41 rounds, about 1.2 seconds.
    Routine _speak() {
        for (Int shown = 0; shown <= length_of(_speech->text()); ++shown) {
            _speech->show_characters(shown);
            co_await seconds(0.03);
        }
    }

    void _add_answers() {
        auto& answers = add<Row>(8.f);
        auto& sell = answers.add<Button>("卖给他", "Sell");
        sell.set_icon(Pictures::get("items/candle"), 26);
        sell.across = Fit::expand(1.3f);
        // Switched off at the first press, so the lamp is sold and noted once. The capture of sell
        // refers to the button itself, not to a local, and stays good after _add_answers()
        // returns.
        on(sell.pressed, [this, &sell] {
            sell.set_enabled(false, "灯已经卖了");
            _say("好嘞！今晚的路就靠它了。");
            _notes.write("卖出旧油灯 ×1，收入 ¥186。");
        });
        auto& gift = answers.add<Button>("送礼", "Gift");
        gift.across = Fit::expand();
        gift.set_enabled(false, "今天已收3次，明天再来");
        auto& refuse = answers.add<Button>("不卖", "Refuse");
        refuse.across = Fit::expand();
        on(refuse.pressed, [this] { _say("也好，留着照路。"); });
    }

    void _add_rumours() {
        auto& rumours = add<RichLabel>("Rumours");
        // A part with a fourth value is a link, and that value is what link_tapped hands over. The
        // player taps a few words, and the notebook gets the full sentence.
        rumours.add_paragraph({{"打听到：", {14}, 0x94988a},
                               {"河对岸的仓库", {14}, Color::CLEAR, "河对岸的仓库夜里有光。"},
                               {"、", {14}, 0x94988a},
                               {"修收音机的人", {14}, Color::CLEAR, "修收音机的人住在北门。"}});
        on(rumours.link_tapped, [this](const std::string& rumour) { _notes.write(rumour); });
    }

    Notebook& _notes;
    Label* _speech;
    // The typing now under way. _say() needs it to cut an unfinished speech short.
    Running _speaking;
};

// Loads as long as a finger holds the button.
class Truck : public Row {
public:
    explicit Truck(Notebook& notes) : Row(10) {
        auto& load = add<Button>("按住装车", "Load");
        auto& bar = add<ProgressBar>(1, "Loaded");
        bar.across = Fit::expand();
        bar.down = Fit::center();
        // Each hold starts a new routine, but the bar keeps its value: let go at 0.4 and the next
        // hold goes on from 0.4.
        on(load.held_down, [this, &bar, &notes] { _loading = run(_load(bar, notes)); });
        on(load.let_go, [this] { _loading.stop(); });
    }

private:
    static Routine _load(ProgressBar& bar, Notebook& notes) {
        while (bar.value() < 1) bar.set_value(bar.value() + co_await next_frame());
        // Reached only when the bar is full; a routine stopped by letting go never gets here.
        notes.write("货车装满了，天一亮就走。");
    }
    Running _loading;
};

// Returns the row, so that the caller adds its field behind the caption. The least width of 44
// lets short captions of different length start their fields at the same place.
Row& captioned(Control& into, const std::string& caption) {
    auto& row = into.add<Row>(8.f);
    auto& label = row.add<Label>(caption);
    label.set_least_size({44, 0});
    label.align_down = Align::center;
    return row;
}

void add_order(Control& page, Notebook& notes) {
    auto& name = captioned(page, "店名").add<TextField>("给小店起个名字", "ShopName");
    name.across = Fit::expand();
    name.most_characters = 12;
    // The handler runs long after this function has returned. That works because what it captures
    // are references to controls under the page and to the notebook, not to variables of this
    // function; the handlers below rely on the same.
    page.on(name.finished, [&] { notes.write(format_text("招牌换成了“%s”。", name.text())); });

    auto& order = captioned(page, "订货");
    auto& amount = order.add<NumberField>(1, 50, "Amount");
    amount.set_unit("件");
    amount.set_value(12);
    auto& target = order.add<DropDown>("Target");
    target.across = Fit::expand();
    static const char* const PLACES[] = {"店铺地面",     "食物箱 #12", "材料箱 #7",
                                         "装备柜 #3",    "药品箱 #21", "大货车货厢",
                                         "河对岸的仓库", "地窖",       "后院棚子，靠窗的那一排铁架"};
    for (Int id = 0; const char* place : PLACES) {
        // Ids follow the order of PLACES from 0, so the test bars only id 3, 装备柜 #3. Moving
        // entries in the list moves the barred one too.
        target.add_choice(id, place, id != 3);
        ++id;
    }
    page.on(target.chosen,
            [&](Int) { notes.write(format_text("%d 件货送到%s。", amount.value(), target.caption())); });
}

void add_settings(Control& page, Notebook& notes) {
    auto& volume = captioned(page, "音量");
    auto& slider = volume.add<Slider>(0, 100, 5, "Volume");
    slider.across = Fit::expand();
    slider.set_value(65);
    // Starts with the slider's 65 written by hand, since the handler that copies the value is
    // attached only afterwards. Change both together.
    auto& percent = volume.add<Label>("65", "Percent");
    percent.set_least_size({30, 0});
    percent.align = Align::end;
    percent.align_down = Align::center;
    page.on(slider.changed, [&](double value) { percent.set_text(format_text("%d", value)); });

    auto& choices = page.add<Row>(6.f);
    // The kind of control can't be deduced from the arguments, hence the calls through
    // operator()<...>. Inside, caption is captured by value: it is a parameter of this lambda and
    // gone once the call returns, while the toggle handler still needs it.
    auto choice = [&]<class Choice>(const char* caption, const char* name) -> Choice& {
        auto& added = choices.add<Choice>(caption, name);
        added.across = Fit::expand();
        page.on(added.toggled,
                [&, caption](bool on) { notes.write(format_text("%s：%s。", caption, on ? "开" : "关")); });
        return added;
    };
    choice.operator()<CheckBox>("买保险", "Insured");
    auto& sent = choice.operator()<CheckBox>("自动送店", "Delivered");
    sent.set_on(true);
    sent.set_enabled(false, "工厂停产时不能送货");
    choice.operator()<Switch>("音乐", "Music").set_on(true);
}

}  // namespace

void build_counter(Control& page, Notebook& notes) {
    page.add<Guest>(notes).across = Fit::expand();
    auto& work = page.add<Column>(6.f);
    work.across = Fit::expand();
    add_order(work, notes);
    add_settings(work, notes);
    work.add<Truck>(notes);
}
