#pragma once

#include <string>
#include <vector>

#include "engine/files/Fields.h"
#include "engine/files/OrderedMap.h"

namespace Velmora::Tutorials {

struct TutorialsPersistentData {
    /// Nothing fills it; saves have always had it.
    OrderedMap<int> tutorialsSteps;
    /// In the order in which they were completed.
    std::vector<std::string> completedTutorials;
    /// Those that come again.
    std::vector<std::string> givenUpTutorials;

    void Describe(Fields& fields)
    {
        fields("tutorialsSteps", tutorialsSteps)("completedTutorials", completedTutorials);
        fields("givenUpTutorials", givenUpTutorials);
    }
};

} // namespace Velmora::Tutorials
