// What came of a piece of work that has something to tell.
#pragma once

#include <string>
#include <vector>

using Lines = std::vector<std::string>;

// A night's work in one place: why it can't be done, or lines for the morning's report.
struct Settlement {
    std::string error;
    Lines logs;
    Lines losses{};    // what is gone for good: the report begins with it
    Lines accounts{};  // what only few want to know so exactly; it comes last in the report
};

// Something the player asked for: why not, or what was done.
struct ActionReport {
    std::string error, message;
};
