/*
 * Gathers the jobs and sheets of the people's pictures into lists, passing the art on to the
 * avatar's.
 */
#include "atelier/people/People.h"

#include "atelier/people/Avatar.h"
#include "atelier/people/Sheets.h"

namespace atelier {

std::vector<Job> peopleJobs(const Art& art) { return {people::avatarJob(art)}; }

std::vector<Sheet> peopleSheets(const Art& art) {
    return {people::figureSheet(), people::crowdSheet(), people::castSheet(), people::avatarSheet(art)};
}

}  // namespace atelier
