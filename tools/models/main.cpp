// Makes all models of the game: model_maker SOURCES OUTPUT [KEY_BEGINNING...]
//   writes KEY.model for each line of art/models/models.tsv, and their list models.txt. What has not changed
//   since the last time stays. With beginnings ("fish/", "animals/ro") only those are made, and made anew.
#include <atomic>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <mutex>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "maker.h"
#include "table.h"

namespace fs = std::filesystem;

using Maker = Model (*)(const Order&, Sources&);
static const std::map<std::string, Maker> MAKERS = {{"fish", make_fish},
                                                    {"animal", make_animal},
                                                    {"plant", make_plant},
                                                    {"floor", make_floor},
                                                    {"rod", make_rod}};

struct Work {
    Order order;
    Maker make;
};

static std::vector<Work> read_orders(const std::string& folder) {
    std::vector<Work> all;
    for (const Row& row : read_table(folder + "art/models/models.tsv")) {
        const auto maker = MAKERS.find(row.size() > 1 ? row[1] : "");
        if (maker == MAKERS.end()) throw std::runtime_error("models.tsv: nobody makes " + row[0]);
        Order order{row[0], {}};
        std::istringstream words(row.size() > 2 ? row[2] : "");
        for (std::string word; words >> word;) {
            const size_t sign = std::min(word.find('='), word.size());
            order.words[word.substr(0, sign)] = word.substr(std::min(sign + 1, word.size()));
        }
        all.push_back({order, maker->second});
    }
    return all;
}

static void write(const std::string& file, const std::string& bytes) {
    std::ofstream out(file, std::ios::binary);
    if (!out.write(bytes.data(), std::streamsize(bytes.size())).flush())
        throw std::runtime_error("cannot write " + file);
}

static std::string about(const Model& model, double seconds) {
    size_t triangles = 0;
    for (const Model::Part& part : model.parts) triangles += part.mesh.corners.size() / 3;
    std::ostringstream line;
    line.precision(2);
    line << triangles << " triangles, " << model.bones.size() << " bones, " << seconds << " s";
    return line.str();
}

// Beside each model lies what it was made of: the maker, its line in the table and its files.
static void make(const Work& work, const std::string& folder, const std::string& output,
                 const std::string& maker, bool anew) {
    const std::string file = output + work.order.key;
    std::string first = maker;
    for (const auto& [word, value] : work.order.words) first += " " + word + "=" + value;
    first += "\n";
    Sources sources(folder);
    const std::string before = fs::exists(file + ".from") ? read_text(file + ".from") : "";
    if (!anew && fs::exists(file + ".model") && before.starts_with(first) &&
        sources.still(before.substr(first.size())))
        return;

    const auto begin = std::chrono::steady_clock::now();
    const Model model = work.make(work.order, sources);
    fs::create_directories(fs::path(file).parent_path());
    write(file + ".model", model.to_bytes());
    write(file + ".from", first + sources.read());
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - begin;
    if (anew) std::cout << work.order.key + ": " + about(model, seconds.count()) + "\n";
}

static int run(const std::string& folder, const std::string& output,
               const std::vector<std::string>& beginnings) {
    const std::string maker = std::to_string(std::hash<std::string>()(read_text("/proc/self/exe")));
    const std::vector<Work> all = read_orders(folder);
    std::vector<std::string> problems;
    std::mutex telling;
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t i; (i = next++) < all.size();) try {
                const auto begins = [&](const std::string& beginning) {
                    return all[i].order.key.starts_with(beginning);
                };
                const bool asked = std::any_of(beginnings.begin(), beginnings.end(), begins);
                if (asked || beginnings.empty()) make(all[i], folder, output, maker, asked);
            } catch (const std::exception& error) {
                const std::lock_guard lock(telling);
                problems.push_back(all[i].order.key + ": " + error.what());
            }
    };
    {
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            workers.emplace_back(work);
    }
    for (const std::string& problem : problems) std::cerr << problem << "\n";
    if (!problems.empty()) return 1;
    std::vector<std::string> keys;
    for (const Work& each : all) keys.push_back(each.order.key + "\n");
    std::sort(keys.begin(), keys.end());
    std::string list;
    for (const std::string& key : keys) list += key;
    write(output + "models.txt", list);
    return 0;
}

int main(int count, char** words) {
    try {
        if (count < 3) throw std::runtime_error("model_maker SOURCES OUTPUT [KEY_BEGINNING...]");
        return run(words[1] + std::string("/"), words[2] + std::string("/"), {words + 3, words + count});
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
