/*
 * Connects a button and its texts, and makes such a button from a template on demand. On waking,
 * `ui_btn` takes the parts it was given or finds them by path, then listens to the button once;
 * setAction only swaps the stored action, which is read at the click. `uiBtnBase` copies its
 * template into the holder on the first setAction and passes that call and later ones on, so
 * getButton is empty before then.
 */
#include "game/ui/buttons/ui_btn.h"

KNOWN(Vexa::Common::UI::ui_btn)

namespace Vexa::Common::UI {

using platform::Callback;

void ui_btn::awake() {
  // A button that is already set skips the whole search, so the texts have to be set along with
  // it.
  auto root = btnAction.btn ? nullptr : node().find("btn_anim_root");
  if (root) {
    btnAction.btn = root->component<platform::Button>();
    auto textAt = [&](const char* path) {
      auto found = root->find(path);
      return found ? found->component<platform::Text>() : nullptr;
    };
    null_txt_01 = textAt("null_txt/txt_01");
    null_txt_0201 = textAt("null_txt/null_txt_02/txt_01");
    null_txt_0202 = textAt("null_txt/null_txt_02/txt_02");
    // Templates come in two layouts: the second text is either inside "null_txt_02" or directly
    // below "null_txt" as "txt_02". The nested one is preferred.
    if (!null_txt_0201) null_txt_0201 = textAt("null_txt/txt_02");
  }
  // Must follow the search, because `listen` does nothing while there is no button. `btnAction` is
  // a member of this component, so it lives as long as the owner passed here.
  btnAction.listen(this);
}

void ui_btn::setAction(Callback<> act) { btnAction.act = std::move(act); }

void ui_btn::setAction(Callback<> act, const std::string& name, const std::string& text1,
                       const std::string& text2) {
  setAction(std::move(act));
  buttonName(name);
  text01(text1);
  text02(text2);
}

void ui_btn::buttonName(const std::string& name) {
  if (!null_txt_01) return;
  // The name's node is switched on here, while the two other texts keep the visibility they have.
  null_txt_01->node().setActive(true);
  null_txt_01->setText(name);
}

void ui_btn::text01(const std::string& text) {
  if (null_txt_0201) null_txt_0201->setText(text);
}

void ui_btn::text02(const std::string& text) {
  if (null_txt_0202) null_txt_0202->setText(text);
}

void uiBtnBase::resourceInit() {
  if (btn) return;
  auto made = platform::Node::copy(resource, holder);
  // A template may already bring its own `ui_btn` with its fields set; one is added only when it
  // doesn't.
  btn = made->component<ui_btn>();
  if (!btn) btn = made->add<ui_btn>();
}

void uiBtnBase::setAction(Callback<> act) {
  resourceInit();
  btn->setAction(std::move(act));
}

void uiBtnBase::setAction(Callback<> act, const std::string& name, const std::string& text1,
                          const std::string& text2) {
  resourceInit();
  btn->setAction(std::move(act), name, text1, text2);
}

}  // namespace Vexa::Common::UI
