import { openWindow } from '@/ui/navigation/navigate.ts';
import { C2S_DeleteItem, C2S_GMCommand } from '@proto';
import { getItemInfo, getMergeInfoByPiecesId } from '@/config/queries/items.ts';
import { GetPetevolutionTable } from '@/config/tables/index.ts';
import { catchRoom, data, GmCommandType, guide } from '@/data/index.ts';
import { Definition, ItemClassify } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { NetMgr } from '@/net/net-mgr.ts';

type ConsoleArg = number | string;

export function sendGmCommand(CommandType: number, Param1: ConsoleArg = 0, Param2: ConsoleArg = 0): void {
  NetMgr.getInstance().Send(C2S_GMCommand.create({ CommandType, Param1: Number(Param1), Param2: Number(Param2) }));
}

/** Whether the server can give the item. Excluded are mega forms and pieces that can't be merged into anything. */
function canGrant(id: number): boolean {
  const kind = getItemInfo(id)?.Classify;
  if (kind === undefined) return false;
  if (kind === ItemClassify.PET) return GetPetevolutionTable().Get(id)?.Megaevolution === 0;
  return kind !== ItemClassify.PIECES || !!getMergeInfoByPiecesId(id)?.length;
}

/** What testers type into the console. */
const CONSOLE_COMMANDS = {
  zqdnet() {
    console.log('断开网络');
    NetMgr.getInstance().TestNetClose();
  },
  zqgm(item: ConsoleArg, count: ConsoleArg) {
    console.log(`获得物品:${item}数量=${count}`);
    sendGmCommand(GmCommandType.物品, item, count);
  },
  zqgr(first: ConsoleArg, last: ConsoleArg, count: ConsoleArg) {
    console.log(`遍历获得物品从${first} 到 ${last} 数量=${count}`);
    for (let id = Number(first); id <= Number(last); id++) if (canGrant(id)) sendGmCommand(GmCommandType.物品, id, count);
  },
  /** Puts the player at a main-line level. */
  zqgk(stage: ConsoleArg) {
    console.log('重置关卡，0代表第一关，也可以指定关卡');
    sendGmCommand(GmCommandType.重置, stage);
  },
  zqgg() {
    console.log('跳过引导');
    sendGmCommand(GmCommandType.引导);
  },
  /** Puts the player at the main-line level after the given one. */
  zqkk(stage: ConsoleArg) {
    console.log(`通关指定关卡:${stage}`);
    sendGmCommand(GmCommandType.关卡, stage);
  },
  /** Deletes all that the player has of an item. */
  zqdl(item: ConsoleArg) {
    const Id = Number(item);
    NetMgr.getInstance().Send(C2S_DeleteItem.create({ Id, Count: data().bagData.getItemAmount(Id) }));
  },
  /** Makes the next login a support login, which enters the game as another player. */
  zqs() {
    const { svrData } = CopyrightMgr.getInstance();
    if (svrData) svrData.extension = `is_super=true;${svrData.extension}`;
  },
  zqguide: (id: ConsoleArg) => guide.open引导(Number(id)),
  zqrl: () => openWindow('UI_熔炼机_主界面'),
  zqac: () => catchRoom.toggleAutoCatch(),
};

export const GmSystem = {
  isInstalled: false,
  /** Called whenever the login scene opens; only the first call counts. By then the server has said whether the commands are allowed. */
  init(): void {
    if (!GmSystem.isInstalled && Definition.DEBUG_CONSOLE_ENABLE) Object.assign(globalThis, CONSOLE_COMMANDS);
    GmSystem.isInstalled = true;
  },
};
