import { beforeEach, expect, test } from 'vitest';
import { GameEventType, ListenerMgr, ListenerType } from './events.ts';

let bus: ListenerMgr;
let heard: unknown[];
const hear = (...values: unknown[]) => void heard.push(values);

beforeEach(() => {
  bus = new ListenerMgr();
  heard = [];
});

test.each([
  ['nothing', undefined, ['bound']],
  ['false', false, ['bound', false]],
  ['an array', [1, 2, 3], ['bound', 1, 2, 3]],
  ['an array inside an array', [[1, 2]], ['bound', [1, 2]]],
])('%s arrives after the bound arguments', (_, data, expected) => {
  bus.on('e', null, hear, ['bound']);
  bus.event('e', data);
  expect(heard).toEqual([expected]);
});

test('the same registration again replaces the first and moves to the end', () => {
  const owner = {};
  const first = () => heard.push('first');
  bus.on('e', owner, first);
  bus.on('e', owner, () => heard.push('second'));
  bus.on('e', owner, first);
  bus.event('e');
  expect(heard).toEqual(['second', 'first']);
});

test('a listener that registers itself again is called once a raise', () => {
  const again = () => {
    heard.push('again');
    bus.on('e', bus, again);
  };
  bus.on('e', bus, again);
  bus.event('e');
  bus.event('e');
  expect(heard).toEqual(['again', 'again']);
  expect(bus.count).toBe(1);
});

test('listeners removed during a raise are skipped, one-shot ones run once', () => {
  const owner = {};
  bus.once('e', null, () => {
    heard.push('once');
    bus.event('e');
    bus.offAllCaller(owner);
  });
  bus.on('e', owner, hear);
  bus.event('e');
  expect(heard).toEqual(['once', []]);
  expect(bus.count).toBe(0);
});

test('no two events share a text', () => {
  const texts = [...Object.values(ListenerType), ...Object.values(GameEventType)];
  expect(new Set(texts).size).toBe(texts.length);
});
