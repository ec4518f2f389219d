// What belongs to the network thread; for the connections of this folder only.
#pragma once

#include <asio.hpp>

#include "net/Network.h"

struct Network::Sockets {
  std::map<Address, std::vector<asio::ip::tcp::endpoint>> found;  // until a failure
  int seeking = 0;                                                // names that the system is looking up
  asio::io_context io{1};
  asio::executor_work_guard<asio::io_context::executor_type> open{io.get_executor()};
  std::thread thread;

  asio::awaitable<std::vector<asio::ip::tcp::endpoint>> find(Address address);
  asio::awaitable<asio::ip::tcp::socket> connect(Address address, bool ipv6);
};
