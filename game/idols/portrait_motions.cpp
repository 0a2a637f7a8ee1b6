#include "game/data/idol_codes.h"
#include "game/idols/portrait.h"
#include "platform/values/format.h"

// How each idol meets the player on her page.

namespace Vexa::Scenes::IdolInfo::UI {

namespace {

enum Pose { Rest = 1, Heart, Chin, Hand };  // a hand on the heart, at the chin, raised
// As in content/living/acting.xml.
enum Face { Calm, Smile, Laugh, Awe, Anger, Sad, Tears, Shy, Think, Sulk, Wink, Sing };

// What she says is in content/sound/IdolVoice/page.score.
constexpr const char* kCues[] = {"greeting_{0}_0001", "feeling_{0}_0001",   "feeling_{0}_0002",
                                 "feeling_{0}_0003",  "character_{0}_0001", "character_{0}_0002",
                                 "character_{0}_0003"};

struct Acts {
  Pose pose;
  Face face;
};

// She greets the player, is glad, startled and shy, talks of her day and of her clothes, and says goodbye.
constexpr Acts kActs[][7] = {
    {{Heart, Smile}, {Heart, Sing}, {Rest, Awe}, {Heart, Shy}, {Chin, Think}, {Rest, Smile}, {Heart, Calm}},
    {{Hand, Laugh}, {Hand, Wink}, {Rest, Awe}, {Rest, Shy}, {Hand, Smile}, {Rest, Laugh}, {Heart, Smile}},
    {{Chin, Calm}, {Heart, Shy}, {Chin, Awe}, {Rest, Shy}, {Chin, Think}, {Rest, Calm}, {Rest, Smile}},
    {{Chin, Think}, {Heart, Smile}, {Rest, Awe}, {Heart, Shy}, {Chin, Calm}, {Rest, Smile}, {Heart, Sad}},
    {{Hand, Laugh}, {Hand, Smile}, {Rest, Awe}, {Rest, Shy}, {Hand, Wink}, {Rest, Laugh}, {Heart, Smile}},
    {{Rest, Laugh}, {Hand, Smile}, {Rest, Awe}, {Chin, Shy}, {Heart, Sing}, {Hand, Laugh}, {Rest, Tears}},
    {{Chin, Calm}, {Chin, Smile}, {Rest, Think}, {Heart, Shy}, {Rest, Sing}, {Chin, Wink}, {Rest, Sulk}},
    {{Rest, Sulk}, {Rest, Shy}, {Chin, Anger}, {Heart, Shy}, {Hand, Smile}, {Rest, Calm}, {Rest, Think}},
    {{Hand, Laugh}, {Heart, Wink}, {Rest, Awe}, {Heart, Shy}, {Chin, Smile}, {Rest, Laugh}, {Heart, Sad}},
    {{Heart, Smile}, {Heart, Laugh}, {Rest, Awe}, {Chin, Shy}, {Chin, Think}, {Rest, Smile}, {Heart, Wink}},
    {{Rest, Calm}, {Heart, Smile}, {Rest, Awe}, {Chin, Shy}, {Heart, Sing}, {Rest, Smile}, {Rest, Sad}},
    {{Hand, Wink}, {Hand, Laugh}, {Rest, Awe}, {Heart, Shy}, {Hand, Sing}, {Rest, Smile}, {Heart, Sad}},
    {{Chin, Calm}, {Chin, Smile}, {Rest, Think}, {Rest, Shy}, {Chin, Think}, {Rest, Calm}, {Heart, Smile}},
    {{Heart, Wink}, {Heart, Laugh}, {Hand, Awe}, {Chin, Shy}, {Heart, Sad}, {Rest, Smile}, {Heart, Sing}},
    {{Rest, Smile}, {Chin, Smile}, {Rest, Awe}, {Chin, Wink}, {Chin, Think}, {Rest, Shy}, {Hand, Smile}},
    {{Rest, Calm}, {Rest, Shy}, {Hand, Awe}, {Heart, Shy}, {Rest, Think}, {Rest, Smile}, {Chin, Calm}},
    {{Heart, Smile}, {Heart, Sing}, {Hand, Awe}, {Heart, Shy}, {Chin, Calm}, {Rest, Smile}, {Heart, Wink}},
    {{Chin, Think}, {Hand, Smile}, {Rest, Awe}, {Chin, Wink}, {Hand, Think}, {Rest, Laugh}, {Heart, Sad}},
};
static_assert(std::size(kActs) == IdolCodes::kCount);

constexpr float kOffsets[] = {-0.75f, -0.36f, -0.44f, -0.55f, -0.97f, -0.43f, -0.69f, -0.99f, -0.88f,
                              -0.5f,  -0.88f, -1.38f, -1.54f, -0.33f, -0.77f, -0.48f, -0.85f, -0.47f};
static_assert(std::size(kOffsets) == IdolCodes::kCount);

using Table = std::vector<Portrait::Motions>;
Table makeTable() {
  Table table(std::size(kActs));
  for (std::size_t idol = 0; idol < table.size(); ++idol) {
    std::string code = IdolCodes::of(static_cast<int>(idol) + 1);
    for (std::size_t i = 0; i < table[idol].size(); ++i) {
      auto [pose, face] = kActs[idol][i];
      table[idol][i] = {pose, face, "general_" + platform::format(kCues[i], code)};
    }
  }
  return table;
}

}  // namespace

const Portrait::Motions& Portrait::GetMotions(int idol) {
  static const Table table = makeTable();
  return table.at(idol - 1);
}

platform::Vec2 Portrait::GetOffsetCamera(int idol) {
  bool isKnown = idol > 0 && idol <= static_cast<int>(std::size(kOffsets));
  return {0, isKnown ? kOffsets[idol - 1] : 0};
}

}  // namespace Vexa::Scenes::IdolInfo::UI
