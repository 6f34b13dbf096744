import { ListenerMgr } from '../src/framework/events.ts';

/**
 * Reports windows that store something in the `done` of `ask`, where it would be lost if the window had closed before the answer. It belongs into
 * `keep`. A window stores something if an event of the player's data is raised while the window gets the answer.
 */
const { event } = ListenerMgr.prototype;
let window: string | undefined;
ListenerMgr.prototype.event = function raise(this: ListenerMgr, name: string, ...values: unknown[]) {
  const before = window;
  if (name.startsWith('Ask:')) window = this.registrations.find((one) => one.startsWith(`${name} by `))?.match(/ by ((UI_|\P{ASCII}).*)/u)?.[1];
  else if (window && new Error(name).stack!.split('\n')[2]!.includes('/src/data/')) throw new Error(`${window} must change the player's data in \`keep\` of \`ask\`, not in \`done\`: "${name}"`);
  try {
    Reflect.apply(event, this, [name, ...values]);
  } finally {
    window = before;
  }
};
