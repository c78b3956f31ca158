// All the small things that every screen uses. Each header stands alone too.
#pragma once
#include "game/ui/util/bind.h"
#include "game/ui/util/covers.h"
#include "game/ui/util/drops.h"
#include "game/ui/util/flywords.h"
#include "game/ui/util/guides.h"
#include "game/ui/util/items.h"
#include "game/ui/util/lvlups.h"
#include "game/ui/util/notices.h"
#include "game/ui/util/popups.h"
#include "game/ui/util/prompts.h"
#include "game/ui/util/toasts.h"
#include "game/ui/util/web.h"
