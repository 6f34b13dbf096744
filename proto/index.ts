export * from '../src/gen/proto.ts';
export { typeOf, type Init, type MessageType } from './codec.ts';
