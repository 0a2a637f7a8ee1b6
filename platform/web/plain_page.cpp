/*
 * Turns a document into plain text with one link or one picture, and tells its listeners how that
 * went. Every load first aborts the one before and clears the error, and then ends in present,
 * which fills the controls and sets loading_. The next update takes that flag and fires onFailed
 * or onFinished, depending on error_. So an error has to be set before that update, and a load
 * that skips present would never report. A click goes to the device's browser or, for a registered
 * scheme, to onMessage.
 */
#include "platform/web/plain_page.h"

#include "platform/files/files.h"
#include "platform/net/address.h"
#include "platform/render/texture.h"
#include "platform/services/device.h"
#include "platform/templates/templates.h"
#include "platform/values/strings.h"

KNOWN(platform::PlainPage)

namespace platform {

namespace {

constexpr int kNotFound = 404, kNotSupported = 400;
constexpr std::string_view kFile = "file:";

bool isOnTheWeb(std::string_view address) {
  return address.starts_with("http://") || address.starts_with("https://");
}

// Without `first` the result is empty; without `last` it is all that follows. The view refers to
// the text passed in.
std::string_view between(std::string_view text, std::string_view first, std::string_view last) {
  std::size_t from = text.find(first);
  if (from == text.npos) return {};
  text.remove_prefix(from + first.size());
  return text.substr(0, text.find(last));
}

std::string unescaped(std::string_view text) {
  static constexpr std::pair<std::string_view, char> kMarks[] = {
      {"&amp;", '&'}, {"&lt;", '<'}, {"&gt;", '>'}, {"&quot;", '"'}, {"&#39;", '\''}};
  std::string plain;
  // Each mark is replaced once and its result not read again: "&amp;lt;" becomes "&lt;", not "<".
  while (!text.empty()) {
    auto mark = std::ranges::find_if(kMarks, [&](auto& mark) { return text.starts_with(mark.first); });
    bool found = mark != std::end(kMarks);
    plain += found ? mark->second : text.front();
    text.remove_prefix(found ? mark->first.size() : 1);
  }
  return plain;
}

// As a browser does: any blanks between two words are one space, those at a line's start are none.
void appendWords(std::string& text, std::string_view words) {
  // The text so far is looked at, not just these words, so blanks on both sides of a tag still
  // make a single space.
  for (char c : words) {
    bool blank = c == ' ' || c == '\n' || c == '\r' || c == '\t';
    if (!blank)
      text += c;
    else if (!text.empty() && text.back() != ' ' && text.back() != '\n')
      text += ' ';
  }
}

class PlainPages final : public WebPages {
 public:
  Ref<WebPage> open(const Ref<Node>& area) override {
    auto page = Templates::create("Prefabs/UI/Common/piece/plain_page", area);
    return page ? page->component<PlainPage>() : Ref<PlainPage>();
  }
};

}  // namespace

std::unique_ptr<WebPages> WebPages::standIn() { return std::make_unique<PlainPages>(); }

std::string PlainPage::textOf(std::string_view html) {
  // Skips the head, whose title would otherwise appear as text; without a body all is read.
  if (std::size_t body = html.find("<body"); body != html.npos) html.remove_prefix(body);
  std::string text;
  while (!html.empty()) {
    std::size_t tag = html.find('<');
    // Unescaped only after the tags are separated, so that an escaped "<" isn't taken for the
    // start of one.
    appendWords(text, unescaped(html.substr(0, tag)));
    if (tag == html.npos) break;
    html.remove_prefix(tag);
    // Beginnings suffice: "</h" covers headings of all levels. It also matches "</html>", whose
    // line end the final trim removes.
    if (html.starts_with("<br") || html.starts_with("</p") || html.starts_with("</h") ||
        html.starts_with("</li"))
      text += '\n';
    std::size_t end = html.find('>');
    // A tag that never closes swallows the rest, which also ends the loop.
    html.remove_prefix(end == html.npos ? html.size() : end + 1);
  }
  return std::string(trim(text));
}

WebPage::Message PlainPage::messageOf(std::string_view address) {
  Message message;
  std::size_t path = address.find("://");
  if (path == address.npos) return message;
  message.scheme = address.substr(0, path);
  address.remove_prefix(path + 3);
  std::size_t query = address.find('?');
  message.path = address.substr(0, query);
  if (query == address.npos) return message;
  for (std::string_view pair : split(address.substr(query + 1), '&')) {
    std::size_t value = pair.find('=');
    message.arguments.emplace_back(pair.substr(0, value), value == pair.npos ? "" : pair.substr(value + 1));
  }
  return message;
}

void PlainPage::awake() {
  group_->setAlpha(0);
  for (auto& button : {link_, picture_->component<Button>()})
    button->onClick().add({this, [this] { follow(); }});
}

void PlainPage::abort() {
  // A result that is presented but not yet reported is dropped too, so no event of the old load
  // follows the new one.
  loading_ = false;
  if (fetching_) HttpClient::abort(std::exchange(fetching_, 0));
}

void PlainPage::fetch(const std::string& address, const std::string& cookie) {
  HttpClient::Request request{.url = address, .timeout = 15};
  if (!cookie.empty()) request.headers = {{"Cookie", cookie}};
  fetching_ = HttpClient::send(std::move(request), {this, [this](auto& reply) {
                                                      // Cleared first, as the request is over and a later
                                                      // abort must not cancel it.
                                                      fetching_ = 0;
                                                      presentDocument(reply.body);
                                                      // Set after presenting, so that a failed request
                                                      // outweighs a picture's error. At least 1, because a
                                                      // status of 0 would count as success.
                                                      if (!reply.ok()) error_ = std::max(reply.status, 1);
                                                    }});
}

void PlainPage::load(const std::string& address, const std::string& cookie) {
  abort();
  error_ = 0;
  // Has to come before the general case, which also matches these addresses but only offers them
  // to the browser.
  if (isOnTheWeb(address) && isLoopback(address)) return fetch(address, cookie);
  if (isOnTheWeb(address)) return present("このページはブラウザでご覧いただけます。\n\n" + address, address);
  auto file = address.starts_with(kFile) ? Files::read(address.substr(kFile.size())) : std::nullopt;
  // Presented even when there is no file: the empty page is what gets the failure reported.
  present(file ? address.ends_with(".txt") ? *file : textOf(*file) : "", "");
  if (!file) error_ = address.starts_with(kFile) ? kNotFound : kNotSupported;
}

void PlainPage::loadHtml(const std::string& html) {
  abort();
  error_ = 0;
  presentDocument(html);
}

void PlainPage::presentDocument(const std::string& html) {
  // Only this exact spelling with single quotes is found, and only its first occurrence.
  std::string text = textOf(html), picture = unescaped(between(html, "<img src='", "'"));
  present(text, unescaped(between(html, "<a href='", "'")));
  // Comes after present, because it hides the text and link that present has just arranged. The
  // link's address stays, so a click on the picture follows it.
  if (text.empty() && !picture.empty()) presentPicture(picture);
}

void PlainPage::presentPicture(const std::string& address) {
  auto texture = address.starts_with(kFile) ? Texture::read(address.substr(kFile.size())) : nullptr;
  if (!texture) return void(error_ = address.starts_with(kFile) ? kNotFound : kNotSupported);
  picture_->setSprite(Sprite::of(texture));
  picture_->node().setActive(true);
  text_->node().setActive(false);
  link_->node().setActive(false);
}

void PlainPage::present(std::string text, std::string link) {
  loading_ = true;
  picture_->node().setActive(false);
  text_->node().setActive(true);
  text_->setText(std::move(text));
  address_ = std::move(link);
  link_->node().setActive(!address_.empty());
  label_->setText(isOnTheWeb(address_) ? "ブラウザで開く" : "詳しく見る");
}

void PlainPage::follow() {
  if (isOnTheWeb(address_)) {
    DeviceService::get().openAddress(address_);
  } else if (Message message = messageOf(address_); std::ranges::count(schemes_, message.scheme)) {
    onMessage(message);
  }
}

void PlainPage::show() {
  // Stops a fade still under way, which would otherwise make the page vanish again.
  fading_ = 0;
  group_->setAlpha(1);
}

// Kept as a speed: half a second gives 2 per second. The lower limit prevents a division by zero.
void PlainPage::hide(float seconds) { fading_ = 1 / std::max(seconds, 0.01f); }

void PlainPage::update() {
  bar_->node().setActive(bar_->size() < 1);
  if (fading_ > 0) group_->setAlpha(std::max(0.f, group_->alpha() - fading_ * Clock::delta()));
  // Taken before the events, so that a listener can start another load and have it reported in a
  // later update.
  if (!std::exchange(loading_, false)) return;
  if (error_)
    onFailed(error_);
  else
    onFinished();
}

}  // namespace platform
