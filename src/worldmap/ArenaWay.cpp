/*
 * Describes the battle entrance's card for the real-time map as a set of small functions. The line
 * and the refusal hang on the same flag, so the card says that data is downloading for just as
 * long as it refuses entry. Loading asks for the data, and entering opens the panel.
 */
#include "worldmap/ArenaWay.h"

#include "worldmap/WorldMapRules.h"

class RTSEntranceUI;

namespace way {

const BattleWay arenaList{.name = "ArenaList",
                          .palaceLv = "arenaUnlockPalaceLv",
                          .line =
                              [](const DataEngine& i) {
                                // Once the data is there the line is empty, as there is nothing
                                // left to explain.
                                return i.worldMap.initRTSDataReceieved ? std::string()
                                                                       : i.lng.getText("DownloadingData");
                              },
                          .whyNot = [](const DataEngine& i) -> Refusal {
                            if (i.worldMap.initRTSDataReceieved) return {};
                            return {.reason = Refusal::locked, .key = "DownloadingData"};
                          },
                          .enter = [](DataEngine& i) -> Refusal {
                            i.shell.open<RTSEntranceUI>();
                            return {};
                          },
                          .load = [](DataEngine& i) { i.worldMap.getRTSInitData(); }};

}  // namespace way
