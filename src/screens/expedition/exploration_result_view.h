// What the player brings home: his bag and, if he took a vehicle, its cargo. Shown before he sets out for
// home and after he has come back; the things can only be looked at.
//
//     auto& page = content.add<ExplorationResultView>(cycle.state, bag, "tricycle");
//     page.on(page.home, [&] { … });
#pragma once

#include <string>

#include "engine/containers.h"

class GameState;
class IllustratedGrid;
class ScrollArea;

class ExplorationResultView : public Control {
public:
    enum class Moment { before, after };  // once he is back there is only one way: into the shop
    ExplorationResultView(const GameState& state, Int bag, const std::string& vehicle,
                          Moment moment = Moment::before);

    Signal<> home, back;
    Signal<> transfer;  // materials, from the bag into the vehicle

    void notice(Notice notice) override;

private:
    struct Store {
        IllustratedGrid* grid = nullptr;
        ScrollArea* list = nullptr;
    };
    Store _add_store(const GameState& state, const std::string& inventory, const Picture& picture,
                     const std::string& title, const std::string& name);
    void _add_cargo(const GameState& state, bool has_bag, const std::string& vehicle);
    void _fit();

    Column* _rows;
    Store _bag, _cargo;
};
