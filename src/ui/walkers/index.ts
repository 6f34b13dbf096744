export { HangupActorState, HangupPlayer, MOST_FOLLOWERS } from './hangup-player.ts';
export { LONGEST_FRAME } from './stepper.ts';
