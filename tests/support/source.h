#pragma once

#include <set>
#include <string>

namespace test {

/// The full path of a file of the repository, named from its root.
std::string source(const std::string& path);

/// What stands between quotes in the files of a folder and of those below: among it all names that they use.
std::set<std::string> quotedIn(const std::string& folder);

}  // namespace test
