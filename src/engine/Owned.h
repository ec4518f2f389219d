// What a C library has made, with the function by which it goes again:
//
//   Owned<BIGNUM, BN_free> number(BN_new());
#pragma once

#include <memory>

template <auto end>
struct Ends {
  void operator()(auto* made) const { end(made); }
};
template <class T, auto end>
using Owned = std::unique_ptr<T, Ends<end>>;
