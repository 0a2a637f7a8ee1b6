/*
 * Registers three singletons that add nothing of their own to the base.
 */
#include "framework/services/idle_managers.h"

KNOWN(QRVFW::YelkPass::Frembor::Manager)
KNOWN(QRVFW::YelkPass::VideoAds::Handler)
KNOWN(QRVFW::YelkPass::VideoAds::Manager)
