#pragma once

namespace engine {

// A shared library that is loaded when it is first needed, and stays. The first picture needs none of these,
// and with all that they draw in themselves they would delay it. Derive a table of the functions from it:
//     struct Curl : Library {
//         Curl() : Library("libcurl.so.4", "libcurl4") {}
//         ENGINE_LIBRARY_FUNCTION(curl_, easy_init);
//     };
class Library {
  public:
    // When the file or a function is missing, an error line says which package to install.
    Library(const char* file, const char* package);
    Library(const Library&) = delete;
    Library& operator=(const Library&) = delete;

    // Nothing may be called otherwise.
    bool usable() const { return handle_ != nullptr; }

  protected:
    void* find(const char* function);

  private:
    void fail();

    const char* package_;
    void* handle_;
};

// A member of the type that the library's header gives the function, named without the library's prefix.
#define ENGINE_LIBRARY_FUNCTION(prefix, name) \
    decltype(&::prefix##name) name = reinterpret_cast<decltype(&::prefix##name)>(find(#prefix #name))

}  // namespace engine
