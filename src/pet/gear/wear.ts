import { C2S_PetEquip, S2C_PetEquip } from '@proto';
import { data, type Equipment } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { parts } from '@/platform/ui/index.ts';
import type { VT_背包_装备 } from '@/ui/cells/equipment-cell.ts';
import type { BaseUI } from '@/ui/index.ts';
import { sendPetRequest } from '../grow/request.ts';

/** Returns the piece's current object: every update from the server replaces it. */
export const findPiece = (guid: string): Equipment | null => data().bagData.getItemByGuid(guid, ItemClassify.EQUIPMENT) as Equipment | null;

/** Shows a piece in a list of choices, without its red dot. */
export function showPiece(cell: VT_背包_装备, piece: Equipment): void {
  cell.Init(piece);
  parts(cell, '通用/通用_icon_装备').ctrl.red.setPage(0);
}

export function equipPiece(window: BaseUI, PetGuid: string, EquipGuid: string, done?: () => void): void {
  sendPetRequest(window, C2S_PetEquip.create({ PetGuid, EquipGuid, Status: 1 }), S2C_PetEquip, done);
}
export function unequipPiece(window: BaseUI, { usePetguid, guidS }: Pick<Equipment, 'usePetguid' | 'guidS'>, done?: () => void): void {
  sendPetRequest(window, C2S_PetEquip.create({ PetGuid: usePetguid, EquipGuid: guidS, Status: 0 }), S2C_PetEquip, done);
}
