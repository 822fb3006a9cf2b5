#include "game/gameplay/stage/words_to_read.h"
#include "engine/base/clock.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/motion/animator.h"
#include "game/gameplay/talk/reading_time.h"

namespace turnsong {

constexpr float leftByClip = 1; // seconds that the animation shows the complete text even without a pause

void WordsToRead::Step() {
    Animator* writer = object->Get<Animator>();
    if (!writer || !words || words->text.empty()) return;
    if (pause == 0) {
        if (words->shownLetters < words->Letters()) return;
        pause = left = std::max(ReadingTime(words->text) - leftByClip, 0.01f);
        writer->speed = 0;
    } else if (left > 0) {
        left -= float(The<Clock>().delta);
        if (left <= 0) writer->speed = 1;
    }
}

REGISTER(WordsToRead)

}
