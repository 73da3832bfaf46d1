/*
 * Checks that open_link accepts plain http and https addresses and refuses empty or incomplete
 * ones, other schemes, a leading dash, spaces, quotes and letters outside ASCII.
 */
#include "engine/system.h"

#include <gtest/gtest.h>

TEST(System, opens_nothing_but_web_addresses) {
    for (const char* address : {"https://example.org/a?b=c&d=%20#e", "http://example.org"})
        EXPECT_TRUE(System::open_link(address)) << address;
    for (const char* address :
         {"", "https", "file:///etc/passwd", "javascript:alert(1)", "-https://example.org",
          "https://example.org/ --help", "https://example.org/\"", "https://例子.org"})
        EXPECT_FALSE(System::open_link(address)) << address;
}
