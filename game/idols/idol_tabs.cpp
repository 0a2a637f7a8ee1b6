/*
 * Builds the profile and status tabs of an idol's page from row templates under a heading they
 * have in common. Create keeps the layout and must run before the rest, and Setup clears the old
 * rows before it makes new ones, so it can be called again for another idol. Profile rows vary in
 * height and are laid out once their tab is visible. A status row is a component that fills itself
 * from one parameter.
 */
#include "game/idols/idol_tabs.h"

#include "framework/ui/manager.h"
#include "framework/ui/text_hyphenation.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "platform/ui/layout.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::IdolInfo::UI::ParamListItem)

namespace Vexa::Scenes::IdolInfo::UI {

using platform::Node;
using platform::Ref;
using Maker = QRVFW::uGUI::Manager;
using Sprites = std::vector<std::shared_ptr<platform::Sprite>>;

static void removeAll(std::vector<Ref<Node>>& rows) {
  // The list is emptied first and the rows removed from the copy, so it holds no removed row at
  // any time.
  for (auto& row : std::exchange(rows, {}))
    if (row) row->remove();
}

// ---------------------------------------------------------------- above the rows

void IdolHeading::show(const CharaData& idol, const std::shared_ptr<platform::Sprite>& sprite) const {
  auto names = Context::data().basedata()->GetCharaGroupBase(idol.base_data->id);
  charaName->setText(idol.base_data->name);
  // An idol without a group record gets an empty second name, not that of the idol before.
  charaNameRoma->setText(names ? names->name_sub : "");
  emblem->setSprite(sprite);
  // Without a sprite the image is switched off, as it would otherwise be drawn with nothing on it.
  emblem->setEnabled(sprite != nullptr);
}

void IdolHeading::clear() const {
  charaName->setText("");
  charaNameRoma->setText("");
  emblem->setEnabled(false);
}

// ---------------------------------------------------------------- who she is

void ProfileTabList::Create(const TabVertical::Content& tabs, const ListContent& layout) {
  listContent = layout;
  TabList::Create(tabs, layout);
  listContent.heading.clear();
}

void ProfileTabList::Setup(const CharaData& idol) {
  Clear();
  auto& her = *idol.base_data;
  auto master = Context::data().basedata();
  auto unit = master->GetCharaUnitBase(her.unit_id);
  auto school = master->GetCharaSchoolBase(her.school_id);
  auto& crests = listContent.schoolIconSpriteList;
  // School 1 has crest 0. An id of 0, or one past the list, gives no emblem.
  bool hasCrest = her.school_id > 0 && her.school_id <= static_cast<int>(crests.size());
  listContent.heading.show(idol, hasCrest ? crests[her.school_id - 1] : nullptr);

  static constexpr const char* kBloodTypes[] = {"", "A型", "B型", "AB型", "O型"};
  // The table has five entries, so 1 to 4 are known: 2 gives B型, while 5 falls back to entry 0,
  // the empty text.
  bool isKnown = her.blood_type > 0 && her.blood_type < static_cast<int>(std::size(kBloodTypes));
  const std::pair<const char*, std::string> lines[] = {
      {"ユニット", unit ? unit->name : ""},
      {"学校", school ? school->name : ""},
      {"誕生日", platform::format("{0}月{1}日", her.birthday_m, her.birthday_d)},
      {"血液型", kBloodTypes[isKnown ? her.blood_type : 0]},
      {"身長／体重", her.height + "／" + her.weight},
      {"出身地", her.birthplace},
      {"趣味", her.hobby},
      {"好きなもの", her.favorites},
      {"嫌いなもの", her.dislike},
  };
  for (auto& [title, text] : lines) {
    auto row = Maker::Create(listContent.rowTemplate, {.root = listContent.ProfileItemListRect});
    row->find("txt_title")->component<platform::Text>()->setText(title);
    row->find("txt_content")->component<QRVFW::uGUI::TextHyphenation>()->SetText(text);
    rows.push_back(row);
  }
  layOut();
}

void ProfileTabList::Clear() {
  listContent.heading.clear();
  removeAll(rows);
}

void ProfileTabList::OnChangeToggle() {
  TabList::OnChangeToggle();
  // Rows filled while the tab was hidden were skipped by layOut, so they get their heights when it
  // opens.
  layOut();
}

// A long text takes a second line, and its row grows.
void ProfileTabList::layOut() const {
  if (!listBaseObj->active()) return;
  // The rows come first, because the height of the list follows from theirs.
  for (auto& row : rows) platform::rebuildLayout(*row);
  platform::rebuildLayout(*listContent.ProfileItemListRect);
}

// ---------------------------------------------------------------- what she can do

void StatusTabList::Create(const TabVertical::Content& tabs, const ListContent& layout) {
  listContent = layout;
  TabList::Create(tabs, layout);
  listContent.heading.clear();
}

void StatusTabList::Setup(const CharaData& idol) {
  Clear();
  auto& icons = listContent.rankIcons;
  // With 8 icons, rank 10 takes icon 7 and a rank below 0 takes icon 0.
  int rank = std::clamp(idol.data->rank, 0, static_cast<int>(icons.size()) - 1);
  listContent.heading.show(idol, icons.empty() ? nullptr : icons[rank]);
  for (int index = 0; index < static_cast<int>(idol.data->param.size()); ++index) {
    auto row = Maker::Create<ParamListItem>(listContent.rowTemplate, {.root = listContent.statusItemBase});
    row->Setup(idol, index);
    rows.push_back(&row->node());
  }
}

void StatusTabList::Clear() {
  listContent.heading.clear();
  removeAll(rows);
}

void ParamListItem::Setup(const CharaData& idol, int index) {
  auto& all = idol.data->param;
  // Returns before anything is written, so the row keeps what its template holds.
  if (index < 0 || index >= static_cast<int>(all.size()) || !all[index]) return;
  auto& param = *all[index];
  // At the highest level the experience no longer counts: the gauge is full, the text is MAX and
  // the word before it is hidden.
  bool isHighest = param.lv == param.max_lv;
  // Names are looked up from 1 and icons from 0, so index 0 takes name 1 and icon 0.
  int number = index + 1;
  if (index < static_cast<int>(icons.size())) iconImg->setSprite(icons[index]);
  nameText->setText(IdolParameters::name(number));
  valueText->setText(std::to_string(param.lv));
  maxValueText->setText(std::to_string(param.max_lv));
  // 30 of 120 fills a quarter. A max_exp of 0 would divide by zero, so the gauge is empty then.
  float share = param.max_exp > 0 ? static_cast<float>(param.exp) / static_cast<float>(param.max_exp) : 0;
  // Experience beyond max_exp stops at a full gauge.
  nextGaugeImg->setFillAmount(isHighest ? 1 : std::min(share, 1.f));
  nextSuffObj->setActive(!isHighest);
  nextValueText->setText(isHighest ? "MAX" : std::to_string(param.max_exp - param.exp));
}

}  // namespace Vexa::Scenes::IdolInfo::UI
