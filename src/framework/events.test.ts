/*
 * Checks the event bus: how data becomes arguments, what registering twice does, and what happens
 * when listeners change while an event is raised. Each test gets a new bus and an empty `heard`
 * list, so no registration carries over.
 */
import { beforeEach, expect, test } from 'vitest';
import { GameEventType, ListenerMgr, ListenerType } from './events.ts';

/**
 * Data of `Ask:` names is untyped, so `event` accepts every shape tried here.
 */
const E = 'Ask:0';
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
])("a listener receives its bound arguments first, then the event's data: %s", (_, data, expected) => {
  bus.on(E, null, hear, ['bound']);
  bus.event(E, data);
  expect(heard).toEqual([expected]);
});

// A listener is matched by owner and method together: the second one shares the owner but stays
// registered.
test('registering the same listener again replaces it and moves it to the end', () => {
  const owner = {};
  const first = () => heard.push('first');
  bus.on(E, owner, first);
  bus.on(E, owner, () => heard.push('second'));
  bus.on(E, owner, first);
  bus.event(E);
  expect(heard).toEqual(['second', 'first']);
});

test('a listener that registers itself again while it runs is called once per event', () => {
  const again = () => {
    heard.push('again');
    bus.on(E, bus, again);
  };
  bus.on(E, bus, again);
  bus.event(E);
  bus.event(E);
  expect(heard).toEqual(['again', 'again']);
  expect(bus.count).toBe(1);
});

// The one-time listener is already gone when its nested event runs, so only `hear` answers, adding
// `[]`. `offAllCaller` then removes `hear` before the outer event reaches it.
test('listeners removed while an event is raised are skipped, and one-time listeners run once', () => {
  const owner = {};
  bus.once(E, null, () => {
    heard.push('once');
    bus.event(E);
    bus.offAllCaller(owner);
  });
  bus.on(E, owner, hear);
  bus.event(E);
  expect(heard).toEqual(['once', []]);
  expect(bus.count).toBe(0);
});

// Both groups share one bus keyed by text, so equal texts would mix up their listeners.
test('no two event types have the same name', () => {
  const texts = [...Object.values(ListenerType), ...Object.values(GameEventType)];
  expect(new Set(texts).size).toBe(texts.length);
});
