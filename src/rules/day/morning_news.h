// What there is to tell of a night, by everybody who knows of something. The player reads the first lines as
// soon as he wakes, and the notebook has them all: their order follows from what they mean to him, not from
// when it happened.
#pragma once

#include <string>
#include <utility>
#include <vector>

using Lines = std::vector<std::string>;

class MorningNews {
public:
    // What a line is about, from the first that he reads to the last.
    enum About {
        lost,     // for good
        failed,   // has come to nothing, or needs his hand
        due,      // ends today, or can only be prepared today
        money,    // has changed hands
        heard,    // from others, or what has changed
        gained,   // is there to be fetched
        routine,  // as ever, for whoever wants to know it exactly
    };

    MorningNews() = default;
    MorningNews(About about, std::string line) { tell(about, std::move(line)); }

    void tell(About about, std::string line) { _told.push_back({about, std::move(line)}); }
    void tell(About about, const Lines& lines) {
        for (const std::string& line : lines) tell(about, line);
    }
    void add(const MorningNews& others) {
        _told.insert(_told.end(), others._told.begin(), others._told.end());
    }

    Lines lines() const;  // in their order; what happened in twenty cages is one of them

private:
    struct Told {
        About about;
        std::string line;
    };
    std::vector<Told> _told;
};
