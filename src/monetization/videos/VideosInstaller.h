#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Videos {

/// Binds all of the videos.
struct VideoModuleInstaller {
    static void InstallBindings(Container& container);
};

/// Binds what menus need to offer videos.
struct VideosUIInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddVideosTypes(Types& types);

} // namespace Velmora::Videos
