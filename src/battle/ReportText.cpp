/*
 * Puts the opponent's name into the report's sentence; plain() comes before the colour, so it
 * never touches the colouring.
 */
#include "battle/ReportText.h"

#include "core/Format.h"
#include "engine/Fonts.h"
#include "storage/LngManager.h"

std::string getReportMsg(const LngManager& lng, const Report& report) {
  std::string name = plain(report.opponent());
  return lng.getText(report.sentence(), {report.isWon() ? getGreenText(name) : getRedText(name)});
}
