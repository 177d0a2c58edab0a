#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::Grid {

/// One cell as the level says it: which element stands there, and how.
struct GridCellDefinition {
    std::string GridElementId;
    float Rotation = 0;
    /// The one cell of an element that places it.
    bool IsRoot = false;
    Vec2Int Root;
    Vec2Int Size;
    std::map<std::string, std::string> CustomProperties;
};

/// A level's building, cells row by row from the lowest floor up.
struct GridDefinition {
    int Level = 0;
    int Width = 0;
    int Height = 0;
    std::vector<GridCellDefinition> Cells;
};

/// How a level file is written.
struct GridCustomPropertyJsonData {
    std::string key, value;
    void Describe(Fields& fields) { fields("key", key)("value", value); }
};
struct GridCellJsonData {
    std::string gridElementId;
    float rotation = 0;
    bool isRoot = false;
    Vec2Int root;
    int level = 0;
    Vec2Int size;
    std::vector<GridCustomPropertyJsonData> customProperties;

    void Describe(Fields& fields)
    {
        fields("gridElementId", gridElementId)("rotation", rotation)("isRoot", isRoot)("root", root);
        fields("level", level)("size", size)("customProperties", customProperties);
    }
};
struct GridJsonData {
    int level = 0;
    int width = 0;
    int height = 0;
    std::vector<GridCellJsonData> cells;

    void Describe(Fields& fields)
    {
        fields("level", level)("width", width)("height", height)("cells", cells);
    }
};

} // namespace Velmora::Grid
