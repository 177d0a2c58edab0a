/*
 * Names the folder after the process and the object's address, so that objects alive at the same
 * time never share one.
 */
#include "support/TemporaryFolder.h"

#include <fmt/format.h>
#include <unistd.h>

namespace Velmora {

TemporaryFolder::TemporaryFolder()
    : _path(std::filesystem::temp_directory_path() /
            fmt::format("velmora-{}-{}", getpid(), static_cast<const void*>(this)))
{
    std::filesystem::create_directories(_path);
}

TemporaryFolder::~TemporaryFolder()
{
    std::filesystem::remove_all(_path);
}

} // namespace Velmora
