/*
 * Fills two chapter windows whose layouts may lack some of their parts. Each window looks its
 * texts and buttons up by path in awake and keeps what it finds; the setters then pass through
 * small helpers that skip whatever is missing. One class can thus serve templates with or without
 * a title, a condition or a button.
 */
#include "game/training/calendar/chapter_windows.h"

KNOWN(Vexa::Scenes::Training::Calendar::ChapterEndWindow)
KNOWN(Vexa::Scenes::Training::Calendar::ChapterInfoWindow)

namespace Vexa::Scenes::Training::Calendar {

namespace {

template <class T>
platform::Ref<T> partAt(const platform::Node& window, std::string_view path) {
  // Null has two causes here: no object at the path, or an object without that component. Callers
  // treat both alike.
  auto object = window.find(path);
  return object ? object->component<T>() : nullptr;
}

void write(const platform::Ref<platform::Text>& place, const std::string& text) {
  if (place) place->setText(text);
}

void listen(const platform::Ref<platform::Button>& button, platform::Callback<> pressed) {
  // Adds to the listeners already there and doesn't replace them.
  if (button) button->onClick().add(std::move(pressed));
}

}  // namespace

void ChapterEndWindow::awake() {
  windowTitleText = partAt<platform::Text>(node(), "bg/txt_title");
  windowContentText = partAt<platform::Text>(node(), "bg/root/txt");
  endButton = partAt<platform::Button>(node(), "bg/btn01");
  closeButton = partAt<platform::Button>(node(), "bg/btn02");
}

void ChapterEndWindow::title(const std::string& text) { write(windowTitleText, text); }
void ChapterEndWindow::content(const std::string& text) { write(windowContentText, text); }
// Every call adds one more listener, so a window that is used again keeps the earlier ones.
void ChapterEndWindow::closeButtonCallback(platform::Callback<> pressed) {
  listen(closeButton, std::move(pressed));
}
void ChapterEndWindow::endButtonCallback(platform::Callback<> pressed) {
  listen(endButton, std::move(pressed));
}

void ChapterInfoWindow::awake() {
  windowTitleText = partAt<platform::Text>(node(), "bg/txt_title");
  windowContentText = partAt<platform::Text>(node(), "bg/root/txt01");
  windowConditionText = partAt<platform::Text>(node(), "bg/root/txt03");
  // Kept as a node, since it is only shown and hidden as a whole.
  windowConditionTitle = node().find("bg/root/bg");
  closeButton = partAt<platform::Button>(node(), "bg/btn01");
}

// A window without a condition shows no empty frame. The condition has to be set after this has
// run, or it is blanked again.
void ChapterInfoWindow::start() {
  if (windowConditionTitle) windowConditionTitle->setActive(false);
  write(windowConditionText, "");
}

void ChapterInfoWindow::title(const std::string& text) { write(windowTitleText, text); }
void ChapterInfoWindow::content(const std::string& text) { write(windowContentText, text); }

void ChapterInfoWindow::condition(const std::string& text) {
  // Without a place for the text, its background stays hidden too.
  if (!windowConditionText) return;
  windowConditionText->setText(text);
  if (windowConditionTitle) windowConditionTitle->setActive(true);
}

void ChapterInfoWindow::closeButtonCallback(platform::Callback<> pressed) {
  // Only the latest callback stays, so setting it twice still gives one call for a click.
  if (closeButton) closeButton->onClick().clear();
  listen(closeButton, std::move(pressed));
}

}  // namespace Vexa::Scenes::Training::Calendar
