// An exception forgets its way when it is caught. So each throw passes through here first and notes it.
#include "engine/base/trace.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdlib>
#include <memory>
#include <typeinfo>

namespace {

constexpr int kDepth = 24;
thread_local void* way[kDepth];
thread_local int steps = 0;

// "program(_ZN4game3Hub4openEv+0x12) [0x55…]"
std::string nameOf(const std::string& symbol) {
  const size_t open = symbol.find('('), plus = symbol.find('+', open);
  if (open == std::string::npos || plus == std::string::npos || plus == open + 1) return symbol;
  const std::string mangled = symbol.substr(open + 1, plus - open - 1);
  int bad = 0;
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(mangled.c_str(), nullptr, nullptr, &bad), std::free);
  return bad ? mangled : name.get();
}

}  // namespace

// Compilers differ in what they take it for, so only the linker hears its name.
[[noreturn]] void noteThrow(void* thrown, void* type, void (*destroy)(void*)) asm("__cxa_throw");

void noteThrow(void* thrown, void* type, void (*destroy)(void*)) {
  steps = backtrace(way, kDepth);
  using Throw = void (*)(void*, void*, void (*)(void*));
  static const Throw next = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
  next(thrown, type, destroy);
  std::abort();
}

std::string engine::throwTrace() {
  std::string text;
  const std::unique_ptr<char*, void (*)(void*)> symbols(backtrace_symbols(way, steps), std::free);
  for (int i = 1; symbols && i < steps; ++i) text += "\n  " + nameOf(symbols.get()[i]);
  return text;
}
