#include "vandrel/config/social.h"

#include "vandrel/config/reading/TableFolder.h"

namespace vandrel {

static void readFields(TableRow& row, QuizTopic& topic) {
    row.require({{"question", topic.question},
                 {"answer1", topic.answers[0]},
                 {"answer2", topic.answers[1]},
                 {"answer3", topic.answers[2]}});
}

static void readFields(TableRow& row, MoodTable& mood) {
    row.require({{"iconsPerLine", mood.iconsPerLine},
                 {"lines", mood.lines},
                 {"order", mood.order},
                 {"moods", mood.textures}});
}

static void readFields(TableRow& row, BillboardStyles& billboards) {
    row.require({{"variants", billboards.variants},
                 {"colors", billboards.colors},
                 {"font_dir", billboards.fontDir},
                 {"fonts", billboards.fonts},
                 {"font_offsets", billboards.fontOffsets}});
}

static void readFields(TableRow& row, SocialTables& social) {
    row.require({{"friendquiz", social.friendQuiz},
                 {"convo_hints", social.convoHints},
                 {"new_messages", social.newMessages},
                 {"mood", social.mood},
                 {"billboards", social.billboards}});
}

SocialTables loadSocialTables(TableFolder& tables) {
    return tables.readSettings<SocialTables>("social.json");
}

}  // namespace vandrel
