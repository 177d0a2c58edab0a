#pragma once

namespace Velmora::Server {

/// The stored setting with the id of the player whom this device has registered.
inline constexpr const char* LOCAL_USER_ID = "lpid";

} // namespace Velmora::Server
