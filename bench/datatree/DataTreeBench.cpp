// The trees beside two libraries that many programs use, on the data of a player who has played for long. At
// 2.1 GHz a megabyte is read in 1.2 ms, printed in 1 ms and copied in 0.3 ms.
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <iomanip>
#include <nlohmann/json.hpp>

#include "tests/shared/PlayerTree.h"

namespace {

// The three structs offer the same Tree, read, print, copy and find, so that add() can time each
// library with the same code.
struct Ours {
  using Tree = XSONObject;
  static Tree read(const std::string& text) { return XSONObject(text); }
  static std::string print(const Tree& tree) { return tree.Print(); }
  static Tree copy(const Tree& tree) { return tree; }
  static Value find(const Tree& tree, const std::string& name) { return tree[name].GetNumber(); }
};

struct Nlohmann {
  using Tree = nlohmann::json;
  static Tree read(const std::string& text) { return Tree::parse(text); }
  static std::string print(const Tree& tree) { return tree.dump(); }
  static Tree copy(const Tree& tree) { return tree; }
  // The name must be in the tree, since the iterator is used without a check. The benchmark looks
  // up only names that it has put in.
  static Value find(const Tree& tree, const std::string& name) { return tree.find(name)->get<Value>(); }
};

struct RapidJson {
  using Tree = rapidjson::Document;
  static Tree read(const std::string& text) {
    Tree tree;
    tree.Parse(text.data(), text.size());
    return tree;
  }
  static std::string print(const Tree& tree) {
    rapidjson::StringBuffer buffer;
    rapidjson::Writer writer(buffer);
    tree.Accept(writer);
    // The size is passed along, so that the text need not be measured again.
    return {buffer.GetString(), buffer.GetSize()};
  }
  static Tree copy(const Tree& tree) {
    Tree copied;
    // A Document cannot be copied by assignment. With its own allocator, the copy holds its own
    // nodes and does not depend on the source tree.
    copied.CopyFrom(tree, copied.GetAllocator());
    return copied;
  }
  static Value find(const Tree& tree, const std::string& name) {
    // The key only points at the characters of name, so no copy of them is timed with the look-up.
    rapidjson::Value key(rapidjson::StringRef(name.data(), name.size()));
    return tree.FindMember(key)->value.GetInt64();
  }
};

// The text is made at the first call and then kept, so all libraries read exactly the same bytes.
const std::string& playerText() {
  static const std::string text = makePlayerTree().Print();
  return text;
}

// One table: a row for each piece of work, a column for each library.
class Table : public benchmark::BenchmarkReporter {
 public:
  // Rows in the order in which they were added; the map of times would sort them by name.
  std::vector<std::string> rows;

  // True lets the benchmarks run; nothing is printed before the table.
  bool ReportContext(const Context&) override { return true; }

  void ReportRuns(const std::vector<Run>& runs) override {
    for (const Run& run : runs) {
      // With repetitions, the library also reports aggregates such as mean and deviation. Those
      // are no measured turns and must not compete for the best time.
      if (run.run_type != Run::RT_Iteration) continue;
      std::string name = run.run_name.function_name;
      // Only the first turn of a name inserts its time; later ones find the entry and lower it if
      // they were faster. Turns of 5, 4 and 6 ns leave 4.
      double& best = times.try_emplace(name, run.GetAdjustedRealTime()).first->second;
      best = std::min(best, run.GetAdjustedRealTime());
    }
  }

  void Finalize() override {
    std::cout << "\nTrees of " << playerText().size() / 1000
              << " KB, best of 20; in brackets: how many times as long as ours\n\n"
              << std::setw(18) << "" << std::setw(11) << "ours" << std::setw(20) << "nlohmann-json"
              << std::setw(20) << "RapidJSON"
              << "\n";
    for (const std::string& row : rows) {
      // The keys are the names under which add() registers, such as "reading/ours". Both places
      // must build them alike, or the row would show zero.
      double ours = times[row + "/ours"];
      std::cout << std::left << std::setw(18) << row << std::right << std::setw(11) << shown(ours);
      for (const char* other : {"/nlohmann-json", "/RapidJSON"}) {
        std::ostringstream ratio;
        ratio << shown(times[row + other]) << std::fixed << std::setprecision(1) << " ("
              << times[row + other] / ours << ")";
        std::cout << std::setw(20) << ratio.str();
      }
      std::cout << "\n";
    }
  }

 private:
  // Below 100,000 ns it prints nanoseconds with one decimal, from there on milliseconds with two:
  // 250 becomes "250.0 ns" and 1,200,000 becomes "1.20 ms".
  static std::string shown(double nanoseconds) {
    std::ostringstream out;
    out << std::fixed << std::setprecision(nanoseconds < 1e5 ? 1 : 2);
    if (nanoseconds < 1e5)
      out << nanoseconds << " ns";
    else
      out << nanoseconds / 1e6 << " ms";
    return out.str();
  }

  std::map<std::string, double> times;
};

// Registers all work for one library. Nothing runs yet: the functions are called later, from
// RunSpecifiedBenchmarks.
template <class Library>
void add(Table& table, const std::string& name) {
  auto benchmarkOf = [&](const std::string& row, auto function) {
    // Each library adds the same rows, so a row is entered only by the first one.
    if (std::ranges::find(table.rows, row) == table.rows.end()) table.rows.push_back(row);
    benchmark::RegisterBenchmark((row + "/" + name).c_str(), function);
  };
  benchmarkOf("reading", [](benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Library::read(playerText()));
  });
  benchmarkOf("printing", [](benchmark::State& state) {
    // The tree is read before the loop, so that only the printing is timed.
    auto tree = Library::read(playerText());
    for (auto _ : state) benchmark::DoNotOptimize(Library::print(tree));
  });
  benchmarkOf("deep copy", [](benchmark::State& state) {
    auto tree = Library::read(playerText());
    for (auto _ : state) benchmark::DoNotOptimize(Library::copy(tree));
  });
  for (int members : {6, 300, 5000}) {
    // The count is captured by value, because the loop variable is gone when the benchmark runs.
    benchmarkOf("look-up in " + std::to_string(members), [members](benchmark::State& state) {
      std::vector<std::string> names;
      BSONObject object;
      for (int i = 0; i < members; ++i) {
        names.push_back("building" + std::to_string(i));
        object[names.back()] = i;
      }
      auto tree = Library::read(object.Print());
      // A generator with the default seed gives each library the same shuffled order, and the
      // names are not asked for in the order in which they were inserted.
      std::shuffle(names.begin(), names.end(), std::mt19937());
      std::size_t i = 0;
      for (auto _ : state) {
        benchmark::DoNotOptimize(Library::find(tree, names[i]));
        // Starts over by a comparison, which costs less than a division beside so short a look-up.
        if (++i == names.size()) i = 0;
      }
    });
  }
}

}  // namespace

int main(int argc, char** argv) {
  // Many short turns, one after the other: then other work on the machine disturbs all of them alike.
  std::string turns[] = {"--benchmark_repetitions=20", "--benchmark_min_time=0.02",
                         "--benchmark_enable_random_interleaving=true"};
  std::vector<char*> arguments(argv, argv + argc);
  // Inserted right behind the program's name, so flags from the command line come later and win.
  // The strings in turns must live on while the pointers are in use.
  for (std::string& turn : turns) arguments.insert(arguments.begin() + 1, turn.data());
  argc = static_cast<int>(arguments.size());
  benchmark::Initialize(&argc, arguments.data());
  Table table;
  add<Ours>(table, "ours");
  add<Nlohmann>(table, "nlohmann-json");
  add<RapidJson>(table, "RapidJSON");
  // The table stands in for the usual console output: it collects each run and prints in Finalize,
  // after the last one.
  benchmark::RunSpecifiedBenchmarks(&table);
}
