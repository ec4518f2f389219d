/*
 * Gives a Writer the tree and the string to fill, and runs it in slices, each with a deadline.
 */
#include "datatree/PrintAsync.h"

#include "datatree/Writer.h"

PrintAsync::PrintAsync(DataTree itsTree, bool pretty)
    : tree(std::move(itsTree)), writer(std::make_unique<datatree::Writer>(*tree.node, printed, pretty)) {}

// Writer is a complete type here, as unique_ptr needs to delete it.
PrintAsync::~PrintAsync() = default;

bool PrintAsync::step(double seconds) {
  auto time =
      std::chrono::duration_cast<datatree::Writer::Clock::duration>(std::chrono::duration<double>(seconds));
  return writer->run(datatree::Writer::Clock::now() + time);
}
