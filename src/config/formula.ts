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

const HP = 2003;
const ATK = 3003;
const DEF = 4003;
const MATK = 5003;
const MDEF = 6003;
const SPEED = 7003;
const BATTLE = 2006;
const INPUTS = [HP, ATK, DEF, MATK, MDEF, SPEED];

/** Computes a pet's combat power from its six stats. */
export class BattleFormulaSheet extends FormulaSheet {
  override name = 'Battle';

  Init(): void {
    for (const cell of INPUTS) {
      this.datas.set(cell, 1);
      this.relation.set(cell, [BATTLE]);
    }
    this.funcs.set(BATTLE, (sheet) => INPUTS.reduce((sum, cell) => sum + sheet.get(cell), 0));
  }

  GetHp = () => this.get(HP);
  SetHp = (value: number) => this.set(HP, value);
  GetAtk = () => this.get(ATK);
  SetAtk = (value: number) => this.set(ATK, value);
  GetDef = () => this.get(DEF);
  SetDef = (value: number) => this.set(DEF, value);
  GetMatk = () => this.get(MATK);
  SetMatk = (value: number) => this.set(MATK, value);
  GetMdef = () => this.get(MDEF);
  SetMdef = (value: number) => this.set(MDEF, value);
  GetSpeed = () => this.get(SPEED);
  SetSpeed = (value: number) => this.set(SPEED, value);
  GetBattle = () => this.get(BATTLE);
}

export function NewBattleFormulaSheet(): BattleFormulaSheet {
  const sheet = new BattleFormulaSheet();
  sheet.Init();
  return sheet;
}

/** One sheet for all pets, because every call sets all inputs. */
const sheet = NewBattleFormulaSheet();

/** The combat power that players see: a whole number, 0 without stats. */
export function combatPower(stats: Partial<BaseProperty> | null | undefined): number {
  if (!stats) return 0;
  sheet.SetHp(stats.Hp ?? 0);
  sheet.SetAtk(stats.Atk ?? 0);
  sheet.SetDef(stats.Def ?? 0);
  sheet.SetMatk(stats.MAtk ?? 0);
  sheet.SetMdef(stats.MDef ?? 0);
  sheet.SetSpeed(stats.Speed ?? 0);
  return Math.floor(sheet.GetBattle());
}
