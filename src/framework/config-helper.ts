import { GameTimeMgr } from './clock.ts';
import { player, type ScoreSection, tables } from './higher-layers.ts';
import { PlayerVariableId } from './ids.ts';

const RARITY_COLUMNS = ['', 'Normal', 'Rare', 'Epic', 'Legend', 'Super', 'SuperPlus'];
type Columns = Readonly<Record<string, any>>;

/** Small table look-ups that many windows use. */
export const ConfigHelper = {
  /** Returns the text with its placeholders still unfilled. */
  getClientTip: (key: string) => tables.GetClientTipTable().Get_key(key)?.[0]?.Text ?? '',
  getNetCodeTipByKey: (key: string) => tables.GetNetCodeTable().Get_key(key)?.[0]?.Text ?? '',
  getGlobalConfigNum: (key: string) => ConfigHelper.getGlobalConfigNumArr(key)?.[0] ?? 0,
  getGlobalConfigNumArr: (key: string): readonly number[] | null => tables.GetGlobalTable().Get_key(key)?.[0]?.Param ?? null,

  /** Returns the section whose range contains the score, or the last section when none does. */
  getPvpSectionByValue<Row extends ScoreSection>(score: number): Row | undefined {
    const sections = [...tables.GetPvpScoresectionTable()._Datas.values()] as Row[];
    return sections.find((s) => score >= s.Score[0]! && score <= s.Score[1]!) ?? sections.at(-1);
  },

  getVipprivilegeByLv(row: object | undefined, level: number): number | undefined {
    const value = (row as Columns | undefined)?.[`VIP${level}`];
    if (row && value === undefined) console.error('未定义该接口');
    return value;
  },
  getPrivilegeData(key: string, level: number): number {
    const row = tables.GetVipprivilegeTable().Get_KEY(key)?.[0] as Columns | undefined;
    const value = row?.[`VIP${level}`];
    if (value === undefined) console.error(`读取不到vip的参数${key}${row ? `,vip等级=${level}` : ''}`);
    return value ?? 0;
  },
  getPlayerVipPrivilege: (key: string) => ConfigHelper.getVipprivilegeByLv(tables.GetVipprivilegeTable().Get_KEY(key)?.[0], player.vip()) ?? 0,

  /** Aptitude that a pet gains by fusion: lowest and highest, or one value when the row gives no range. */
  getPetMixGrowthByRarityId(row: Columns, rarity: number): number[] | undefined {
    const column = RARITY_COLUMNS[rarity];
    if (!column) {
      console.error('未定义该接口');
      return undefined;
    }
    const base = row[column] as number;
    const extra = row[`${column}Ex`] as readonly number[] | undefined;
    return extra && extra.length >= 4 ? [base + extra[1]!, base + extra.at(-1)!] : [base];
  },
  getEquipNormalInfo: (row: Columns, n: number) => row[`N_lv${n}`],
  getEquipSpecialInfo: (row: Columns, n: number) => row[`S_lv${n}`],
  getEquipLvUpCost: (row: Columns, n: number) => row[`Lv${n}`],
  getGifPushData: (id: number) => tables.GetGift_pushTable().Get(id),

  /** Whether the player's month or week card hasn't ended yet. */
  getMonthlyPrivilegeActive(): boolean {
    return player.getVariable(PlayerVariableId.月卡周卡时间戳) * 1000 >= GameTimeMgr.getInstance().ServerTime;
  },
};
