#pragma once

#include <string_view>

namespace Velmora::Server {

/// What the server answers when a call went wrong, and `None` or the like when nothing did.
struct ErrorCodes {
    enum : int {
#define CODE(name, number) name = number,
#include "server/settings/ErrorCodeList.h"
#undef CODE
    };
    /// `None`, and what each part of the server says in its place.
    static bool IsNone(int code);
};

/// The names of the codes, for reports.
struct ErrorCodesInverse {
    static std::string_view GetStringFromCode(int code, std::string_view defaultString);
};

} // namespace Velmora::Server
