import type { BattleRoundRecord } from '@proto';
import { GetAbilityTable, GetEquipmentTable, GetPettypeTable, GetResultTable } from '@/config/index.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { EFFECT_HIT_STATUS_效果拔群, HitStatus } from './kinds.ts';

const tip = ConfigHelper.getClientTip;

/** Returns the client tip `key` with its placeholders `{name=}` replaced by texts. */
export function lineOf(key: string, places: Readonly<Record<string, string>> = {}): string {
  return Object.entries(places).reduce((text, [name, value]) => text.replace(`{${name}=}`, () => value), tip(key));
}
/** Keeps the placeholder and puts the value into it, `{name=value}`: the log's text field then shows the value. */
const named = (name: string, value: string) => ({ [name]: `{${name}=${value}}` });

/** Text for a critical hit or, if it isn't one, for a super effective hit. For other hits the placeholder stays empty. */
export function hitWords(skillStatus: number, effectStatus: number): Record<string, string> {
  if (skillStatus === HitStatus.暴击) return { skillsta: tip('暴击') };
  return effectStatus === EFFECT_HIT_STATUS_效果拔群 ? { skillsta: tip('效果拔群') } : {};
}

export const damageWords = (points: number) => named('damage', String(Math.abs(points)));
export const skillLine = (skill: string) => lineOf('战斗对象使用技能', named('skill', skill));
export const typesLine = (from: readonly number[], to: readonly number[]) => {
  const names = (types: readonly number[]) => types.map((type) => GetPettypeTable().Get(type)?.Type ?? '').join(' | ');
  return lineOf('战斗对象属性改变', { ...named('from', names(from)), ...named('to', names(to)) });
};
export function equipmentLine(on: number, worn: number): string {
  const name = GetEquipmentTable().Get(on > 0 ? on : worn)?.Name ?? '';
  return lineOf(on > 0 ? '战斗对象装备上' : '战斗对象装备下掉', named('eq', name));
}

/** Returns an empty text and logs an error if the table lacks the trait. */
export function traitLine(key: string, trait: number): string {
  const row = GetAbilityTable().Get(trait);
  if (!row) console.error('读取不到特效技能表数据:', trait);
  return row ? lineOf(key, named('effect', row.Name)) : '';
}

const WEATHER = ['', '战斗天气增加', '战斗天气移除', '战斗天气触发效果'];
export function weatherLine(id: string, status: number): string {
  const row = GetResultTable().Get_result_id(id)?.[0];
  if (!row) console.error('读取不到天气技能表数据:', id);
  return row && WEATHER[status] ? lineOf(WEATHER[status], named('skyname', row.Des)) : '';
}

export function stateLine(species: number, state: string, begins: boolean): string {
  const pet = lineOf('战斗对象名称', named('name', getItemNameById(species) ?? ''));
  return pet + lineOf(begins ? '战斗对象触发了效果' : '战斗对象效果移除', named('buff', state));
}

export const endLine = (record: BattleRoundRecord | null, me: string): string =>
  tip('战斗结束') + (record?.LoserPlayerId === me ? `!${tip('战斗自己失败')}` : '');
