/*
 * Builds the columns of the unit and decides which panel of FrontUIView is open. There are two
 * ways in, start() for the chapter's scene and setUpValueAndArray for a unit page that lends its
 * places; both end in initMemberProduce, which needs the front panel and the columns. From then on
 * select_chara says which column is meant and selectMode which panel is open, and a tap on a
 * column sets both. charaRoot, IdolStrips, charaColumn and idol_list share the column as their
 * index. While isNextScene is set, taps on the columns do nothing.
 */
#include "game/training/unit/member_produce_view.h"

#include "framework/text/manager.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/guide/free_guide.h"
#include "game/guide/guide_manager.h"
#include "game/idols/unit_page.h"
#include "game/training/unit/recommend_check_window.h"
#include "game/ui/window/dialog_scene.h"

KNOWN(Vexa::Scenes::Training::MemberProduce::View)

namespace Vexa::Scenes::Training::MemberProduce {

using Flag = QRVFW::Server::TutorialFlagDef;
using Guide = Tutorial::GuideSystem::Manager;
using platform::Ref;
using Sound = Util::Sound::Player;

// ---------------------------------------------------------------- building it

Ref<View> View::Create() {
  return CreateOnce<View>("Prefabs/Scenes/Training/MemberProduce/ui_member_produce", GroupName);
}

void View::Setup() {
  setUpFrontUI();
  if (!CalenderBGM.empty() && !Sound::nowPlaying(CalenderBGM)) Sound::PlayBGM(CalenderBGM);
}

void View::setUpFrontUI() {
  if (AnnotationText) AnnotationText->setText(QRVFW::Text::Manager::GetText("ANNOTATION_MEMBER_PRODUCE"));
  frontUIView = QRVFW::uGUI::Manager::Create<FrontUIView>("Prefabs/Scenes/Training/MemberProduce/FrontUI",
                                                          {.group = GroupName});
}

void View::start() {
  // In the other mode setUpValueAndArray calls initMemberProduce itself; a second run would add
  // the click actions twice.
  if (!isMemberProduceMode || !frontUIView) return;
  initIdolStripBase(CHARACTER_NUM);
  initMemberProduce(CHARACTER_NUM);
}

void View::destroy() {
  if (frontUIView) frontUIView->node().remove();
}

void View::setUpValueAndArray(const Ref<IdolInfo::UI::UnitInfoView>& page) {
  // The page's places take over from the view's own. Both lists are filled in one loop, as index i
  // must mean the same column in each.
  charaRoot.clear();
  IdolStrips.clear();
  for (auto& item : page->getDeckeditItemList()) {
    charaRoot.push_back(&item->node());
    IdolStrips.push_back(item->getIdolStrip());
  }
  ::HttpRequest::Records<::HttpRequest::Adv::SvAdvCharaColumn> columns(0);
  for (int id : page->GetCharaIDList()) {
    auto column = std::make_shared<::HttpRequest::Adv::SvAdvCharaColumn>();
    column->chara = {id};
    column->pre_select = column->pre_deck = -1;
    columns.push_back(column);
  }
  auto& user = Context::data().userdata();
  // The columns go into the user data and are read back from there, which replaces the chapter's
  // columns kept in it.
  user.SetChapterCharaColumn(columns);
  setNormalCharaColumn(user.chapter_idol_column);
  RecordCharaList();
  setUpFrontUI();
  frontUIView->disableUnuseObj();
  initMemberProduce(static_cast<int>(columns.size()));
}

void View::initIdolStripBase(int n) {
  for (int i = 0; i < std::min<int>(n, static_cast<int>(IdolStrips.size())); ++i) strip(i).baseInit(n);
}

void View::initMemberProduce(int n) {
  // The chapter may have fewer columns than the screen has places, or more.
  std::size_t places = std::min({static_cast<std::size_t>(n), charaRoot.size(), IdolStrips.size()});
  // Three columns on five places hide roots 3 and 4; six columns on five places lose the last one.
  // idol_list is cut together with charaColumn, and character_num bounds the later loops.
  if (charaColumn.size() > places) charaColumn.resize(places), idol_list.resize(places);
  character_num = static_cast<int>(charaColumn.size());
  for (std::size_t i = charaColumn.size(); i < charaRoot.size(); ++i) charaRoot[i]->setActive(false);
  if (MiniGameBorder) MiniGameBase = Context::data().basedata()->GetMinigameBase(MiniGameBorder->minigame_id);
  SetNextButton();
  SetChageButton();
  // SetShiftDeck has to come later, as it shows the idols of the guests on strips that are marked
  // as guests here. registerGuide needs the buttons collected here.
  SetIdolCell();
  SetPhotoDeck();
  SetShiftDeck();
  if (isMemberProduceMode) SetItemDeck();
  frontUIView->setSubParam(MiniGameBase);
  registerGuide();
  DecideButtonEffectDisp();
}

void View::SetNextButton() {
  if (!nextButton) return;
  nextButton->SetMultiTwoLineLabel("次へ", "アイテム選択");
  nextButton->SetAct(platform::Callback<>(this, [this] { OnClickItemOpen(); }));
}

void View::SetChageButton() {
  for (int i = 0; i < static_cast<int>(buttonView.size()); ++i) {
    buttonView[i]->node().setActive(isGuest(i));
    if (!isGuest(i)) continue;
    setChangeButtonText(i, nullptr);
    // For a column with an idol, OnClickChara opens the photos and CharaChange turns to the
    // guests. For an empty one the guests are open already, and CharaChange just fills the list
    // once more.
    buttonView[i]->SetAct(platform::Callback<>(this, [this, i] {
      OnClickChara(i);
      CharaChange();
    }));
  }
  for (auto& text : guestFrameText) text->setText("ゲストメンバー");
}

void View::setChangeButtonText(int column, const Idol& idol) {
  if (column < static_cast<int>(buttonView.size()))
    buttonView[column]->SetOneLineLabel(idol ? idol->name : "アイドル選択");
}

// The first run explains the whole day, by these names of its parts.
void View::registerGuide() {
  if (!Guide::IsNowGuideActive(Flag::STEP_ADV_CHAPTER_DECK)) return;
  // One number names a button and its arrow: "2" registers button2 and arrow2.
  auto explain = [](const char* number, const Ref<platform::Component>& control) {
    Guide::SetOnClickButton(std::string("button") + number, control);
    Guide::SetTargetTransform(std::string("arrow") + number, &control->node());
  };
  explain("2", buttonChara.at(0));
  explain("3", frontUIView->photos.buttonPhoto.at(0));
  explain("5", frontUIView->photos.buttonPhotoClose->button());
  explain("6", nextButton->button());
  explain("1", frontUIView->gifts.buttonItemClose->button());
}

// ---------------------------------------------------------------- the columns

void View::SetIdolCell() {
  // Holds one entry for each column, null where the column has no data, so that the index still
  // fits; enableIdolCelButton skips those.
  buttonChara.assign(character_num, nullptr);
  int lastGuest = -1;
  for (int i = 0; i < character_num; ++i) {
    charaRoot[i]->setActive(charaColumn[i] != nullptr);
    if (!charaColumn[i]) continue;
    buttonChara[i] = charaRoot[i]->component<platform::Button>();
    if (!buttonChara[i]) buttonChara[i] = charaRoot[i]->add<platform::Button>();
    buttonChara[i]->onClick().add({this, [this, i] { OnClickChara(i); }});
    if (isGuest(i)) {
      strip(i).setGuest(true);
      lastGuest = i;
    } else if (idolOf(i)) {
      showIdol(i);
    }
    int parameter = GetMiniGameCastIcon(i);
    strip(i).setCast(MiniGameBase ? GetMiniGameCast(i) : "",
                     GetSprite(platform::format("ui_icon_txt_parameter{0:00}", parameter)));
  }
  if (!isMemberProduceMode || lastGuest < 0) return;
  ShowFreeGuide(Flag::FREE_WINDOW_GUEST, {},
                {this, [this, lastGuest] { Guide::SetTargetTransform("arrow1", charaRoot[lastGuest]); }});
}

// The column in its idol's colours, with all that is told of her.
void View::showIdol(int column) {
  // The column must hold an idol: callers test idolOf or have just called join. setFree(false)
  // undoes what leaveColumn did to the strip.
  auto idol = idolOf(column);
  strip(column).setFree(false);
  strip(column).setIdol(idol);
  strip(column).setPresetIdolName(!isGuest(column), idol->unit_id, idol->name);
  strip(column).EnableDeckName(!isGuest(column));
  setChangeButtonText(column, idol);
  showDeck(column);
}

void View::showDeck(int column) {
  auto idol = idolOf(column);
  bool isAuto = isAutoDeck(idol->id);
  auto deck = isAuto ? nullptr : mainDeck(idol->id);
  Cards cards = cardsOf(idol->id);
  strip(column).setDeckName(isAuto ? AutoDeckName : deck ? deck->name : "");
  strip(column).setPhotoNum(cards);
  // The number above is given all cards, the pictures just those in open places. The min keeps
  // resize from adding empty cards: with 4 places, 6 cards become 4, and 2 stay 2.
  cards.resize(std::min<std::size_t>(openPlaces(), cards.size()));
  strip(column).setStripByDeckHeadImage(idol, cards);
}

std::string View::GetMiniGameCast(int column) const {
  using Game = ::HttpRequest::Minigame::SvMinigameBase;
  // Column 0 reads cast1 and column 4 reads cast5, so CHARACTER_NUM, the bound tested below, must
  // not exceed these five entries.
  static constexpr std::string Game::* kCasts[] = {&Game::cast1, &Game::cast2, &Game::cast3, &Game::cast4,
                                                   &Game::cast5};
  return MiniGameBase && column >= 0 && column < CHARACTER_NUM ? (*MiniGameBase).*kCasts[column] : "";
}

int View::GetMiniGameCastIcon(int column) const {
  using Game = ::HttpRequest::Minigame::SvMinigameBase;
  static constexpr int Game::* kParameters[] = {&Game::cast_param1, &Game::cast_param2, &Game::cast_param3,
                                                &Game::cast_param4, &Game::cast_param5};
  return MiniGameBase && column >= 0 && column < CHARACTER_NUM ? (*MiniGameBase).*kParameters[column] : -1;
}

void View::select(int column) {
  if (select_chara >= 0 && select_chara != column) strip(select_chara).select(false);
  select_chara = column;
  if (column >= 0) strip(column).select(true);
  // Shades all columns but the chosen one. With select(-1) the first test fails for all of them,
  // so the shade goes from the whole unit.
  for (int i = 0; i < character_num; ++i) strip(i).shade(column >= 0 && i != column);
}

void View::OnClickChara(int column) {
  if (isNextScene) return;
  Sound::PlayOk();
  select(column);
  if (currentIdol()) {
    // The panel is opened only if it isn't open yet; going from one idol to another just changes
    // what it shows.
    if (std::exchange(selectMode, selectType::_Photo) != selectType::_Photo)
      frontUIView->open(FrontUIView::Panel::Photo);
    isAutoDeck(currentIdol()->id) ? SelectAutoDeck() : SelectPhotoDeck();
  } else {
    if (std::exchange(selectMode, selectType::_Idol) != selectType::_Idol)
      frontUIView->open(FrontUIView::Panel::Guest);
    setSwipeSelectShiftDeck();
  }
  frontUIView->pointAt(*charaRoot[column], currentIdol());
  setAvatarStatus();
  enableAutoSelect(false);
  isInfoDispB(false);
  DecideButtonEffectDisp();
}

void View::CharaChange() {
  if (isNextScene || select_chara < 0) return;
  if (std::exchange(selectMode, selectType::_Idol) != selectType::_Idol)
    frontUIView->open(FrontUIView::Panel::Guest);
  setSwipeSelectShiftDeck();
}

void View::closePanel(FrontUIView::Panel panel, bool sounds) {
  if (isNextScene) return;
  if (sounds) Sound::PlayCancel();
  frontUIView->close(panel);
  animCharaCursorOff();
  // Left as it was, the mode would make OnClickChara take the panel for open and not slide it in
  // again.
  selectMode = selectType::_None;
  enableAutoSelect(true);
  isInfoDispB(true);
}

bool View::closeOpenPanel() {
  // Copied first, as closing sets selectMode to _None. The answer tells whether a panel was open
  // before, and Control::back asks about leaving only if none was.
  auto open = selectMode;
  if (open == selectType::_Idol) OnClickShiftClose(true);
  if (open == selectType::_Photo) OnClickPhotoClose(true);
  if (open == selectType::_Item) closeItems();
  return open != selectType::_None;
}

void View::enableIdolCelButton(bool on) {
  for (auto& button : buttonChara)
    if (button) button->setInteractable(on);
  for (auto& button : buttonView) button->button()->setInteractable(on);
}

void View::DecideButtonEffectDisp() {
  if (decideButtonEffect) decideButtonEffect->setActive(isComplete());
}

void View::isInfoDispA(bool on) {
  if (infoObject) infoObject->setActive(on);
}
void View::isInfoDispB(bool on) {
  if (infoBallonObject) infoBallonObject->setActive(on);
}
void View::enableAutoSelect(bool on) {
  if (autoSelectBtn) autoSelectBtn->button()->setInteractable(on);
}

// ---------------------------------------------------------------- the whole unit at once

void View::OnClickAutoRecommend() {
  if (isNextScene) return;
  Sound::PlayOk();
  // Both panels close before recommendAll, so that neither goes on showing an idol who is
  // replaced. The guest panel does so without its own sound, as PlayOk was just heard.
  if (selectMode == selectType::_Photo) OnClickPhotoClose(false);
  if (selectMode == selectType::_Idol) OnClickShiftClose(false);
  Dialog::UI::View::Create({.msg = "アイドルと思い出フォトを\nおすすめで編成しました",
                            .size = Dialog::Size::S,
                            .buttons = Dialog::Button::OK(),
                            .layer = QRVFW::uGUI::Layer::System},
                           {});
  recommendAll();
  // The strips follow the new choice here. A guest column that got nobody is emptied, so that no
  // former idol stays on its strip; other columns without an idol are left alone.
  for (int i = 0; i < character_num; ++i) {
    if (!charaColumn[i]) continue;
    if (idolOf(i))
      showIdol(i);
    else if (isGuest(i))
      leaveColumn(i);
  }
  DecideButtonEffectDisp();
  isInfoDispA(false);
}

}  // namespace Vexa::Scenes::Training::MemberProduce
