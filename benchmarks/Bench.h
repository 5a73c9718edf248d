#pragma once

#include <functional>
#include <string_view>
#include <vector>

// A case measures one thing of ours against references that do comparable work, all in turn in the same run:
//
//   BENCH(Hub, "hub") { Compare(name, [&] { ours(); }, {{"plain-queue", [&] { theirs(); }}}); }
//
// prints `hub 5.1 ms 0.82 plain-queue`: the time of one round, then ours divided by the reference's.

namespace Bench {

struct Reference {
  std::string_view Name;
  std::function<void()> Run;
};

struct Case {
  Case(std::string_view name, void (*run)(std::string_view name));
};

// Rounds take turns, so that a busy machine slows both sides; the best round of each counts.
void Compare(std::string_view name, const std::function<void()>& ours, const std::vector<Reference>& references);

// For figures that are no times.
void Report(std::string_view name, double value, std::string_view unit, double reference, std::string_view of);

// Keeps the optimiser from dropping what nobody looks at.
template <class T>
void Use(const T& value) {
  asm volatile("" : : "r,m"(&value) : "memory");
}

}  // namespace Bench

#define BENCH(Function, Name)                              \
  static void Function(std::string_view name);             \
  static const Bench::Case Function##Case(Name, Function); \
  static void Function([[maybe_unused]] std::string_view name)
