// Draws all pictures of the game: picture_maker ART_FOLDER OUTPUT_FOLDER [--complete]
//   writes the packed pages, the large pictures that lie apart, the index pictures.tsv and a contact sheet
//   for each family. With --complete, a picture that is still missing is a failure.
// To look at some: picture_maker ART_FOLDER OUTPUT_FOLDER --sheet FILE [--zoom N] [--unnamed]
// NAME_BEGINNING...
#include <atomic>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <mutex>
#include <set>
#include <stdexcept>
#include <thread>

#include "pages.h"
#include "sheet.h"
#include "studio.h"
#include "table.h"

namespace fs = std::filesystem;

// What the command line asks for. Both folders end in a slash, so that file names can be put right
// behind them. An empty sheet means a full run; look and beginnings count only when a sheet is
// asked for, and complete only when none is.
struct Wishes {
    std::string art, output, sheet;
    std::vector<std::string> beginnings;
    Sheet look;
    bool complete = false;
};

// Options may stand anywhere. The other words keep their order: the first two are the folders, the
// rest are beginnings of names.
static Wishes parse(int count, char** words) {
    Wishes wishes;
    std::vector<std::string> rest;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        // Moves the loop's own counter on, so that the value isn't read again as a word of its
        // own.
        const auto value = [&] {
            return ++i < count ? words[i] : throw std::runtime_error(word + " needs a value");
        };
        if (word == "--complete")
            wishes.complete = true;
        else if (word == "--sheet")
            wishes.sheet = value();
        else if (word == "--zoom")
            wishes.look.zooms = {std::stoi(value())};
        else if (word == "--unnamed")
            wishes.look.named = false;
        else
            rest.push_back(word);
    }
    if (rest.size() < 2) throw std::runtime_error("picture_maker ART_FOLDER OUTPUT_FOLDER");
    wishes.art = rest[0] + "/", wishes.output = rest[1] + "/";
    wishes.beginnings.assign(rest.begin() + 2, rest.end());
    return wishes;
}

// Pictures by name. What cannot be drawn becomes a problem; what has not changed comes from the last run.
static std::map<std::string, Picture> draw_all(const Studio& studio, const std::string& cache,
                                               std::vector<std::string>& problems) {
    fs::create_directories(cache);
    const std::string maker = read_text("/proc/self/exe");  // another maker draws everything anew
    std::map<std::string, Picture> pictures;
    std::set<std::string> current;
    std::mutex results;
    std::atomic<size_t> next = 0;
    const auto draw = [&](const Order& order) {
        // The name of the kept file follows from the ingredients and from this program itself, so
        // a change in either makes the look-up miss and the picture is drawn anew.
        const auto mark =
            std::hash<std::string>()(studio.ingredients(order)) ^ std::hash<std::string>()(maker);
        const std::string file = std::to_string(mark) + ".png";
        Picture picture = png::read(cache + file);
        std::string problem;
        // Only a kept picture of the ordered size is used. Errors are caught here because one that
        // left a painter's thread would end the whole program; this way the other pictures are
        // still drawn.
        if (picture.width != order.size.width || picture.height != order.size.height) try {
                picture = studio.make(order);
                png::write(picture, cache + file);
            } catch (const std::exception& error) {
                problem = order.name + ": " + error.what();
            }
        // Guards the three collections that the painters share. Reading and drawing happen before
        // it, so they run side by side.
        const std::lock_guard lock(results);
        current.insert(file);
        if (problem.empty())
            pictures[order.name] = std::move(picture);
        else
            problems.push_back(problem);
    };
    {
        // The painters are joined when this block ends. What follows needs that, as it uses the
        // collections without the lock.
        std::vector<std::jthread> painters;
        // hardware_concurrency may return 0 when the number is unknown, and then nobody would
        // paint.
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            painters.emplace_back([&] {
                // The atomic counter gives each order to just one painter, whoever is free next.
                for (size_t i; (i = next++) < studio.orders().size();)
                    if (studio.drawn(studio.orders()[i].name)) draw(studio.orders()[i]);
            });
    }
    // Clears out kept pictures that no order of this run asked for, such as those of older
    // drawings.
    for (const auto& entry : fs::directory_iterator(cache))
        if (!current.contains(entry.path().filename().string())) fs::remove(entry.path());
    // The painters finish in a different order each time; sorted, the messages come out alike.
    std::sort(problems.begin(), problems.end());
    return pictures;
}

// Two things that look the same would be taken for each other. Keys that share a picture on purpose say so.
static void find_twins(const Studio& studio, const std::map<std::string, Picture>& pictures,
                       std::vector<std::string>& problems) {
    std::map<std::vector<Colour>, std::string> seen;
    for (const auto& [name, picture] : pictures) {
        const std::string original = studio.original(name);
        // The first name with these pixels stays in the map, and later ones are measured against
        // it. Names with the same original are meant to be alike and pass.
        const auto [first, fresh] = seen.emplace(picture.pixels, original);
        if (!fresh && first->second != original)
            problems.push_back(name + " looks the same as " + first->second);
    }
}

// Whoever's eyes nobody has marked would never blink.
static void find_starers(const Studio& studio, std::vector<std::string>& problems) {
    for (const Order& order : studio.orders())
        if (order.key.starts_with("portraits/") && studio.drawn(order.name) &&
            !studio.remarks(order.name).contains("eyes"))
            problems.push_back(order.name + " has no data-eyes in its first tag");
}

// Writes the large pictures as KEY.png, those that have changed. Files whose picture is gone go, too.
static void write_apart(const Studio& studio, const std::map<std::string, Picture>& pictures,
                        const std::string& folder) {
    // Keeps track of the files that belong and of the folders they lie in, for the sweep at the
    // end.
    std::set<fs::path> current;
    std::set<fs::path> folders;
    for (const Order& order : studio.orders()) {
        if (!studio.apart(order.name) || !pictures.contains(order.name)) continue;
        const fs::path file = folder + order.key + ".png";
        fs::create_directories(file.parent_path());
        const Picture& picture = pictures.at(order.name);
        // A file that already holds this picture is left untouched.
        if (png::read(file.string()) != picture) png::write(picture, file.string());
        current.insert(file), folders.insert(file.parent_path());
    }
    // Sweeps each folder that holds a picture of this run, subfolders with all their content
    // included. Keys of pictures that lie apart therefore need folders that hold nothing else.
    for (const fs::path& place : folders)
        for (const auto& entry : fs::directory_iterator(place))
            if (!current.contains(entry.path())) fs::remove_all(entry.path());
}

// One line a picture: key, page, x, y, width, height, then remarks such as eyes=65,81,14,9. Pictures that lie
// apart are on page -1.
static void write_index(const Studio& studio, const std::map<std::string, Picture>& pictures,
                        const std::string& folder) {
    // Names with the same original share one place on a page: it is packed once, and each of their
    // keys gets a line that points to it.
    std::map<std::string, Picture> originals;
    for (const auto& [name, picture] : pictures)
        if (!studio.apart(name)) originals[studio.original(name)] = picture;
    const Pages pages(originals);
    pages.write(folder);
    std::map<std::string, std::string> lines;
    for (const Order& order : studio.orders()) {
        if (!pictures.contains(order.name)) continue;
        const Pages::Spot spot =
            studio.apart(order.name) ? Pages::Spot{-1, order.size} : pages.spot(studio.original(order.name));
        const auto& [page, box] = spot;
        // A picture of 16 by 24 at 2,2 on the first page gives the key and then 0, 2, 2, 16, 24,
        // parted by tabs. The map puts the lines in order of their keys.
        std::string& line = lines[order.key];
        for (int number : {page, box.x, box.y, box.width, box.height}) line += "\t" + std::to_string(number);
        for (const auto& [word, value] : studio.remarks(order.name)) line += "\t" + word + "=" + value;
    }
    std::ofstream index(folder + "pictures.tsv", std::ios::binary);
    for (const auto& [key, line] : lines) index << key << line << "\n";
    // A stream keeps quiet about failed writes until asked; flushing first brings out those still
    // in its buffer.
    if (!index.flush()) throw std::runtime_error("cannot write the index");
}

static void write_sheets(const std::map<std::string, Picture>& pictures, const std::string& folder) {
    // Starts from an empty folder, so that no sheet stays behind from a family that is gone or
    // from one that needed more pages before.
    fs::remove_all(folder);
    fs::create_directories(folder);
    std::map<std::string, std::map<std::string, Picture>> families;
    for (const auto& [name, picture] : pictures) {
        // "a/b/c" goes to family "a" as "b/c". Without a slash, the whole name serves as both
        // family and member, since npos + 1 is 0.
        const size_t slash = name.find('/');
        families[name.substr(0, slash)][name.substr(slash + 1)] = picture;
    }
    for (const auto& [family, members] : families) Sheet().write(members, folder + family);
}

// Says which pictures are still to be drawn, and returns how many.
static size_t report_missing(const Studio& studio, const std::string& folder) {
    std::map<std::string, int> families;
    // Opened before anything is counted, so that a run with nothing missing empties the old list.
    std::ofstream list(folder + "missing.txt");
    size_t missing = 0;
    for (const Order& order : studio.orders()) {
        if (studio.drawn(order.name)) continue;
        list << order.key << "\t" << order.name << "\n";
        ++families[order.name.substr(0, order.name.find('/'))], ++missing;
    }
    if (!missing) return 0;
    std::cout << missing << " of " << studio.orders().size() << " pictures are still to be drawn:";
    for (const auto& [family, count] : families) std::cout << " " << family << " " << count;
    std::cout << "\n";
    return missing;
}

// Draws first, then either writes the one sheet asked for or makes the contact sheets and checks.
// Any problem ends the run with 1 before the pages, the index and the pictures apart are touched,
// so the output of the last good run stays. Missing pictures count as a problem only with
// --complete.
static int run(const Wishes& wishes) {
    const Studio studio(wishes.art);
    std::vector<std::string> problems;
    const std::map<std::string, Picture> pictures = draw_all(studio, wishes.output + "drawn/", problems);
    if (!wishes.sheet.empty()) {
        // A map, so that a name which fits two beginnings is shown once. Without any beginnings it
        // stays empty, which is an error.
        std::map<std::string, Picture> chosen;
        for (const auto& [name, picture] : pictures)
            for (const std::string& beginning : wishes.beginnings)
                if (name.starts_with(beginning)) chosen[name] = picture;
        if (chosen.empty()) throw std::runtime_error("no picture has a name that begins so");
        wishes.look.write(chosen, wishes.sheet);
    } else {
        write_sheets(pictures, wishes.output + "sheets/");
        find_twins(studio, pictures, problems);
        find_starers(studio, problems);
        for (const std::string& name : studio.unused()) problems.push_back(name + " is drawn for no key");
        const size_t missing = report_missing(studio, wishes.output);
        if (missing && wishes.complete) problems.push_back("pictures are missing");
    }
    for (const std::string& problem : problems) std::cerr << problem << "\n";
    if (!problems.empty()) return 1;
    if (!wishes.sheet.empty()) return 0;
    write_apart(studio, pictures, wishes.output);
    write_index(studio, pictures, wishes.output);
    return 0;
}

// What run or parse throws ends as a message and the same exit code as a problem with a picture.
int main(int count, char** words) {
    try {
        return run(parse(count, words));
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
