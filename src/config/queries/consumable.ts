import { windows } from '@/framework/above.ts';
import { playerState, type OwnedPet, type PetMode } from '../above.ts';

const MODES: [PetMode, tip: string][] = [
  ['battle', '精灵在出战'],
  ['league', '精灵在PVP联赛'],
  ['legion', '精灵在军团夺宝'],
  ['teamUp', '精灵在组对战'],
  ['treasure', '精灵在寻宝队'],
];

/** Who is needed in one of them, as far as that is known. */
export const getBusyPets = (): string[] => MODES.flatMap(([mode]) => playerState.petsIn(mode) ?? []);

/** What keeps a pet from being released or used up; empty while that isn't known yet, null when nothing does. */
function obstacle({ info, guidS }: OwnedPet): string | null {
  if (info.IsBorn) return '出生精灵';
  if (info.Lock) return '精灵已上锁';
  if (info.IsGymDefend) return '精灵在道馆中';
  let unknown = false;
  for (const [mode, tip] of MODES) {
    const pets = playerState.petsIn(mode);
    if (pets?.includes(guidS)) return tip;
    unknown ||= !pets;
  }
  // It can't be undone: a pet that may be defending somewhere is kept.
  return unknown ? '' : null;
}

/** Whether a pet may be released or used as material. */
export function enableDecompose(pet: OwnedPet, tip = false): boolean {
  const found = obstacle(pet);
  if (found === null) return true;
  if (tip && found) windows.showTip(found);
  else if (tip) requestEnableDecomposeInfo();
  return false;
}

/** Asks for the line-ups that `enableDecompose` reads, as far as they are missing. */
export const requestEnableDecomposeInfo = (): void => playerState.requestPetsIn();
