import type { BattleRoundRecord } from '@proto';
import { GetAbilityTable, GetEquipmentTable, GetPettypeTable, GetResultTable } from '@/config/index.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { EFFECT_HIT_STATUS_效果拔群, HitStatus } from './codes.ts';

const tip = ConfigHelper.getClientTip;

/** Returns the client tip `key` with its placeholders `{name=}` replaced by texts. */
export function formatTip(key: string, values: Readonly<Record<string, string>> = {}): string {
  return Object.entries(values).reduce((text, [name, value]) => text.replace(`{${name}=}`, () => value), tip(key));
}
/** Keeps the placeholder and puts the value into it, `{name=value}`: the log's text field then shows the value. */
const placeholderFor = (name: string, value: string) => ({ [name]: `{${name}=${value}}` });

/** Text for a critical hit or, if it isn't one, for a super effective hit. For other hits the placeholder stays empty. */
export function getHitPlaceholders(skillStatus: number, effectStatus: number): Record<string, string> {
  if (skillStatus === HitStatus.暴击) return { skillsta: tip('暴击') };
  return effectStatus === EFFECT_HIT_STATUS_效果拔群 ? { skillsta: tip('效果拔群') } : {};
}

export const getDamagePlaceholders = (points: number) => placeholderFor('damage', String(Math.abs(points)));
export const formatSkillLine = (skill: string) => formatTip('战斗对象使用技能', placeholderFor('skill', skill));
export const formatTypeChangeLine = (from: readonly number[], to: readonly number[]) => {
  const names = (types: readonly number[]) => types.flatMap((type) => GetPettypeTable().Get(type)?.Type ?? []).join(' | ');
  return formatTip('战斗对象属性改变', { ...placeholderFor('from', names(from)), ...placeholderFor('to', names(to)) });
};
export function formatEquipmentLine(on: number, worn: number): string {
  const name = GetEquipmentTable().Get(on > 0 ? on : worn)?.Name ?? '';
  return formatTip(on > 0 ? '战斗对象装备上' : '战斗对象装备下掉', placeholderFor('eq', name));
}

/** Returns an empty text and logs an error if the table lacks the trait. */
export function formatTraitLine(key: string, trait: number): string {
  const row = GetAbilityTable().Get(trait);
  if (!row) console.error('读取不到特效技能表数据:', trait);
  return row ? formatTip(key, placeholderFor('effect', row.Name)) : '';
}

const WEATHER_TIP_KEYS = ['', '战斗天气增加', '战斗天气移除', '战斗天气触发效果'];
export function formatWeatherLine(id: string, status: number): string {
  const row = GetResultTable().Get_result_id(id)?.[0];
  if (!row) console.error('读取不到天气技能表数据:', id);
  return row && WEATHER_TIP_KEYS[status] ? formatTip(WEATHER_TIP_KEYS[status], placeholderFor('skyname', row.Des)) : '';
}

export function formatStateLine(species: number, state: string, begins: boolean): string {
  const pet = formatTip('战斗对象名称', placeholderFor('name', getItemNameById(species) ?? ''));
  return pet + formatTip(begins ? '战斗对象触发了效果' : '战斗对象效果移除', placeholderFor('buff', state));
}

export const formatResultLine = (record: BattleRoundRecord | null, me: string): string =>
  tip('战斗结束') + (record?.LoserPlayerId === me ? `!${tip('战斗自己失败')}` : '');
