/*
 * Gives other code one place to import the generated message types from, together with the codec's
 * public types and `typeOf`.
 */
import type * as schema from '../src/gen/proto.ts';
import type { MessageType } from './codec.ts';

export * from '../src/gen/proto.ts';
export { typeOf, type Init, type MessageType } from './codec.ts';

type Schema = typeof schema;
/** The message of that name. */
export type MessageOf<Name> = Name extends keyof Schema ? (Schema[Name] extends MessageType<infer T> ? T : never) : never;
