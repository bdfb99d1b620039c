#pragma once

#include "common/Vue.h"
