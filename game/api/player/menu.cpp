/*
 * Enters the menu and tutorial requests in ENDPOINTS. They are declared in two namespaces, and
 * both are opened here so that the names can stay short.
 */
#include "game/api/player/menu.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Menu;
using namespace HttpRequest::Tutorial;

ENDPOINTS(MenuRequest, GalleryRequest, GallerySelectRequest, SupportRequest, TutorialStatusRequest,
          SetTutorialFlagRequest, RegistUserInfoRequest, RegistUserBirthdayRequest, CharaSelectInfoRequest,
          CharaSelectRequest)
