/*
 * Loads real system libraries by name and checks that a missing file and a missing function both
 * make the library unusable and log the package to install.
 */
#include <gtest/gtest.h>
#include <zlib.h>

#include "engine/base/Library.h"
#include "graphics_surface.h"
#include "LogLines.h"

namespace {

struct Zlib : engine::Library {
    explicit Zlib(const char* file) : Library(file, "the-package") {}
    ENGINE_LIBRARY_FUNCTION(, crc32);
};

}  // namespace

TEST(Library, IsUsableOnlyWithAllItsFunctions) {
    Zlib installed("libz.so.1");
    ASSERT_TRUE(installed.usable());
    EXPECT_EQ(installed.crc32(0, reinterpret_cast<const Bytef*>("123456789"), 9), 0xCBF43926u);

    // The first can't be loaded; the second is the math library, which loads but has no crc32.
    for (const char* file : {"libmissing.so.1", "libm.so.6"}) {
        LogLines log;
        EXPECT_FALSE(Zlib(file).usable()) << file;
        EXPECT_EQ(log.with("install the package the-package"), 1) << file;
    }
}
