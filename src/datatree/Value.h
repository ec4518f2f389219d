// The game's whole number, and the arithmetic that is used everywhere: defined for every input, so that
// neither a typed amount nor a number from the server can turn a price negative.
#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <type_traits>
#include <utility>

/// Amounts, levels, times in milliseconds: always 64 bits wide.
using Value = std::int64_t;

/// Lengths of time.
inline constexpr Value kSecond = 1000, kMinute = 60 * kSecond, kHour = 60 * kMinute, kDay = 24 * kHour;

/// `number` as a T; beyond the range of T its end, not-a-number gives 0. Fractions are cut off.
template <std::integral T>
constexpr T whole(std::floating_point auto number) {
  // The largest T is no exact fraction: rounded up it is the first number beyond the range.
  constexpr auto beyond = static_cast<decltype(number)>(std::numeric_limits<T>::max());
  if (number != number) return 0;
  if (number >= beyond) return std::numeric_limits<T>::max();
  if (number <= static_cast<decltype(number)>(std::numeric_limits<T>::min()))
    return std::numeric_limits<T>::min();
  return static_cast<T>(number);
}

template <std::integral T>
constexpr T whole(std::integral auto number) {
  if (std::in_range<T>(number)) return static_cast<T>(number);
  return std::cmp_less(number, 0) ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
}

constexpr int toInt(auto number) { return whole<int>(number); }

/// To whole numbers: the nearest one (2.5 gives 2, 3.5 gives 4), the one below, the one towards 0.
inline Value roundEven(double number) { return whole<Value>(std::nearbyint(number)); }
inline Value floorWhole(double number) { return whole<Value>(std::floor(number)); }
constexpr Value truncWhole(double number) { return whole<Value>(number); }

/// Sums and products stop at the ends of the range.
constexpr Value safeAdd(Value a, Value b) {
  Value sum = 0;
  if (!__builtin_add_overflow(a, b, &sum)) return sum;
  return a < 0 ? std::numeric_limits<Value>::min() : std::numeric_limits<Value>::max();
}

constexpr Value safeMultiply(Value a, Value b) {
  Value product = 0;
  if (!__builtin_mul_overflow(a, b, &product)) return product;
  return (a < 0) != (b < 0) ? std::numeric_limits<Value>::min() : std::numeric_limits<Value>::max();
}

/// An amount with its bonus or reduction: the factor 1.1 adds a tenth.
inline Value scaled(Value amount, float factor) { return roundEven(static_cast<float>(amount) * factor); }

/// Division by 0 gives 0.
constexpr Value safeDivide(Value a, Value b) {
  if (b == -1) return safeMultiply(a, -1);
  return b == 0 ? 0 : a / b;
}
template <class A, class B>
requires(std::floating_point<A> || std::floating_point<B>) constexpr auto safeDivide(A a, B b) {
  using Fraction = std::common_type_t<A, B>;
  return b == 0 ? Fraction{0} : static_cast<Fraction>(a) / static_cast<Fraction>(b);
}

/// A fraction for a bar or a chance: 0 to 1, and 0 for not-a-number.
constexpr auto clamp01(std::floating_point auto fraction) {
  return fraction > 0 ? std::min(fraction, decltype(fraction){1}) : decltype(fraction){0};
}
