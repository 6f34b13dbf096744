import { nameWidth } from '@/config/queries/formats.ts';
import { SensorMgr } from '@/config/sensor-mgr.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { World } from '../world.ts';

const NARROWEST = 2;
const WIDEST = 12;

/** Returns the name that a player gets for the requested one, or an error code if it isn't allowed. */
export function nameFrom(world: World, wish: string): string | number {
  // Removes invisible characters: they could make a name look empty or reverse the text around it.
  const name = wish.replace(/[\s\p{C}]/gu, ''), width = nameWidth(name);
  if (width < NARROWEST) return ErrorCode.Err_Name_Min;
  if (width > WIDEST) return ErrorCode.Err_Name_Max;
  if (!SensorMgr.getInstance().IsValid(name)) return ErrorCode.Err_Context;
  return Object.values(world.state.characters).some((c) => c.player.Name === name) ? ErrorCode.Err_Name_Repeat : name;
}
