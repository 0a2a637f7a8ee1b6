/*
 * Fills ready-made buttons and badges with labels, actions and pictures, and makes them from
 * templates. A kind's number picks a template name; the view made from it gets its label and
 * action through Setup, which goes through the virtual label methods so that a button with two
 * looks updates both. Each view connects to its control once and afterwards only swaps the stored
 * action. ButtonManager either names the template when a button is made or uses the ones that Load
 * has fetched before.
 */
#include "game/ui/buttons/button_view.h"

#include "framework/ui/manager.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Common::UI::Badge::View)
KNOWN(Vexa::Common::UI::CommonButton::ButtonView)
KNOWN(Vexa::Common::UI::CommonButton::CheckboxButtonView)
KNOWN(Vexa::Common::UI::CommonButton::CollapseButtonView)
KNOWN(Vexa::Common::UI::CommonButton::MenuButtonView)
KNOWN(Vexa::Common::UI::CommonButton::SpButtonView)

namespace Vexa::Common::UI {

using platform::Callback;
using platform::Node;
using platform::Ref;
using platform::Text;
using Maker = QRVFW::uGUI::Manager;

// ---------------------------------------------------------------- badges

namespace Badge {
namespace {

// Gives back the node and not the view, because the owner only shows, hides or removes it. The
// result is empty when the template yields no view.
Ref<Node> create(const Ref<Node>& parent, View::Type type, int count) {
  auto badge = Maker::Create<View>("Prefabs/UI/Common/ui_icon_mark", {.root = parent});
  if (!badge) return {};
  badge->Setup(type, count);
  return &badge->node();
}

}  // namespace

Ref<Node> View::CreateUpdate(const Ref<Node>& parent) { return create(parent, Type::Update, 0); }
Ref<Node> View::CreateCount(const Ref<Node>& parent, int count) { return create(parent, Type::Count, count); }

void View::Setup(Type type, int count) {
  if (type == Type::Update) image->setSprite(updateSprite);
  countText->node().setActive(type == Type::Count);
  // 99 is still written out; from 100 on it reads "99+". The text is set for an update mark too,
  // but its node is hidden then.
  countText->setText(count > 99 ? "99+" : std::to_string(count));
}

}  // namespace Badge

// ---------------------------------------------------------------- buttons

namespace CommonButton {

void ButtonView::Setup(const std::string& label, Callback<> act, bool twoLines) {
  SetAct(std::move(act));
  if (twoLines)
    SetTwoLineLabel(label);
  else
    SetOneLineLabel(label);
}

// An empty action is ignored and the one before it stays, so Setup without an action leaves the
// button as it was.
void ButtonView::SetAct(Callback<> act) {
  if (!act || !btn) return;
  btnOnClick = std::move(act);
  // The listener reads `btnOnClick` at the time of the click. Adding it once is therefore enough,
  // and a second one would run the action twice per click.
  if (!std::exchange(listensToButton, true)) btn->onClick().add({this, [this] { btnOnClick(); }});
}

// The same scheme for a toggle, whose action also receives the new state. Setup takes an action
// without a parameter, so it never sets this one.
void ButtonView::SetAct(Callback<bool> act) {
  if (!act || !tgl) return;
  tglOnChange = std::move(act);
  if (!std::exchange(listensToToggle, true))
    tgl->onValueChanged().add({this, [this](bool on) { tglOnChange(on); }});
}

void ButtonView::showOneLine(const Ref<Text>& one, const Texts& two, const std::string& text) {
  if (one) {
    one->node().setActive(true);
    one->setText(text);
  }
  for (auto& line : two) line->node().setActive(false);
}

// Switches from the single text to the separate lines. Leaving early when there are none keeps the
// single label visible.
void ButtonView::showTwoLines(const Ref<Text>& one, const Texts& two, const std::string& first,
                              const std::string* second) {
  if (two.empty()) return;
  if (one) one->node().setActive(false);
  for (std::size_t i = 0; i < two.size(); ++i) {
    const std::string* text = i == 0 ? &first : i == 1 ? second : nullptr;
    two[i]->node().setActive(text);
    if (text) two[i]->setText(*text);
  }
}

void ButtonView::SetOneLineLabel(const std::string& text) { showOneLine(oneLineText, twoLineText, text); }
void ButtonView::SetTwoLineLabel(const std::string& text) { showTwoLines(oneLineText, twoLineText, text); }
void ButtonView::SetMultiTwoLineLabel(const std::string& first, const std::string& second) {
  showTwoLines(oneLineText, twoLineText, first, &second);
}

void CheckboxButtonView::setInteractable(bool interactable) {
  if (gray) gray->SetGray(interactable ? 0 : 1);
  tgl->setInteractable(interactable);
}

// Both looks get the same label, since SetPressButton only switches `activeObj` and sets no text.
void CollapseButtonView::SetOneLineLabel(const std::string& text) {
  ButtonView::SetOneLineLabel(text);
  showOneLine(oneLineTextActive, twoLineTextActive, text);
}

void CollapseButtonView::SetTwoLineLabel(const std::string& text) {
  ButtonView::SetTwoLineLabel(text);
  showTwoLines(oneLineTextActive, twoLineTextActive, text);
}

void CollapseButtonView::setInteractable(bool interactable) {
  if (gray) gray->SetGray(interactable ? 0 : 1);
  btn->setInteractable(interactable);
}

// A plain button can only switch the pressed look on; switching it off is left to a call of
// SetPressButton. A toggle drives it both ways, but is listened to only when there is no button.
void CollapseButtonView::awake() {
  if (btn)
    btn->onClick().add({this, [this] { SetPressButton(true); }});
  else if (tgl)
    tgl->onValueChanged().add({this, [this](bool on) { SetPressButton(on); }});
}

void MenuButtonView::SetIcon(const std::string& text, std::shared_ptr<platform::Sprite> picture) {
  // Must be read before `picture` is moved away below. With a picture the text goes under the icon
  // and the normal label is emptied; without one the text is the label.
  bool has = picture != nullptr;
  SetOneLineLabel(has ? "" : text);
  iconText->node().setActive(has);
  if (has) iconText->setText(text);
  iconImage->setEnabled(has);
  iconImage->setSprite(std::move(picture));
}

void MenuButtonView::SetBadgeUpdate(bool mark, bool isNew) {
  // The mark is made when it is first needed and afterwards only shown or hidden.
  if (mark && !markBadgeObj && markBadgeRoot) markBadgeObj = Badge::View::CreateUpdate(markBadgeRoot);
  if (markBadgeObj) markBadgeObj->setActive(mark);
  SetBadgeNew(isNew);
}

void MenuButtonView::SetBadgeNew(bool isNew) {
  if (isNew && !newBadgeObj && newBadgeRoot)
    newBadgeObj = Maker::Create("Prefabs/UI/Common/ui_icon_new", {.root = newBadgeRoot});
  if (newBadgeObj) newBadgeObj->setActive(isNew);
}

void MenuButtonView::SetBadgeCount(bool mark, int count, bool isNew) {
  // The old badge is removed each time, because its kind or number may differ. The reference is
  // emptied first, so it stays empty when no new badge follows. A mark wins over a number, and a
  // count below 1 gives no badge.
  if (markBadgeObj) std::exchange(markBadgeObj, {})->remove();
  if (markBadgeRoot && mark)
    markBadgeObj = Badge::View::CreateUpdate(markBadgeRoot);
  else if (markBadgeRoot && count >= 1)
    markBadgeObj = Badge::View::CreateCount(markBadgeRoot, count);
  SetBadgeNew(isNew);
}

void MenuButtonView::ClearBadge() {
  // The list holds pointers so that the members themselves are emptied; a list of references by
  // value would empty copies.
  for (auto* badge : {&markBadgeObj, &newBadgeObj})
    if (*badge) std::exchange(*badge, {})->remove();
}

void SpButtonView::SetInfoLabel(const std::string& text) {
  infoText->node().setActive(!text.empty());
  infoText->setText(text);
}

namespace {

// Indexed by the value of `Type`, so both must keep the same order and length. `BlueM` is 5 and
// gives "m_blue"; `WhiteMain` (0) and `MainWhite` (10) share one template.
constexpr const char* kNames[] = {"main_white", "s_white_01", "s_white_02", "m_white",    "l_white",
                                  "m_blue",     "l_blue",     "ll_blue",    "main_blue",  "main_red",
                                  "main_white", "sp_blue",    "menu_green", "m_sort_new", "m_sort_checkbox",
                                  "sub_menu",   "top_menu_01"};

std::string pathOf(const char* name) { return std::string("Prefabs/UI/Common/ui_btn_") + name; }

bool isKnown(std::size_t type) {
  // A negative kind turns into a huge number when cast to `size_t`, so this one comparison rejects
  // it as well.
  if (type < std::size(kNames)) return true;
  platform::Log::error("Common Button 'type' error! : " + std::to_string(type));
  return false;
}

}  // namespace

Ref<ButtonView> ButtonManager::CreateButton(Type type, const std::string& label, const Ref<Node>& parent,
                                            Callback<> act, bool twoLines) {
  auto index = static_cast<std::size_t>(type);
  if (!isKnown(index)) return {};
  auto view = Maker::Create<ButtonView>(pathOf(kNames[index]), {.root = parent});
  if (view) view->Setup(label, std::move(act), twoLines);
  return view;
}

ButtonManager ButtonManager::Load() {
  ButtonManager loaded;
  // A template that wasn't found still takes its place in the list, which keeps the positions
  // equal to the kinds and lets IsLoaded notice it.
  for (const char* name : kNames) loaded.loaderList.push_back(platform::Templates::get(pathOf(name)));
  return loaded;
}

bool ButtonManager::IsLoaded() const {
  // `all_of` is true for an empty list, so a manager that never went through Load needs the check
  // for emptiness.
  return !loaderList.empty() && std::ranges::all_of(loaderList, [](auto& loaded) { return bool(loaded); });
}

Ref<ButtonView> ButtonManager::Create(Type type, const std::string& label, const Ref<Node>& parent,
                                      Callback<> act) const {
  auto index = static_cast<std::size_t>(type);
  // One missing template blocks every kind, not just its own. IsLoaded also guarantees that the
  // list isn't empty before it is indexed.
  if (!isKnown(index) || !IsLoaded()) return {};
  auto view = Maker::Create<ButtonView>(loaderList[index], {.root = parent});
  if (view) view->Setup(label, std::move(act));
  return view;
}

}  // namespace CommonButton

}  // namespace Vexa::Common::UI
