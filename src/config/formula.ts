import type { BaseProperty } from '@proto';

type Formula = (sheet: FormulaSheet) => number;

/** Cells of a design spreadsheet, numbered row × 1000 + column. */
export class FormulaSheetTemplate {
  /** Constants, and default values of inputs. */
  datas = new Map<number, number>();
  /** Formula cells to compute again when a cell changes. */
  relation = new Map<number, readonly number[]>();
  funcs = new Map<number, Formula | null>();
}

export class FormulaSheet extends FormulaSheetTemplate {
  name = '';
  /** Inputs set by callers, and remembered results. */
  newdatas = new Map<number, number>();

  get(cell: number): number {
    const known = this.newdatas.get(cell) ?? this.datas.get(cell);
    if (known !== undefined) return known;
    const formula = this.funcs.get(cell);
    if (formula === undefined) {
      console.error(`no value in sheet ${this.name} with key = ${cell} 请检查是否Config.NewXXX来构造算法对象`);
      return 0;
    }
    if (!formula) return 0;
    const result = formula(this);
    this.newdatas.set(cell, result);
    return result;
  }

  set(cell: number, value: number): void {
    if (this.newdatas.get(cell) === value) return;
    this.newdatas.set(cell, value);
    for (const dependent of this.relation.get(cell) ?? []) this.newdatas.delete(dependent);
  }
}

/** `…_CELL`: numbers of cells on the sheet for battles, such as 2003 for row 2, column 3. */
const HP_CELL = 2003;
const ATK_CELL = 3003;
const DEF_CELL = 4003;
const MATK_CELL = 5003;
const MDEF_CELL = 6003;
const SPEED_CELL = 7003;
const COMBAT_POWER_CELL = 2006;
const STAT_CELLS = [HP_CELL, ATK_CELL, DEF_CELL, MATK_CELL, MDEF_CELL, SPEED_CELL];

/** Computes a pet's combat power from its six stats. */
export class BattleFormulaSheet extends FormulaSheet {
  override name = 'Battle';

  Init(): void {
    for (const cell of STAT_CELLS) {
      this.datas.set(cell, 1);
      this.relation.set(cell, [COMBAT_POWER_CELL]);
    }
    this.funcs.set(COMBAT_POWER_CELL, (sheet) => STAT_CELLS.reduce((sum, cell) => sum + sheet.get(cell), 0));
  }

  GetHp = () => this.get(HP_CELL);
  SetHp = (value: number) => this.set(HP_CELL, value);
  GetAtk = () => this.get(ATK_CELL);
  SetAtk = (value: number) => this.set(ATK_CELL, value);
  GetDef = () => this.get(DEF_CELL);
  SetDef = (value: number) => this.set(DEF_CELL, value);
  GetMatk = () => this.get(MATK_CELL);
  SetMatk = (value: number) => this.set(MATK_CELL, value);
  GetMdef = () => this.get(MDEF_CELL);
  SetMdef = (value: number) => this.set(MDEF_CELL, value);
  GetSpeed = () => this.get(SPEED_CELL);
  SetSpeed = (value: number) => this.set(SPEED_CELL, value);
  /** The pet's combat power. */
  GetBattle = () => this.get(COMBAT_POWER_CELL);
}

export function NewBattleFormulaSheet(): BattleFormulaSheet {
  const sheet = new BattleFormulaSheet();
  sheet.Init();
  return sheet;
}

/** One sheet for all pets, because every call sets all inputs. */
const powerSheet = NewBattleFormulaSheet();

/** The combat power that players see: a whole number, 0 without stats. */
export function calculateCombatPower(stats: Partial<BaseProperty> | null | undefined): number {
  if (!stats) return 0;
  powerSheet.SetHp(stats.Hp ?? 0);
  powerSheet.SetAtk(stats.Atk ?? 0);
  powerSheet.SetDef(stats.Def ?? 0);
  powerSheet.SetMatk(stats.MAtk ?? 0);
  powerSheet.SetMdef(stats.MDef ?? 0);
  powerSheet.SetSpeed(stats.Speed ?? 0);
  return Math.floor(powerSheet.GetBattle());
}
