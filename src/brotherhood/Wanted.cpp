/*
 * Offers a robbed member to post the attacker as wanted, and marks the report once that is done.
 */
#include "brotherhood/Wanted.h"

#include "brotherhood/BrotherhoodRules.h"
#include "core/BattleReports.h"
#include "core/Membership.h"
#include "core/Sync.h"
#include "storage/Database.h"

namespace {

bool isOffered(const DataEngine& i, const Report& report) {
  // The flag must exist and be false: a report without it is not offered, nor is one already
  // posted.
  FieldView asked = report.record()["broRevengeRequested"];
  return report.side() == Report::defender && report.record()["mode"] == battle::normal.name &&
         isPlayerInBrotherhood(i) && asked.IsBool() && !asked.b();
}

Refusal post(DataEngine& i, const Report& report) {
  return i.brotherhood.change(
      bro::post, service::brotherhoodWantedRequest, report.record(), "", [&i, urid = report.urid()] {
        // The report is looked up again by its urid when this runs. If it is gone, only the toast
        // remains.
        if (Field posted = findReport<Field>(i.d.db["battles"]["defenseReports"], urid)) {
          posted["broRevengeRequested"] = true;
          i.sync.setDefenseReport(urid);
        }
        i.shell.toast(i.lng.getText("BroWantedRequested"), "green");
      });
}

}  // namespace

const ReportAct kBroWanted{.caption = "BroWanted", .isOffered = isOffered, .act = post};
