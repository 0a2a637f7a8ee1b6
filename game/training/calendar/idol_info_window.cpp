/*
 * Runs the idol window: three pages behind toggles, and a fourth with the totals, reached by a
 * button on the first. Create() opens ResourceDB, builds the window and shows the ability page;
 * destroy() closes ResourceDB. Each page has a method that begins with tabSet(), which removes the
 * old rows and notes the new page, and then builds its rows afresh from response. charaCellObj_
 * lists the rows of the open page, so a row that is not entered there would outlive its page.
 */
#include "game/training/calendar/idol_info_window.h"

#include <algorithm>

#include "game/api/records/minigame_master.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/adv_text_util.h"
#include "game/data/context.h"
#include "game/training/calendar/idol_info_rows.h"
#include "game/ui/idols/chara_info_cell.h"
#include "game/ui/idols/idol_icon.h"
#include "game/ui/training/resource_db.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Scenes::Training::Calendar::Menu::IdolInfo::View)

namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo {

using platform::Node;
using platform::Ref;
using Sound = Util::Sound::Player;
using Training::Scene::ResourceDB;
using Vexa::Common::UI::CellAdvCharaInfo;

namespace {

// By their place in the unit; more of them than roles share the first one.
std::string castName(const ::HttpRequest::Minigame::SvMinigameBase& game, int place) {
  // Pointers spare copying five strings to return one. Place 1 gives cast2; place 5 lies past the
  // end and gives cast1.
  const std::string* names[] = {&game.cast1, &game.cast2, &game.cast3, &game.cast4, &game.cast5};
  return *names[place < std::ssize(names) ? place : 0];
}

}  // namespace

Ref<View> View::Create(const Home& home, platform::Callback<> closed, bool jumpStory) {
  // Comes before the window, because Setup() builds the first page at once and addRow() loads its
  // prefabs from here.
  ResourceDB::Create();
  auto window = CreateBase<View>("アイドル情報", "Prefabs/UI/Adv/ui_adv_chara_info_window", {});
  if (!window) return {};
  window->allowJumpStory = jumpStory;
  window->SetButton(0, "閉じる", BUTTON_COLOR::White,
                    platform::Callback<>::always([] { Sound::PlayCancel(); }), true);
  window->SetCloseWindowDelegate(std::move(closed));
  window->Setup(home);
  window->OpenWindow();
  return window;
}

void View::destroy() { ResourceDB::Close(); }

// ---------------------------------------------------------------- the pages

void View::Setup(const Home& home) {
  // Stored first, as SetCharaParam() below already reads it.
  response = home;
  noSkillTxt->setText("まだ、獲得したアイドルスキルがありません。");
  commentTxt->setText("育成モードで獲得したスキル、能力値のみ使われます");
  noSkillText->setText("メンバープロデュースで編成したフォトが表示されます。");
  SetCharaParam();
}

void View::start() {
  // A toggle's position is its TabType, so toggle 1 opens _Skill. Toggles report going off as
  // well; reacting to that would rebuild the page that is being left.
  for (std::size_t page = 0; page < toglleTab.size(); ++page)
    toglleTab[page]->onValueChanged().add({this, [this, page](bool on) {
                                             if (on) pressTab(static_cast<tabGroup::TabType>(page));
                                           }});
  btn_white->onClick().add({this, [this] { onClickParamChange(); }});
}

void View::pressTab(tabGroup::TabType page) {
  // A press on the open page neither plays the sound nor rebuilds the rows.
  if (page == tabID) return;
  Sound::Play(Vexa::Sound::SE::SE_00_0001);
  if (page == tabGroup::_Ability) SetCharaParam();
  if (page == tabGroup::_Skill) SetCharaSkill();
  if (page == tabGroup::_Photo) SetPhotoSkill();
}

void View::onClickParamChange() {
  Sound::PlayOk();
  // tabID still names the page being left; tabSet() changes it inside the call.
  tabID == tabGroup::_Total ? SetCharaParam() : SetTotalParam();
}

// Has to come first in the method of a page: all pages share charaCellObj_, and the skill and
// photo pages later take an empty list to mean that there is nothing to show.
void View::tabSet(tabGroup::TabType page) {
  for (auto& row : charaCellObj_) row->remove();
  charaCellObj_.clear();
  tabID = page;
  for (int i = 0; auto& tab : contentTab) tab.Root->setActive(i++ == page);
  const bool isTotal = page == tabGroup::_Total;
  tabObj[0]->setActive(!isTotal);
  tabObj[1]->setActive(isTotal);
  // The button names the page it leads to, not the one on show.
  btnTxt->setText(isTotal ? "獲得能力値/スキル" : "累積能力値");
  // Hidden on the skill and photo pages, so the totals are entered from the abilities and left
  // towards them. The ability toggle can therefore stay on throughout.
  btn_white->node().setActive(isTotal || page == tabGroup::_Ability);
  commentTxt->node().setActive(!isTotal);
}

Ref<Node> View::addRow(const char* path, tabGroup::TabType page) {
  auto row = Node::copy(ResourceDB::Load(path), contentTab[page].Content);
  // Rows made without this method must be entered by hand, as addAbility() and SetTotalParam() do.
  charaCellObj_.push_back(row);
  return row;
}

std::vector<std::pair<int, View::Idol>> View::idols() const {
  std::vector<std::pair<int, Idol>> known;
  for (int place = 0; auto& idol : response->calendar->chara_list) {
    // The place also counts idols that are left out. If the second of three is unknown, places 0
    // and 2 remain, and castName() still gives them cast1 and cast3.
    if (idol && !idol->chara.empty() && Context::data().basedata()->GetCharaBase(idol->chara[0]))
      known.emplace_back(place, idol);
    ++place;
  }
  return known;
}

void View::addIcon(const Ref<Node>& parent, const Idol& idol) {
  auto icon = UI_member_character_icon::setCharaIcon(parent, idol);
  // A single entry in chara leaves nobody to choose from, so the button appears from two on. It
  // holds its own reference to the idol, apart from the list that idols() returned.
  if (icon && idol->chara.size() > 1)
    icon->setShitFrameButton(
        {this,
         [idol] { ShiftCharaView::Create("Prefabs/UI/Adv/ui_adv_guest_member_window", idol->chara, {}); }});
}

// ---------------------------------------------------------------- what they can do in the chapter

void View::SetCharaParam() {
  tabSet(tabGroup::_Ability);
  auto& master = *Context::data().basedata();
  // Each lookup may come up empty: no border, no game or no type all lead to a page without the
  // title row.
  auto game = response->mgm_border ? master.GetMinigameBase(response->mgm_border->minigame_id) : nullptr;
  auto type = game ? master.GetMinigameTypeBase(game->type) : nullptr;
  if (type) {
    auto title = addRow("Prefabs/UI/Adv/ui_cell_adv_chara_info_title", tabGroup::_Ability);
    title->component<AdvCharaInfoTitle>()->setIconType(sprManager, *type);
    title->component<AdvCharaInfoTitle>()->setSubParam(*game);
  } else if (auto layout = contentTab[tabGroup::_Ability].Content->component<platform::LayoutGroup>()) {
    constexpr float kInPlaceOfTitle = 60;
    // Set to a fixed value, not added to the old one, so it does not grow with repeated visits to
    // the page.
    layout->setPadding({layout->padding().x, layout->padding().y, layout->padding().z, kInPlaceOfTitle});
  }
  auto listed = idols();
  // If nobody is entered, nobody counts as a partner either, and addAbility() leaves the job text
  // of each idol empty.
  bool hasEntries = std::ranges::any_of(listed, [](auto& idol) { return idol.second->is_entry; });
  for (auto& [place, idol] : listed) addAbility(idol, place, hasEntries);
}

void View::addAbility(const Idol& idol, int place, bool hasEntries) {
  auto& master = *Context::data().basedata();
  auto game = response->mgm_border ? master.GetMinigameBase(response->mgm_border->minigame_id) : nullptr;
  auto row = CellAdvCharaInfo::Create(CellAdvCharaInfo::LoadInfo(), contentTab[tabGroup::_Ability].Content,
                                      sprManager);
  charaCellObj_.push_back(&row->node());
  // With a game and at least one entered idol, each idol is either on stage or a partner;
  // otherwise both flags are false.
  const bool isOnStage = game && hasEntries && idol->is_entry,
             isPartner = game && hasEntries && !idol->is_entry;
  // The condition is passed on just for an idol on stage whose chara has a single entry; the rest
  // get -1.
  row->setConditionImage(isOnStage && idol->chara.size() == 1 ? idol->cond : -1);
  // The last argument is true on stage, and also where a game exists but nobody is entered. It is
  // false for partners and without a game.
  row->setParameterList(game, *idol, game && !isPartner);
  if (isOnStage)
    row->setJobText(castName(*game, place));
  else if (isPartner)
    row->setJobText("パートナー");
  else
    row->setJobText({});
  addIcon(row->getIconRoot(), idol);
}

void View::SetTotalParam() {
  tabSet(tabGroup::_Total);
  for (auto& [place, idol] : idols()) {
    auto row = CellAdvCharaInfo::Create(CellAdvCharaInfo::LoadTotal(), contentTab[tabGroup::_Total].Content,
                                        sprManager);
    charaCellObj_.push_back(&row->node());
    row->setTotalParameterList(*idol);
    addIcon(row->getIconRoot(), idol);
  }
}

// ---------------------------------------------------------------- skills and photos

void View::SetCharaSkill() {
  tabSet(tabGroup::_Skill);
  auto& master = *Context::data().basedata();
  for (auto& skill : response->chara_skill) {
    auto base = skill ? master.GetCharaSkillBase(skill->id) : nullptr;
    // A skill is passed over if the master data lacks either the skill or its idol.
    if (!base || !master.GetCharaBase(skill->chara_id)) continue;
    auto row = addRow("Prefabs/UI/Adv/ui_cell_adv_chara_info_skill", tabGroup::_Skill);
    auto write = [&](const char* path, const std::string& text) {
      row->find(path)->component<platform::Text>()->setText(text);
    };
    if (auto icon =
            Vexa::Common::UI::IdolIconItem::Create(row->find("root/bg/null_ui_character_icon_item"))) {
      icon->SetIdolData(skill->chara_id);
      icon->setArrowImage({});
      icon->SetActiveDeck(false);
    }
    ResourceDB::LoadABTexure(base->icon + ".png",
                             row->find("root/bg/icon_skill/icon")->component<platform::RawImage>());
    write("root/bg/icon_skill/txt", "Lv" + std::to_string(skill->lv));
    write("root/bg/title/txt", "スキル名");
    write("root/bg/title/txt_name", AdvTextUtil::ReplaceLineBreak(base->name));
    write("root/bg/info/txt", "スキル効果");
    write("root/bg/info/txt_name", AdvTextUtil::ReplaceLineBreak(base->text));
  }
  // Tests rows, not skills, so the text also appears when every skill in the reply was passed
  // over.
  noSkillTxt->node().setActive(charaCellObj_.empty());
}

void View::SetPhotoSkill() {
  tabSet(tabGroup::_Photo);
  for (auto& [place, idol] : idols())
    if (!idol->card.empty())
      addRow("Prefabs/UI/Adv/ui_cell_adv_chara_photo", tabGroup::_Photo)
          ->component<PhotoList>()
          ->charaSet(*idol, allowJumpStory);
  noSkillText->node().setActive(charaCellObj_.empty());
}

}  // namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo
