// Precompiled for all tests.
#include "precompiled.h"
#include <gtest/gtest.h>
