/*
 * Turns the platform's log lines into two bounded texts and shows each in a tab of the menu. Once
 * initialize_ has added the tabs and subscribed, a line comes to cbLog_, goes into the LogInfo of
 * its kind and, unless it is plain information, opens the menu on the error tab. onGui_ draws a
 * text through the search words kept beside it, and destroy_ ends the subscription.
 */
#include "framework/debug/log.h"

#include <sstream>

#include "framework/debug/fit_gui.h"
#include "framework/debug/menu.h"
#include "platform/text/utf16.h"

namespace QRVFW::DebugMenu {

using Common::FitGUI;
using Common::Gui;

namespace {

const char* labelOf(Log::Kind kind) {
  switch (kind) {
    case Log::Kind::Error: return "--[[Error]]--";
    case Log::Kind::Assert: return "--[[Assert]]--";
    case Log::Kind::Warning: return "--[[Warning]]--";
    case Log::Kind::Exception: return "--[[Exception]]--";
    default: return "--";
  }
}

std::string beginning(const std::string& text, std::size_t characters) {
  return text.substr(0, platform::utf8Position(text, characters));
}

}  // namespace

// ---------------------------------------------------------------- what is kept

void Log::LogInfo::AddLog(Kind kind, const std::string& message, const std::string& stackTrace) {
  std::string entry = std::string(labelOf(kind)) + "\n" + message + "\n";
  if (!stackTrace.empty()) entry += "--\n" + stackTrace + "\n";
  // The new entry goes in front and the cut falls at the end, so the oldest text is lost first, if
  // need be in the middle of an entry.
  text_ = beginning(entry + text_, MaxLength);
}

// Works line by line and minds case: "Error" finds the heading --[[Error]]-- but not the message
// under it, unless that holds the word too.
std::string Log::LogInfo::matching(const std::string& words) const {
  if (words.empty()) return text_;
  std::string found, line;
  for (std::istringstream lines(text_); std::getline(lines, line);)
    if (line.find(words) != std::string::npos) found += line + "\n";
  return found;
}

void Log::cbLog_(const std::string& message, const std::string& stackTrace, Kind kind) {
  constexpr std::size_t kLongest = 256;
  LogInfo& kept = info(LogTypeToDebugLogType(kind));
  if (kind == Kind::Info) return kept.AddLog(kind, beginning(message, kLongest));
  kept.AddLog(kind, message, kind == Kind::Warning ? "" : stackTrace);
  auto menu = Manager::Instance();
  // The flag stops only the opening; the entry is already kept.
  if (!menu || menu->flag().GetFlag(FlagType::DisableLogAutoDisp)) return;
  Manager::Show(true);
  menu->CurrentTabPanel(panelError_);
}

// ---------------------------------------------------------------- how it is shown

void Log::initialize_() {
  logInfos_ = {};
  auto menu = Manager::Instance();
  auto draws = [this, menu](DebugLogType type) {
    return platform::Callback<Panel&>(menu.get(), [this, type](auto&) { onGui_(type); });
  };
  panelError_ = menu->addTab("Debug Log [Error]", draws(DebugLogType::Error));
  menu->addTab("Debug Log [Log]", draws(DebugLogType::Log));
  subscription_ = platform::Log::subscribe(
      [this](const platform::Log::Line& line) { cbLog_(line.message, line.stackTrace, line.kind); });
}

// The subscription's callback holds this, so it must end before the Log does; the destructor comes
// here too.
void Log::destroy_() { platform::Log::unsubscribe(subscription_); }

void Log::onGui_(DebugLogType type) {
  LogInfo& shown = info(type);
  Gui& gui = Gui::current();
  gui.begin(Gui::Group::Column);
  shown.search =
      FitGUI::TextFieldLabel("検索", shown.search, FitGUI::width() * 0.5f, FitGUI::height() * 0.05f);
  gui.beginScroll(shown.scrollPosition);
  FitGUI::Label(shown.matching(shown.search));
  gui.endScroll();
  gui.end();
}

}  // namespace QRVFW::DebugMenu
