// The finds on the ground, or the bag beside them. A drop moves nothing, it only asks for a transfer. Both
// grids judge it by one preview of the world, in which the finds lie in an inventory of their own.
#pragma once

#include "screens/kit/illustrated_grid.h"

class SearchTransferGrid : public IllustratedGrid {
public:
    static constexpr const char* FINDS = "finds";

    using IllustratedGrid::IllustratedGrid;

    // What was found has its number among the finds as "find", and "returned" if it was in the bag before:
    // then it only goes back whole.
    void show(GameState& preview, const std::string& inventory, GridOwner& owner);

    // {source and target: "finds" or "bag", cell: of its corner, uid: in the preview, index: of a find}
    Signal<const Value&> transfer;

    bool can_drop(Point at, const Value& payload) override;
    void drop(Point at, const Value& payload) override;

protected:
    Judgement judge(Cell pointed, const Value& payload) const override;
    void draw(Canvas& canvas) override;

private:
    bool _can_merge_at(const Value& item, Cell cell) const;

    GameState* _preview = nullptr;
};
