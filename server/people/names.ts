import { getNameWidth } from '@/config/queries/formats.ts';
import { SensorMgr } from '@/config/sensor-mgr.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { World } from '../world.ts';

const MIN_NAME_WIDTH = 2;
const MAX_NAME_WIDTH = 12;

/** Returns the name that a player gets for the requested one, or an error code if it isn't allowed. */
export function validateName(world: World, wish: string): string | number {
  // Removes invisible characters: they could make a name look empty or reverse the text around it.
  const name = wish.replace(/[\s\p{C}]/gu, ''), width = getNameWidth(name);
  if (width < MIN_NAME_WIDTH) return ErrorCode.Err_Name_Min;
  if (width > MAX_NAME_WIDTH) return ErrorCode.Err_Name_Max;
  if (!SensorMgr.getInstance().IsValid(name)) return ErrorCode.Err_Context;
  return Object.values(world.state.characters).some((c) => c.player.Name === name) ? ErrorCode.Err_Name_Repeat : name;
}
