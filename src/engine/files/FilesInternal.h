#pragma once

#include "engine/files/Files.h"

namespace Velmora {

enum class WriteStep { Written, PreviousKept, Replaced };

/// `WriteFile`, calling back after each step that a crash may follow.
void WriteFileInSteps(const std::filesystem::path& file, std::string_view bytes, OldFile oldFile, Flush flush,
                      const std::function<void(WriteStep)>& onStep);

} // namespace Velmora
