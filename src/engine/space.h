#pragma once
#include "base/space.h"
