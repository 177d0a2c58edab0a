/*
 * Counts the letters of a UTF-8 text by kind, and folds texts for comparison, both by ICU's
 * Unicode tables.
 */
#include "engine/base/Letters.h"

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <stdexcept>

namespace Velmora {
namespace {

icu::UnicodeString Read(std::string_view text)
{
    return icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())});
}

/// Some scripts and pictures need them between their letters.
bool IsJoiner(UChar32 letter)
{
    return letter == 0x200C || letter == 0x200D;
}

} // namespace

Letters::Letters(std::string_view text)
{
    const icu::UnicodeString read = Read(text);
    // Steps by whole code points, so a picture that takes two UTF-16 units counts once. One built
    // of several code points counts several times.
    for (std::int32_t at = 0; at < read.length(); at = read.moveIndex32(at, 1)) {
        const UChar32 letter = read.char32At(at);
        ++count;
        visible += u_isgraph(letter) && !u_hasBinaryProperty(letter, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
        // ICU counts format characters among the controls, hence the exception for joiners.
        hasControls = hasControls || (u_iscntrl(letter) && !IsJoiner(letter));
    }
}

std::string FoldLetters(std::string_view text)
{
    UErrorCode status = U_ZERO_ERROR;
    // This folding also evens out compatible forms, such as full-width letters, and drops
    // ignorable characters.
    const icu::Normalizer2* folding = icu::Normalizer2::getNFKCCasefoldInstance(status);
    std::string folded;
    // On failure there is no folding to call. The check below covers both this and a failed
    // `normalize`.
    if (U_SUCCESS(status)) {
        folding->normalize(Read(text), status).toUTF8String(folded);
    }
    if (U_FAILURE(status)) {
        throw std::runtime_error("letters can't be compared on this device");
    }
    return folded;
}

} // namespace Velmora
