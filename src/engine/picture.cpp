/*
 * Makes pictures out of pixels, cuts regions from them, and finds packed art by its key. A picture
 * is a shared texture with a region in it, so regions and packed pictures of one page share the
 * same pixels. The album reads pictures.tsv into a map from key to picture and remarks, and the
 * lookups in Pictures all go through it. An unknown key or a missing table ends in an empty
 * picture and no numbers.
 */
#include "engine/picture.h"

#include <sstream>
#include <vector>

#include "base/content.h"
#include "base/files.h"
#include "engine/texture.h"

Picture::Picture(Pixels pixels, bool crisp) {
    // Pixels that could not be decoded arrive as 0 x 0 and leave the picture empty.
    if (pixels.width <= 0 || pixels.height <= 0) return;
    _region = Rect(0, 0, static_cast<float>(pixels.width), static_cast<float>(pixels.height));
    _texture = std::make_shared<Texture>(std::move(pixels), crisp);
}

// The rectangle counts from this picture's own corner: (10, 0) in a picture that lies at (100, 50)
// starts at (110, 50) of the texture. What sticks out is cut off.
Picture Picture::region(Rect pixels) const {
    pixels.position += _region.position;
    Rect part = pixels.shared_with(_region);
    return part.size.x > 0 ? Picture(_texture, part) : Picture();
}

namespace {

struct Album {
    struct Entry {
        Picture picture;
        std::string remarks;
    };
    std::unordered_map<std::string, Entry> entries;

    Album() {
        std::vector<std::shared_ptr<Texture>> pages;
        std::istringstream lines(Files::read(Content::art_folder() + "pictures.tsv").value_or(""));
        for (std::string line; std::getline(lines, line);) {
            std::istringstream cells(line);
            std::string key, remarks;
            int page = 0;
            Rect place;
            cells >> key >> page >> place.position.x >> place.position.y >> place.size.x >> place.size.y;
            // A row without a key, a page and four numbers is skipped. Remarks may be missing, so
            // they are read after this test.
            if (!cells) continue;
            std::getline(cells >> std::ws, remarks);
            Picture packed;  // of the large ones, which lie apart, only the remarks are known here
            if (page >= 0) {
                // Pages are numbered by their place in the list, so a first row on page 3 also
                // creates pages 0 to 2.
                const auto number = static_cast<std::size_t>(page);
                while (pages.size() <= number) pages.push_back(read_page(pages.size()));
                packed = Picture(pages[number], place);
            }
            entries[key] = {packed, remarks};
        }
    }

    static std::shared_ptr<Texture> read_page(std::size_t number) {
        std::string file = Content::art_folder() + "page-" + std::to_string(number) + ".png";
        // The reader holds its own copy of the file name, so it can outlive this call.
        auto read = [file] { return Pixels::from_png(Files::read(file).value_or("")); };
        return std::make_shared<Texture>(read, true);
    }

    const Entry& find(const std::string& key) const {
        // Static, because a reference to it is returned.
        static const Entry NONE;
        auto found = entries.find(key);
        return found == entries.end() ? NONE : found->second;
    }
};

const Content::Once<Album> ALBUM([] { return Album(); });

}  // namespace

Picture Pictures::get(const std::string& key) { return ALBUM->find(key).picture; }
bool Pictures::has(const std::string& key) { return !get(key).empty(); }

std::vector<float> Pictures::numbers(const std::string& key, const std::string& name) {
    std::istringstream remarks(ALBUM->find(key).remarks);
    std::vector<float> numbers;
    for (std::string remark; remarks >> remark;) {
        // The equals sign belongs to the comparison, or "side" would also find "sides=".
        if (!remark.starts_with(name + "=")) continue;
        std::istringstream listed(remark.substr(name.size() + 1));
        // Skips one character after each number, so "12,10" gives 12 and 10. A space would end the
        // list, as remarks are split there.
        for (float number; listed >> number; listed.ignore()) numbers.push_back(number);
    }
    return numbers;
}
