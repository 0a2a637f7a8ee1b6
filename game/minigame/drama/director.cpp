/*
 * Gives the director his face and lines, and the slate its headings. Director::awake picks one of
 * three directors by the drama's attribute and loads his picture; SetText then reads from the row
 * of the same id, so before awake, or for a drama without a valid attribute, he stays silent.
 * KachinkoData takes the drama's name in OnInit and chooses heading and description by part and
 * cut in OnSetData.
 */
#include "game/minigame/drama/director.h"

#include <array>

#include "game/common/common_load.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::Director)
KNOWN(Vexa::Scenes::MiniGame::MG01::KachinkoData)

namespace Vexa::Scenes::MiniGame::MG01 {

using Words = std::array<std::string, 4>;

// ---------------------------------------------------------------- the director

namespace {

// Indexed by the same id as directorScript. Director::awake checks the id against the script's
// size alone, so both tables have to grow together; entry 0 is never loaded.
const std::array<const char*, 4> DIRECTOR_TEX_PATH{"", "img_mg_director_act_1.png",
                                                   "img_mg_director_act_2.png", "img_mg_director_act_3.png"};

// As the shooting starts, after the five cuts, before the climax, at the end.
const std::array<Words, 4> directorScript{{
    {},
    {"はーい、撮影はじめまーす！\nリテイク無しでいけるように、よろしく！",
     "はい、カット！　お疲れさま。\nじゃ、次はいよいよクライマックスシーンです！\n気合い入れてよろしくー！",
     "プロデューサーさん、\nしっかり応援してくださいねー！",
     "カーット！　お疲れさま！\nこれで撮影は全部終了です。\nドラマの放送、楽しみにしててくださいね。"},
    {"よーし、撮影はじめようか！\nリテイク無しで頼んだよー！",
     "はい、カット！　お疲れさん。\n次はクライマックスシーンの撮影ね！\nひとつ気合い入れて頼むよー！",
     "うまくいくといいなー。\nプロデューサーさん、\nしっかり応援してくれよー！",
     "カァーット！　お疲れさん！\nこれで今回の撮影はすべて終了だよ。\nドラマの放送、楽しみにしててくれよ。"},
    {"それじゃ、撮影はじめるぞ！\n一発OKで頼んだ！",
     "よーし、カット！　お疲れ。\n次はクライマックスシーンの撮影だ！\n最高のやつ、頼むぞー！",
     "プロデューサーさんも\nしっかり応援しろよー！",
     "カァァァーーット！　はい、お疲れさん。\nよし、これで今回の撮影は完了だ！\nドラマの放送、楽しみにしてろ"
     "よー！"},
}};

}  // namespace

void Director::awake() {
  auto drama = Context::data().basedata()->GetMinigameBase(MGContext::data().GetGameId());
  // Only 1 to 3 pass; a missing drama or an attribute of 4 becomes 0, for which no picture is
  // asked.
  id = drama && drama->attr_id > 0 && drama->attr_id < static_cast<int>(directorScript.size())
           ? drama->attr_id
           : 0;
  if (id == 0) return;
  auto show = [this](const std::shared_ptr<platform::Texture>& picture) {
    tex->setTexture(picture);
    tex->setEnabled(true);
  };
  MGCommonLoad<platform::Texture>(DIRECTOR_TEX_PATH[id], {}, {this, show});
}

// Whoever asks for more than he has to say gets silence.
void Director::SetText(int line) {
  // kNextLine takes 0, 1, 2, 3 in turn, and the fifth call gets index 4, past the end. Another
  // negative number turns into a huge unsigned one and fails the same check below.
  std::size_t chosen = line == kNextLine ? textCnt++ : line;
  chatText->setText(chosen < directorScript[id].size() ? directorScript[id][chosen] : std::string());
}

// ---------------------------------------------------------------- the slate

namespace {

const Words partA_title, partA_description, partB_title;
const Words partB_description{"変装！新米刑事！", "消えた手帳の謎", "名探偵の長い推理",
                              "新米刑事、絶体絶命！"};
constexpr const char* climax_title = "撮影開始！ ";
constexpr const char* climax_description = "名探偵の正体";

}  // namespace

void KachinkoData::OnInit(int game) {
  gameId = game;
  auto drama = Context::data().basedata()->GetMinigameBase(gameId);
  if (drama) titleText->setText(drama->name);
}

void KachinkoData::OnSetData(int partId, int cutId) {
  constexpr int kFirst = 0, kClimax = 2;
  // Negative cuts count as 0 and larger ones wrap: cut 5 shows the entry of cut 1. The climax
  // ignores the cut, and a part other than 0 and 2 is treated like part 1.
  std::size_t cut = static_cast<std::size_t>(std::max(cutId, 0)) % partB_title.size();
  bool isClimax = partId == kClimax, isFirst = partId == kFirst;
  sceneHeadText->setText(isClimax ? climax_title : isFirst ? partA_title[cut] : partB_title[cut]);
  sceneDescriptionText->setText(isClimax  ? climax_description
                                : isFirst ? partA_description[cut]
                                          : partB_description[cut]);
}

void KachinkoData::OnStart() {
  node().setActive(true);
  IsEnd = false;
  waitTimer = 0;
}

}  // namespace Vexa::Scenes::MiniGame::MG01
