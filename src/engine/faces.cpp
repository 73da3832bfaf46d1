#include "engine/faces.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_DRIVER_H
#include FT_MODULE_H
#include <hb-ot.h>
#include <string>
#include <vector>

namespace {

// The first that is there serves. Without any of them fontconfig finds another Chinese font.
const char* const FAMILIES[] = {
    "Noto Sans CJK SC",  "Noto Sans SC", "Source Han Sans SC", "Source Han Sans CN",  "MiSans",
    "HarmonyOS Sans SC", "PingFang SC",  "Microsoft YaHei",    "WenQuanYi Micro Hei", "Droid Sans Fallback"};

struct Entry {
    std::string file;
    int index = 0;  // in the file; its upper half names an instance of a variable font
    const FcCharSet* signs = nullptr;
    bool opened = false;
    Faces::Face face;
};

// All fonts of the system that add a sign, the best for Chinese first; the regular ones, then the bold ones.
class System {
public:
    System() {
        FcConfig* known = FcInitLoadConfigAndFonts();
        _list(known, false);
        _first_bold = static_cast<FaceId>(_entries.size());
        _list(known, true);
        FcConfigDestroy(known);
    }

    FaceId main(bool bold) const { return bold ? _first_bold : 0; }

    FaceId with_sign(char32_t sign, bool as_picture, bool bold) const {
        FaceId end = bold ? static_cast<FaceId>(_entries.size()) : _first_bold;
        for (bool colored : {as_picture, !as_picture}) {
            for (FaceId id = main(bold); id < end; ++id) {
                const Entry& entry = _entries[id];
                if (entry.face.colored == colored && entry.signs && FcCharSetHasChar(entry.signs, sign))
                    return id;
            }
        }
        return main(bold);
    }

    const Faces::Face& get(FaceId id) {
        Entry& entry = _entries[id];
        if (!entry.opened) _open(entry);
        return entry.face;
    }

private:
    void _list(FcConfig* known, bool bold) {
        FcPattern* wanted = FcPatternCreate();
        for (const char* family : FAMILIES)
            FcPatternAddString(wanted, FC_FAMILY, reinterpret_cast<const FcChar8*>(family));
        FcPatternAddString(wanted, FC_LANG, reinterpret_cast<const FcChar8*>("zh-cn"));
        FcPatternAddInteger(wanted, FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
        FcPatternAddBool(wanted, FC_VARIABLE, FcFalse);
        FcConfigSubstitute(known, wanted, FcMatchPattern);
        FcDefaultSubstitute(wanted);

        FcResult result;
        FcFontSet* found = FcFontSort(known, wanted, FcTrue, nullptr, &result);
        std::size_t first = _entries.size();
        for (int i = 0; found && i < found->nfont; ++i) _add(found->fonts[i], bold);
        if (_entries.size() == first) _entries.emplace_back();  // a system without fonts shows no text
        if (found) FcFontSetDestroy(found);
        FcPatternDestroy(wanted);
    }

    void _add(const FcPattern* font, bool bold) {
        FcChar8* file;
        FcCharSet* signs;
        if (FcPatternGetString(font, FC_FILE, 0, &file) != FcResultMatch) return;
        if (FcPatternGetCharSet(font, FC_CHARSET, 0, &signs) != FcResultMatch) return;
        // Of a variable font the instances are listed too, and one of them has the weight.
        FcBool variable = FcFalse, colored = FcFalse;
        FcPatternGetBool(font, FC_VARIABLE, 0, &variable);
        if (variable) return;

        FcPatternGetBool(font, FC_COLOR, 0, &colored);
        Entry entry{reinterpret_cast<const char*>(file), 0, FcCharSetCopy(signs)};
        int weight = FC_WEIGHT_REGULAR;
        FcPatternGetInteger(font, FC_INDEX, 0, &entry.index);
        FcPatternGetInteger(font, FC_WEIGHT, 0, &weight);
        entry.face.colored = colored;
        entry.face.thickened = bold && !colored && weight < FC_WEIGHT_DEMIBOLD;
        _entries.push_back(std::move(entry));
    }

    // Thin strokes fade at small sizes, on dark ground above all, so they get a little more ink: for strokes
    // of a half, 1, 1.67 and 2.33 pixels so many thousandths of a pixel.
    void _start_drawing() {
        FT_Init_FreeType(&_library);
        FT_Bool off = 0;
        FT_Int darkening[] = {500, 200, 1000, 150, 1667, 100, 2333, 0};
        FT_Property_Set(_library, "cff", "no-stem-darkening", &off);
        FT_Property_Set(_library, "cff", "darkening-parameters", darkening);
    }

    void _open(Entry& entry) {
        entry.opened = true;
        entry.face.shaped = hb_font_get_empty();
        if (!_library) _start_drawing();
        if (FT_New_Face(_library, entry.file.c_str(), entry.index, &entry.face.drawn) != 0) return;

        hb_blob_t* blob = hb_blob_create_from_file(entry.file.c_str());
        hb_face_t* face = hb_face_create(blob, entry.index & 0xffff);
        entry.face.shaped = hb_font_create(face);
        entry.face.em = static_cast<float>(hb_face_get_upem(face));
        if (int instance = entry.index >> 16) hb_font_set_var_named_instance(entry.face.shaped, instance - 1);
        hb_font_extents_t line;
        if (hb_font_get_h_extents(entry.face.shaped, &line)) {
            entry.face.ascent = static_cast<float>(line.ascender) / entry.face.em;
            entry.face.descent = -static_cast<float>(line.descender) / entry.face.em;
        }
        hb_face_destroy(face);
        hb_blob_destroy(blob);
    }

    std::vector<Entry> _entries;
    FaceId _first_bold = 0;
    FT_Library _library = nullptr;
};

System& system() {
    static System* const FONTS = new System;  // until the program ends, whoever still draws then
    return *FONTS;
}

}  // namespace

const Faces::Face& Faces::get(FaceId id) { return system().get(id); }
FaceId Faces::main(bool bold) { return system().main(bold); }
FaceId Faces::with_sign(char32_t sign, bool as_picture, bool bold) {
    return system().with_sign(sign, as_picture, bold);
}
