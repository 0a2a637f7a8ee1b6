/*
 * Shows an interrupted chapter between the common header, title and footer. Setup puts these
 * strips up, and destroy takes them down again. The scene's Control connects the buttons and then
 * calls setDispParam, which fills the texts and cells and keeps the border that the item window
 * needs later.
 */
#include "game/training/chapters/restart/restart_view.h"

#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"

KNOWN(Vexa::Scenes::Training::Restart::View)

namespace Vexa::Scenes::Training::Restart {

namespace Strips = ::Vexa::Common::UI;

void View::Setup() {
  Strips::Footer::Manager::Create(Strips::Footer::Manager::NowTab::None);
  Strips::Footer::Manager::Start();
  Strips::Header::Manager::Create(Strips::Header::TYPE::SIMPLE);
  Strips::Header::Manager::Start();
  Strips::HeadTitle::Manager::Create({.title = "チャプター選択",
                                      .info = "チャプターを再開できます",
                                      .back = {this, [] {
                                                 Util::Sound::Player::PlayCancel();
                                                 QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
                                               }}});
  Strips::HeadTitle::Manager::Start();
}

void View::destroy() {
  // Setup made the strips through their managers, so they have to be given back through them too.
  Strips::Header::Manager::Dispose();
  Strips::HeadTitle::Manager::Dispose();
  Strips::Footer::Manager::Dispose();
}

void View::initBtn(platform::Callback<> goOn, platform::Callback<> discard) {
  // The label is passed along each time, so a button whose action is taken away keeps its text.
  btnBlue.setAction(std::move(goOn), "続きからスタート", "", "");
  btnRed.setAction(std::move(discard), "破棄", "", "");
}

void View::setItemAbout(platform::Callback<> about, platform::Callback<> closed) {
  btnAbout.setAction(std::move(about), "詳細", "", "");
  onClickDialogClose = std::move(closed);
}

void View::setItemAobutDialog(int chapterId) {
  // While itemWindow is set, a further tap opens nothing. The callback is passed on without a
  // move, so that a later window can get it again.
  if (!itemWindow)
    itemWindow = ChapterSelect::ItemWindow::View::Create(chapterId, mgm_border, onClickDialogClose);
}

void View::setDispParam(const ::HttpRequest::Adv::SvAdvRestart& restart) {
  constexpr float kGoalScale = 0.8f;
  mgm_border = restart.mgm_border;
  // For a chapter missing in the master data both texts stay as they are, and the rest is still
  // filled.
  if (auto chapter = Context::data().basedata()->GetChapterData(restart.id)) {
    txt_txt_dsc->setText(chapter->name);
    txt02_txt_dsc->setText(chapter->sub);
  }
  // A rest_count of 1 gives "1DAY"; 0 and 2 both take "DAYS".
  txt03_txt_dsc->setText("ゴールまであと" + std::to_string(restart.rest_count) +
                         (restart.rest_count == 1 ? "DAY" : "DAYS"));
  cell_idol_info->setGoalParam(restart, true);
  cell_idol_info->SetHighRank(restart);
  // After the show it is what they reached that counts.
  if (auto& goal = cell_idol_info->goal(); goal && mgm_border && mgm_border->play_score > 0) {
    // Comes after setGoalParam, so that these are the last values set. With a play_score of 0 the
    // goal keeps what setGoalParam gave it.
    goal->SetNowScore(mgm_border->play_score);
    goal->SetPredictScore(mgm_border->play_score);
  }
  member_character_icon->setIdolIcon(restart);
  itemList->setItemList(restart.id, restart.get_prize1);
  goalItemLIst->setItemList(AdvConditionInfo::Convert(restart.mission_info, restart.id), kGoalScale);
}

}  // namespace Vexa::Scenes::Training::Restart
