import { windows } from '@/framework/higher-layers.ts';
import { playerState, type OwnedPet, type PetMode } from '../higher-layers.ts';

const PET_MODE_TIPS: [PetMode, tip: string][] = [
  ['battle', '精灵在出战'],
  ['league', '精灵在PVP联赛'],
  ['legion', '精灵在军团夺宝'],
  ['teamUp', '精灵在组对战'],
  ['treasure', '精灵在寻宝队'],
];

/** Guids of all pets that a play mode uses, as far as the server has sent them. */
export const getBusyPetGuids = (): string[] => PET_MODE_TIPS.flatMap(([mode]) => playerState.petsIn(mode) ?? []);

/** Returns the tip that says why a pet can't be released or used up: null when it can be, empty while that isn't known yet. */
function getBusyTip({ info, guidS }: OwnedPet): string | null {
  if (info.IsBorn) return '出生精灵';
  if (info.Lock) return '精灵已上锁';
  if (info.IsGymDefend) return '精灵在道馆中';
  let unknown = false;
  for (const [mode, tip] of PET_MODE_TIPS) {
    const pets = playerState.petsIn(mode);
    if (pets?.includes(guidS)) return tip;
    unknown ||= !pets;
  }
  // Releasing a pet can't be undone, so it isn't allowed until all lists are known.
  return unknown ? '' : null;
}

/** Whether a pet may be released or used as material. */
export function enableDecompose(pet: OwnedPet, tip = false): boolean {
  const found = getBusyTip(pet);
  if (found === null) return true;
  if (tip && found) windows.showTip(found);
  else if (tip) requestEnableDecomposeInfo();
  return false;
}

/** Requests the lists that `enableDecompose` needs, as far as they are missing. */
export const requestEnableDecomposeInfo = (): void => playerState.requestPetsIn();
