#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::TimedJobs {

/// The classes that content files name; one of them binds the feature.
void AddTimedJobsTypes(Types& types);

} // namespace Velmora::TimedJobs
