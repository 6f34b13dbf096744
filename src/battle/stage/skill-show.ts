import { BattleSide } from '@/data/index.ts';
import { current } from '@/framework/host-bridge.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loadPrefab } from '@/platform/scene3d/index.ts';
import type { StagedPet } from './staged-pet.ts';

/** Effects are drawn for pets of the front rows. */
export const FRONT_SIZE = 0.7;

/** A table's effect may name one for each side: "own|other". */
function effectFor(side: BattleSide, spec: string): string {
  const names = spec.split('|');
  return names[names.length === 2 && side === BattleSide.对方 ? 1 : 0]!;
}

/** Plays an effect over a pet, or over a whole side. Hosts of mini games show sheets in place of particles. */
export function playSkillEffect(pet: StagedPet, spec: string, seconds: number, point: string, overSide = false): void {
  if (!spec || !pet.avatar?.isInit || !pet.field) return;
  const name = effectFor(pet.side, spec), { isApp, isTest } = current.bridge;
  if (!isApp && !isTest) return pet.playSheet(pet.skillEffect!, name, point, [2, 1.5], 2);
  const effect = loadPrefab(UrlConst.getSkillEffectUrl(name));
  if (!effect) return console.log('特效为空', name);
  const { scene } = pet.field;
  const holder = overSide ? scene.child(pet.side === BattleSide.正方 ? 'FullEffect1' : 'FullEffect2')! : pet.avatar.root!;
  holder.add(effect);
  if (!overSide) effect.localScale.multiplyScalar(pet.avatar.scale / FRONT_SIZE);
  pet.effects.add(effect, seconds * 1000 || 1000);
}
