#pragma once

#include <string>
#include <vector>

#include "game/api/play/script.h"
#include "platform/core/callback.h"
#include "platform/core/component.h"
#include "platform/core/math.h"

namespace Vexa {

// All stories that the server has, by type, chapter and event. The one that a developer plays is fetched and
// given to the host.
class DebugAdvViewer final : public platform::Component {
 public:
  // True asks for single commands on an empty stage, false for `script_data`.
  using StartCallback = platform::Callback<bool>;
  StartCallback onClickStartDrama;
  platform::Callback<> onClickBackScene;
  std::string script_data;

  void Back();
  static void SetResolution(int width, int height, bool fullScreen);

  void start() override;
  void lateUpdate() override;
  void enable() override;
  void disable() override;

 private:
  using Texts = std::vector<std::string>;
  using Type = ::HttpRequest::Adv::SvDbgAdvScriptType;
  using Chapter = ::HttpRequest::Adv::SvDbgAdvScriptId;
  using Script = ::HttpRequest::Adv::SvDbgAdvScript;

  void draw();
  int column(const Texts& texts, int chosen, platform::Vec2& position) const;
  void play();

  void RefreshChapters(const std::string& type);
  void RefreshEvents(const std::string& type, const std::string& chapter);
  void RefreshSeletedStr();
  // None when there is no such entry.
  const Type* GetSvDbgAdvScriptType(const std::string& name) const;
  const Chapter* GetSvDbgAdvScriptId(const Type* type, const std::string& id) const;
  const Script* GetSvDbgAdvScript(const Chapter* chapter, const std::string& event) const;
  static void Sort(Texts& texts);

  ::HttpRequest::Script::ScriptListResponse resList;
  Texts parents, chapters, events;
  int idxParent = 0, idxChapter = 0, idxEvent = 0;
  std::string selected_parent, selected_chapter, selected_event;
  platform::Vec2 scroll{0}, scroll_chapter{0}, scroll_event{0};
  int screenW = 0, screenH = 0;
  bool isWaiting = true;  // for the server, or for the next scene: what these show isn't covered
};

}  // namespace Vexa
