/*
 * Turns the ad kit's JSON reports into typed events. Each operation goes through read(), which
 * checks the report's shape and keys before a value is touched, and then through one of the handOn
 * functions or the widget's own reader. Nothing is stored here: whoever listens to the events
 * keeps the state.
 */
#include "framework/services/yelk_handler.h"

#include "framework/json/data.h"
#include "platform/services/ads.h"

KNOWN(QRVFW::YelkPass::Yelk::Handler)

namespace QRVFW::YelkPass::Yelk {

using Common::Json::Data;

namespace {

// Numbers that the table doesn't know count as Failure: 900 gives Success, 905 gives Failure.
Result toResult(std::int64_t number) {
  static const std::map<std::int64_t, Result> kResults{
      {600, Result::CommitOver},  {700, Result::LackOfPoint}, {701, Result::Mismatching},
      {800, Result::Unconnected}, {900, Result::Success},     {901, Result::Failure},
      {902, Result::Ok},          {903, Result::Close},       {904, Result::Change}};
  auto found = kResults.find(number);
  return found == kResults.end() ? Result::Failure : found->second;
}

// Calls `take` with the report's values. None of the keys may be missing.
template <class Take>
void read(const std::string& report, std::initializer_list<const char*> keys, Take take) {
  auto data = Data::CreateFromJsonText(report);
  // With text that isn't a dictionary, or with a key missing, `take` isn't called and so no event
  // is raised.
  if (!data || data->JsonType() != Common::Json::Type::Dictionary) return;
  for (const char* key : keys)
    if (!data->Find(key)) return;
  take(*data);
}

}  // namespace

// From now on the kit calls this node by name, so the node must keep its name.
void Handler::OnSingletonAwake() { platform::AdService::get().reportTo(node().name()); }

void Handler::handOn(Text report, const Report& event, const char* messageKey) {
  read(report, {"result"}, [&](Data& data) {
    // The message may be missing: the event is still raised, with an empty text.
    const Data* message = messageKey ? data.Find(messageKey) : nullptr;
    event(toResult(data["result"].GetLong()), message ? message->GetString() : "");
  });
}

void Handler::handOn(Text report, const VideoReport& event, bool hasZone) {
  // Without a zone, "result" simply stands in the list twice, which changes nothing.
  read(report, {"result", hasZone ? "zoneId" : "result"}, [&](Data& data) {
    Video video{};
    Common::Json::ToObject(data["result"], video);
    event(video, hasZone ? data["zoneId"].GetString() : "");
  });
}

void Handler::OnWidgetStatus(Text report) {
  read(report, {"result"}, [&](Data& data) {
    Result result = toResult(data["result"].GetLong());
    // A failed status needs no flags, so it is reported at once with both false.
    if (result != Result::Success) return OnWidgetStatusCompleted(result, false, false);
    // A success has to carry both flags, or it is ignored. The values are taken from the report
    // already read outside.
    read(report, {"isWidgetAvailable", "isWidgetUpdated"}, [&](Data&) {
      // Only 1 means yes; any other number means no.
      OnWidgetStatusCompleted(result, data["isWidgetAvailable"].GetLong() == 1,
                              data["isWidgetUpdated"].GetLong() == 1);
    });
  });
}

void Handler::OnWidgetAppOrientation() { platform::AdService::get().resetWidgetOrientation(); }

}  // namespace QRVFW::YelkPass::Yelk
