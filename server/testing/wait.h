#pragma once

#include "server/home/events.h"

namespace server {

// Until the first minute of an event's next round.
inline void waitForEvent(int id) {
  auto* event = find(rules<EventTable>().list, id);
  clockLead += event->begins(event->round() + 1) + 60'000 - now();
}

}  // namespace server
