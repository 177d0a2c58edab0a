#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "engine/scene/Routine.h"

namespace Velmora {
class Container;
class Sprite;
class Web;
} // namespace Velmora

namespace Velmora::GameData {

class GameDynamicModel;

/// Fetches the pictures among the server's variables, each once: afterwards it lies in the data folder.
class GameVariableImageHelper {
public:
    void Inject(Container& container);

    /// One after the other, in the order of the variables. A picture that can't be had is logged and left
    /// out.
    Routine DownloadAll(std::string address);

private:
    Routine Download(std::string name, std::string address);
    /// Replies that come in meanwhile may change the table.
    void Keep(const std::string& name, const std::shared_ptr<Sprite>& picture);

    Web* _web = nullptr;
    GameDynamicModel* _dynamicData = nullptr;
    std::filesystem::path* _dataFolder = nullptr;
};

} // namespace Velmora::GameData
