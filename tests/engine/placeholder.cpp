/*
 * Holds one empty test, which passes as soon as it runs.
 */
#include <gtest/gtest.h>
TEST(PlaceThreads, Runs) {}
