#include "engine/faces.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_DRIVER_H
#include FT_MODULE_H
#include <deque>
#include <hb-ot.h>
#include <string>
#include <vector>

namespace {

// The first that is there serves. Without any of them fontconfig finds another Chinese font.
const char* const FAMILIES[] = {
    "Noto Sans CJK SC",  "Noto Sans SC", "Source Han Sans SC", "Source Han Sans CN",  "MiSans",
    "HarmonyOS Sans SC", "PingFang SC",  "Microsoft YaHei",    "WenQuanYi Micro Hei", "Droid Sans Fallback"};

struct Candidate {
    std::string file;
    int index = 0;  // in the file; its upper half names an instance of a variable font
    const FcCharSet* signs = nullptr;
    bool colored = false, thickened = false;
    FaceId opened = -1;
};

class System {
public:
    System() {
        FcConfig* known = FcInitLoadConfigAndFonts();
        for (bool bold : {false, true}) _list(known, bold);
        FcConfigDestroy(known);
    }

    const Faces::Face& get(FaceId id) const { return _faces[static_cast<std::size_t>(id)]; }
    FaceId main(bool bold) { return _open(_candidates[bold].front()); }

    FaceId with_sign(char32_t sign, bool as_picture, bool bold) {
        for (bool colored : {as_picture, !as_picture}) {
            for (Candidate& font : _candidates[bold]) {
                if (font.colored == colored && font.signs && FcCharSetHasChar(font.signs, sign))
                    return _open(font);
            }
        }
        return main(bold);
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
        for (int i = 0; found && i < found->nfont; ++i) _add(found->fonts[i], bold);
        if (_candidates[bold].empty())
            _candidates[bold].emplace_back();  // without fonts texts stay invisible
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

        int index = 0, weight = FC_WEIGHT_REGULAR;
        FcPatternGetInteger(font, FC_INDEX, 0, &index);
        FcPatternGetInteger(font, FC_WEIGHT, 0, &weight);
        FcPatternGetBool(font, FC_COLOR, 0, &colored);
        bool thickened = bold && !colored && weight < FC_WEIGHT_DEMIBOLD;
        _candidates[bold].push_back(
            {reinterpret_cast<const char*>(file), index, FcCharSetCopy(signs), colored == FcTrue, thickened});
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

    FaceId _open(Candidate& font) {
        if (font.opened >= 0) return font.opened;
        font.opened = static_cast<FaceId>(_faces.size());
        Faces::Face& face = _faces.emplace_back();
        face.shaped = hb_font_get_empty();
        face.colored = font.colored;
        face.thickened = font.thickened;
        if (!_library) _start_drawing();
        if (FT_New_Face(_library, font.file.c_str(), font.index, &face.drawn) != 0) return font.opened;

        hb_blob_t* blob = hb_blob_create_from_file(font.file.c_str());
        hb_face_t* content = hb_face_create(blob, font.index & 0xffff);
        face.shaped = hb_font_create(content);
        face.em = static_cast<float>(hb_face_get_upem(content));
        hb_face_destroy(content);
        hb_blob_destroy(blob);
        if (int instance = font.index >> 16) hb_font_set_var_named_instance(face.shaped, instance - 1);
        hb_font_extents_t line;
        if (hb_font_get_h_extents(face.shaped, &line)) {
            face.ascent = static_cast<float>(line.ascender) / face.em;
            face.descent = -static_cast<float>(line.descender) / face.em;
        }
        return font.opened;
    }

    std::vector<Candidate> _candidates[2];  // regular and bold: the best for Chinese, then who adds signs
    std::deque<Faces::Face> _faces;         // in the order of their first use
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
