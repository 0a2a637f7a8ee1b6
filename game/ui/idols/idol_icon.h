#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/ui/icon_text.h"
#include "framework/ui/layer.h"
#include "game/api/records/chapter.h"
#include "game/api/records/chara_master.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace HttpRequest::Adv {
struct SvAdvRestart;
}

namespace Vexa::Common::UI {

// An idol's face with her name, and the marks that lists need. A place of the unit that several idols can
// fill shows "ゲストメンバー" instead.
class IdolIconItem final : public platform::Component {
 public:
  FIELDS(frameObj, idolIconRawimage, deckObj, deckText, nameObj, nameText, pairObj, pairText, arrowImg,
         iconFrameObj, shiftFrameObj, lockObj, setInfoObj, button, ShiftImage)
  using Node = platform::Node;
  using Label = std::optional<std::string>;  // none keeps the text

  static platform::Ref<IdolIconItem> Create(const platform::Ref<Node>& parent, const std::string& group = {},
                                            const std::string& name = {},
                                            QRVFW::uGUI::Layer layer = QRVFW::uGUI::Layer::UI);

  // An idol that doesn't exist changes nothing.
  void SetIdolData(int idolId);
  void SetIdolData(const platform::Shared<const ::HttpRequest::Chara::SvCharaBase>& charaBase);
  int IdolId() const { return idolID; }  // -1 until one has been set

  void SetActiveDeck(bool active, const Label& text = {}) { show(deckObj, deckText, active, text); }
  void SetActiveName(bool active, const Label& text = {}) { show(nameObj, nameText, active, text); }
  void SetActivePair(bool active, const Label& text = {}) { show(pairObj, pairText, active, text); }
  void enableShiftFrame();
  void setActiveObj(bool isCharaActive, bool isShiftActive, bool isLockActive, bool isSetInfo);
  // A tap on a guest's place; each call adds a listener.
  void setShitFrameButton(platform::Callback<> act);
  // None hides it.
  void setArrowImage(std::shared_ptr<platform::Sprite> sprite);

 private:
  static void show(const platform::Ref<Node>& object, const platform::Ref<platform::Text>& label, bool active,
                   const Label& text);

  platform::Ref<Node> frameObj, deckObj, nameObj, pairObj, iconFrameObj, shiftFrameObj, lockObj, setInfoObj;
  platform::Ref<platform::RawImage> idolIconRawimage;
  platform::Ref<platform::Text> deckText, nameText, pairText;
  platform::Ref<platform::Image> arrowImg, ShiftImage;
  platform::Ref<platform::Button> button;
  int idolID = -1;
};

namespace SDCharaIconView {

// The small figure of an idol, as decks and special appeals show her.
class SDCharaIconView final : public platform::Component {
 public:
  FIELDS(frameObj, fill, characterBase, charTexture, charName, paramIconBack, paramIcon, spriteAry, btn,
         paramText, customedBaseObj)

  // 0 hides the icon. With `_isParam` it shows the idol's favourite parameter and can't be tapped.
  void OnInitialize(int _charid, bool _isParam);
  int CharId() const { return charId; }
  bool IsCustomed() const { return isCustomed; }

  void OnSelect();  // shows the selection frame, or hides it when it is there
  void OnUnSelect() { frameObj->setActive(false); }
  void OnButtonLock() { lock(true); }
  void OnButtonUnLock() { lock(false); }
  void OnCustomed() { setCustomed(true); }
  void OnUnCustomed() { setCustomed(false); }
  // Each call adds an action, which gets the idol's id.
  void OnSetButtonAct(platform::Callback<int> act);
  // "Lv12" behind the parameter's icon.
  void SetParamData(int _paramId, int _lv);
  // Taps go through the icon.
  void BtnDisabled();

 private:
  void lock(bool locked);
  void setCustomed(bool customed);

  platform::Ref<platform::Node> frameObj, fill, characterBase, customedBaseObj;
  platform::Ref<platform::RawImage> charTexture;
  platform::Ref<platform::Text> charName;
  platform::Ref<platform::Image> paramIconBack, paramIcon;
  std::vector<std::shared_ptr<platform::Sprite>> spriteAry;  // by parameter, from 1
  platform::Ref<platform::Button> btn;
  platform::Ref<QRVFW::uGUI::TextWithIcon> paramText;
  bool isCustomed = false;
  int charId = 0;
};

}  // namespace SDCharaIconView

}  // namespace Vexa::Common::UI

// A row with the idols of a unit.
class UI_member_character_icon final : public platform::Component {
 public:
  FIELDS(root)
  using Icon = platform::Ref<Vexa::Common::UI::IdolIconItem>;
  using Member = platform::Shared<::HttpRequest::Adv::SvAdvChara>;

  void setIdolIcon(const ::HttpRequest::Adv::SvAdvRestart& restart);
  static Icon setCharaIcon(const platform::Ref<platform::Node>& parent, const Member& chara);
  // A guest's place shows only its frame, for the player to choose.
  static void setCharaIcon_ShiftSelectable(const platform::Ref<platform::Node>& parent, const Member& chara);

 private:
  static Icon create(const platform::Ref<platform::Node>& parent);
  platform::Ref<platform::Node> root;
};
