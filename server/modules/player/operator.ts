import { S2C_SyncChatInfo } from '@proto';
import { GetItemTable } from '@/config/index.ts';
import { getPlayerLvTotalExp } from '@/config/queries/player-level.ts';
import { ChatChannel } from '@/data/enums.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ItemId } from '@/framework/ids.ts';
import { amount, give } from '../../character/bag.ts';
import type { Commands, Handlers } from '../../module.ts';

/** Maximum number of pets or pieces of equipment to give at once, because each becomes an entry of its own. */
const MAX_SEPARATE_ITEMS = 50;

export const commands: Commands = {
  give(me, item, count = 1) {
    const kind = GetItemTable().Get(item)?.Classify;
    const alone = kind === ItemClassify.PET || kind === ItemClassify.EQUIPMENT;
    give(me, [[Number(item), Math.min(Math.floor(Number(count)), alone ? MAX_SEPARATE_ITEMS : 1e9)]]);
  },
  /** Raises the player to a level, with the rewards of the levels in between. */
  level(me, level) {
    give(me, [[ItemId.角色经验, getPlayerLvTotalExp(Number(level) - 1) - amount(me, ItemId.角色经验)]]);
  },
  /** Breaks the connection without closing it properly. */
  drop(me) {
    me.link?.close(true);
  },
  /** Holds back every message of a type ("S2C_QueRank") until `release`. */
  hold(me, typeName) {
    me.link?.hold(String(typeName));
  },
  release(me) {
    me.link?.release();
  },
  kick(me) {
    me.link?.disconnect(true);
  },
  /** Shows an announcement to all players. `template`: id in the table of system messages; `values`: what to fill in. */
  marquee(me, template, values = '') {
    const line = S2C_SyncChatInfo.create({ Channel: ChatChannel.marquee, MessageConfigId: Number(template), Text: String(values), SendTime: me.world.second });
    for (const one of me.world.online.values()) one.link?.send(line);
  },
  /** Moves the world's clock ahead. */
  jump(me, seconds) {
    me.world.jump(Number(seconds));
  },
  review(me, on = 1) {
    me.world.state.review = Number(on) === 1;
  },
};

/** Key: `CommandType`. The client's debug console sends 1 to 4. */
const COMMAND_BY_NUMBER: Record<number, string> = { 1: 'give', 2: 'resetStage', 3: 'skipGuide', 4: 'passStage', 101: 'drop', 103: 'kick', 104: 'marquee', 105: 'level', 106: 'jump', 107: 'review' };

export const handlers: Handlers = {
  C2S_GMCommand(me, { CommandType, Param1, Param2 }) {
    const name = COMMAND_BY_NUMBER[CommandType];
    if (name) me.world.command(me, name, Param1, Param2);
  },
};
