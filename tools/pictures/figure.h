#pragma once
#include <map>
#include <string>
#include <vector>

// How one joint moves: "0=12 5=-8 10=12". Between its keys it swings when they are angles, and goes evenly
// when they are points.
class Track {
public:
    // Throws std::runtime_error for anything that cannot be understood.
    explicit Track(const std::string& keys);

    // An angle; or x, y and, when they are told, an angle and a size; or nothing where the joint is left
    // free.
    std::vector<double> at(int frame) const;
    size_t amount() const { return _amount; }  // of numbers in a key

private:
    std::map<int, std::vector<double>> _keys;
    size_t _amount = 0;
};

using Motion = std::map<std::string, Track>;  // by joint

// A drawing whose groups turn around joints: <g data-joint="near_knee 66,140">. Groups within groups go
// along. A foot or a hand is an end, <g data-end="near_foot 62,160">: the two joints before it bend to bring
// it where it should be.
class Figure {
public:
    explicit Figure(std::string drawing);

    bool has(const std::string& joint) const;
    // The drawing as it is in this frame. Throws std::runtime_error when a limb is too short for where it
    // should reach.
    std::string posed(const Motion& motion, int frame) const;
    // Its outermost groups, from back to front: each has an outline of its own.
    const std::vector<std::string>& layers() const { return _layers; }

private:
    struct Point {
        double x = 0, y = 0;
    };
    struct Joint {
        std::string name;
        Point pivot;
        int parent;  // -1: the drawing itself
        size_t at;   // where its group's tag can take another attribute
        bool end;
    };
    // What a group does around its pivot.
    struct Turn {
        Point to;
        double angle = 0, size = 1;
    };
    using Turns = std::vector<Turn>;

    void _enter(size_t tag, std::vector<int>& open);
    void _reach(Turns& turns, int end, const std::vector<double>& goal) const;
    Point _unturned(const Turns& turns, int joint, Point point) const;
    double _direction(const Turns& turns, int joint) const;

    std::string _drawing;
    std::vector<Joint> _joints;
    std::vector<std::string> _layers;
};
