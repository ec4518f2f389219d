/*
 * Plays bets through a small state machine. A mode names the function that handles a bet and the
 * range its draw comes from, and `doBet` calls that function through a member pointer. Each
 * handler ends in `play`, which draws, pays and counts, followed by `endRound`, which closes the
 * round after twelve plays. The sums, the play counter and `localRevision_` are shared by all
 * modes.
 */
#include "shop/Payouts.h"

#include "datatree/Value.h"

struct Payouts::Mode {
  std::string_view name;
  void (Payouts::*play)(int bet);
  Range range;
};

// `zeroSum` has to stay first, since its handler reads `kModes[0]`. A bet pays twice the draw, so
// the middle of a range tells how a mode leans: 0.5 returns the bet, a dip's 0.155 returns 0.31 of
// it, and a rise's 0.55 returns 1.1 of it.
const Payouts::Mode Payouts::kModes[] = {{"zeroSum", &Payouts::zeroSum, {0.01f, 0.99f}},
                                         {"warmUp", &Payouts::warmUp, {0.25f, 0.75f}},
                                         {"warmUpHard", &Payouts::warmUp, {0.01f, 0.99f}},
                                         {"warmUpSoft", &Payouts::warmUp, {0.3f, 0.7f}},
                                         {"dip", &Payouts::dip, {0.01f, 0.3f}},
                                         {"rise", &Payouts::rise, {0.4f, 0.7f}}};

namespace {
constexpr int kRound = 12;                        // plays
constexpr int kTimes = 2, kTimesEnd = 3;          // of a dip or a rise
// Doubled in `play`, these draws pay 3 to 5 times the bet.
constexpr float kBounce = 1.5f, kHighest = 2.5f;  // after a dip
}  // namespace

std::string Payouts::modes() {
  std::string names;
  for (const Mode& mode : kModes) names.append(names.empty() ? "" : ", ").append(mode.name);
  return names;
}

std::string_view Payouts::mode() const { return mode_ ? mode_->name : ""; }

// Draws `left_` anew even if the mode stays the same, so choosing a dip during a dip starts its
// count again. Only a real change is printed.
bool Payouts::choose(std::string_view mode) {
  auto found = std::ranges::find(kModes, mode, &Mode::name);
  if (found == std::end(kModes)) return false;
  if (mode_ != found) out_ << "Mode set to " << mode << '\n';
  mode_ = found;
  left_ = static_cast<int>(random_.between(kTimes, kTimesEnd));
  return true;
}

// Has to run before each bet. Play 0 is zero sum, plays 1 to 5 warm up, and play 6 draws what
// follows. From 7 to 11 nothing is chosen here, so that one draw holds for the rest of the round.
void Payouts::determineMode() {
  if (roundIndex_ == 0) {
    choose("zeroSum");
  } else if (roundIndex_ < 6) {
    choose("warmUp");
  } else if (roundIndex_ == 6) {
    double drawn = random_.fraction();
    choose(drawn <= 0.5 ? "dip" : drawn <= 0.75 ? "rise" : "warmUp");
  }
}

void Payouts::doBet(int bet) {
  if (mode_) (this->*mode_->play)(bet);
}

// --- The modes

void Payouts::zeroSum(int bet) {
  out_ << "Zero sum play\n";
  // Not `mode_->range`: `warmUp` hands over its first bet while `mode_` is still a warm-up.
  play(bet, kModes[0].range);
  endRound();
}

// Leans towards whoever is behind.
void Payouts::warmUp(int bet) {
  if (roundIndex_ == 0) return zeroSum(bet);
  // With 50 put in and 40 paid out this is 0.2, so each draw rises by 0.2 and each payout by 0.4
  // of the bet. If the player is ahead it is negative.
  localRevision_ = safeDivide(sumInput_ - sumOutput_, sumInput_);
  play(bet, mode_->range);
  if (endRound()) sumInput_ = sumOutput_ = 0;
}

void Payouts::dip(int bet) {
  localRevision_ = 0;
  // Compares before it counts down: with `left_` at 2, two bets pay little and the third is the
  // bounce.
  const bool isOver = left_-- == 0;
  play(bet, isOver ? Range{kBounce, kHighest} : mode_->range);
  endRound();
  if (isOver) choose("zeroSum");
}

void Payouts::rise(int bet) {
  localRevision_ = 0;
  // Counts as a dip does, but the bet that finds nothing left is already played as zero sum.
  if (left_-- == 0) {
    choose("zeroSum");
    return zeroSum(bet);
  }
  play(bet, mode_->range);
  endRound();
}

// --- Plays

void Payouts::play(int bet, Range range) {
  // A bet of 5 with a draw of 0.3 and a revision of 0.2 pays 2 * 0.5 * 5 = 5.
  auto drawn = static_cast<float>(random_.within(range.low, range.high)) + localRevision_;
  const auto input = static_cast<float>(bet), output = 2 * drawn * input;
  sumInput_ += input;
  sumOutput_ += output;
  ++roundIndex_;
  out_ << "Round" << totalRounds_ << " Index" << roundIndex_ << " Input:" << input << " Output:" << output
       << " localRevision:" << localRevision_ << '\n';
}

bool Payouts::endRound() {
  if (roundIndex_ < kRound) return false;
  out_ << "Round" << totalRounds_ << " finished! TotalInput:" << sumInput_ << " TotalOutput:" << sumOutput_
       << " Player NetEarn=" << sumOutput_ - sumInput_ << '\n';
  roundIndex_ = 0;
  ++totalRounds_;
  return true;
}

bool printPayouts(std::string_view mode, Random& random, std::ostream& out) {
  constexpr int kPlays = 100, kBet = 5;
  Payouts payouts(random, out);
  if (mode != "auto" && !payouts.choose(mode)) return false;
  for (int n = 0; n < kPlays; ++n) {
    // A dip or a rise falls back to zero sum by itself, so a fixed mode has to be chosen again
    // before the next bet.
    if (mode == "auto")
      payouts.determineMode();
    else if (payouts.mode() != mode)
      payouts.choose(mode);
    payouts.doBet(kBet);
  }
  return true;
}
