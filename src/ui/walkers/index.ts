export { HangupActorState, HangupPlayer, MAX_FOLLOWERS } from './hangup-player.ts';
export { MAX_FRAME_SECONDS } from './stepper.ts';
