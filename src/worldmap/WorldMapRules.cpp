#include "worldmap/WorldMapRules.h"

#include "core/StartOptions.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"

WorldMapRules::WorldMapRules(DataEngine& i) : Feature(i, "worldmap") {
  i.r.answer(service::initRTSSession, [&i](const BSONObject& a, Handled) {
    bool isOpen = a["request"] == "success";
    i.platform.log.info(isOpen ? "NIO server 返回 RTS INIT OK!"
                               : "NIO server 返回 RTS INIT 失败 --------------- ");
    i.enableRTSUpdate = isOpen && i.options.isRTSOk;
  });
  i.r.answer(service::getRTSArenaStandardData, [&i](const BSONObject& a, Handled) {
    if (a["request"] != "success") return;
    FieldView arena = a["activeArenaData"];
    i.rtsArenaData[arena["ctl"]["uaid"].text()] = arena;
  });
}
