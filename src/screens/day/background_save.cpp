#include "screens/day/background_save.h"

#include "base/workers.h"
#include "screens/day/main.h"

struct BackgroundSave::Work {
    DayCycle::Operation operation;
    std::function<void(const std::string& refusal)> then;
    DayCycle::Levels levels;
    SaveSnapshot start;
    SaveStore store;  // a copy: the screens ask the living one whether it was overtaken
    Holds::Hold hold;
    Trial trial;
    Job job;  // the last, so that it is waited for before the rest goes

    void run() {
        trial = try_out(start, operation);
        trial.save(store);
    }
};

BackgroundSave::BackgroundSave(Main& game) : _game(game) {}
BackgroundSave::~BackgroundSave() = default;

bool BackgroundSave::start(DayCycle::Operation operation, std::function<void(const std::string&)> then,
                           DayCycle::Levels levels) {
    if (!_game.can_act()) return false;
    auto work = std::make_shared<Work>(std::move(operation), std::move(then), levels, _game.cycle.snapshot(),
                                       _game.save_store, _game.actions.hold());
    work->job = Job([&work = *work] { work.run(); });
    if (!work->job.started()) return false;
    _work = work;
    _game.run([this, work]() -> Routine {
        while (!work->job.done()) co_await next_frame();
        if (_work == work) _bring_in();
    });
    return true;
}

void BackgroundSave::finish() {
    while (_work) _bring_in();
}

void BackgroundSave::_bring_in() {
    const auto work = std::exchange(_work, nullptr);
    work->job.wait();
    work->hold.reset();
    const std::string refusal = _game.perform([&] {
        _game.save_store = work->store;
        return _game.cycle.commit(work->trial, work->levels);
    });
    work->then(refusal);
}
