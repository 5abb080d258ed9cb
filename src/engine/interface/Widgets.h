#pragma once

// All that an interface is made of, for screens. Whatever needs a part of it includes that one's header.

#include "engine/interface/Choice.h"
#include "engine/interface/Controls.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Lists.h"
#include "engine/interface/ScrollList.h"
#include "engine/interface/Touches.h"
#include "engine/interface/Widget.h"
