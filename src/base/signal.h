// Tells whoever listens that something happened:
//
//     Signal<> changed;                                  // in the one who tells
//     Listening _listening = state.changed.listen([this] { refresh(); });   // in the one who hears
//
// Listening ends with the Listening. Listeners may come, go and even end the signal's owner while they are
// told.
#pragma once

#include <functional>
#include <memory>
#include <vector>

class Listening {
public:
    Listening() = default;
    explicit Listening(std::shared_ptr<bool> on) : _on(std::move(on)) {}
    Listening(Listening&&) = default;
    Listening& operator=(Listening&& other) {
        stop();
        _on = std::move(other._on);
        return *this;
    }
    ~Listening() { stop(); }
    void stop() {
        if (_on) *_on = false;
        _on = nullptr;
    }
    bool over() const { return !_on || _on.use_count() == 1; }  // the signal has gone, too

private:
    std::shared_ptr<bool> _on;
};

template <class... Args>
class Signal {
public:
    Signal() = default;
    Signal(const Signal&) {}  // listeners belong to one object; a copied world starts without
    Signal& operator=(const Signal&) = delete;

    [[nodiscard]] Listening listen(std::function<void(Args...)> tell) {
        if (!_listeners) _listeners = std::make_shared<Listeners>();
        auto on = std::make_shared<bool>(true);
        _listeners->all.push_back({on, std::move(tell)});
        return Listening(on);
    }

    // Who starts listening meanwhile hears only of the next time.
    void operator()(Args... args) const {
        if (!_listeners) return;
        auto listeners = _listeners;  // outlives this signal if a listener ends its owner
        ++listeners->telling;
        for (std::size_t at = 0, count = listeners->all.size(); at < count; ++at) {
            Listener listener = listeners->all[at];
            if (*listener.on) listener.tell(args...);
        }
        if (--listeners->telling > 0) return;
        std::erase_if(listeners->all, [](const Listener& listener) { return !*listener.on; });
    }

private:
    struct Listener {
        std::shared_ptr<bool> on;
        std::function<void(Args...)> tell;
    };
    struct Listeners {
        std::vector<Listener> all;
        int telling = 0;
    };
    std::shared_ptr<Listeners> _listeners;
};
