#pragma once

#include <functional>
#include <string_view>
#include <vector>

// A case measures our code against references that do comparable work, interleaved in the same run:
//
//   BENCH(Hub, "hub") { Compare(name, [&] { ours(); }, {{"plain-queue", [&] { theirs(); }}}); }
//
// prints `hub 5.1 ms 0.82 plain-queue`: the time of one round, then its ratio to the reference's time.

namespace Bench {

struct Reference {
  std::string_view Name;
  std::function<void()> Run;
};

struct Case {
  Case(std::string_view name, void (*run)(std::string_view name));
};

// Rounds alternate so that machine load affects both sides equally. The best round of each is reported.
void Compare(std::string_view name, const std::function<void()>& ours, const std::vector<Reference>& references);

// Reports a measurement that is not a duration.
void Report(std::string_view name, double value, std::string_view unit, double reference, std::string_view of);

// Prevents the optimiser from discarding an unused value.
template <class T>
void Use(const T& value) {
  asm volatile("" : : "r,m"(&value) : "memory");
}

}  // namespace Bench

#define BENCH(Function, Name)                              \
  static void Function(std::string_view name);             \
  static const Bench::Case Function##Case(Name, Function); \
  static void Function([[maybe_unused]] std::string_view name)
