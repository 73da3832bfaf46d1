#pragma once
#include <string>
#include <vector>

// What makers read out of a drawing.
std::string inside_of(const std::string& drawing);  // without its first and last tag
std::vector<std::string> tags_in(const std::string& text);
std::string attribute(const std::string& tag, const std::string& name, const std::string& otherwise = "");
std::vector<float> numbers_in(std::string text);  // whatever stands between them

// From 0 to 1 while `at` goes from one to the other, with soft ends.
float smooth(float from, float to, float at);
