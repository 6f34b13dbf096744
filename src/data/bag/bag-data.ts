import { type Item, type Pet, RewardItem, type S2C_ItemList, type S2C_Pet, type S2C_PetList } from '@proto';
import { AvatarSubClassify, PropSubClassify } from '@/config/enums.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getEquipment2Pet } from '@/config/queries/pets/equipment.ts';
import { getItemInfo } from '@/config/queries/items.ts';
import { getPetStudyMoveSort, getStudyInfoByStudmid } from '@/config/queries/pets/skills.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { BagPets } from './bag-pets.ts';
import { PetChange } from '../enums.ts';
import { BagPet, BaseItem, Cultivate, Equipment, NotInBag, otherItem, Pieces, Prop, Study } from './items.ts';
import { gameData } from '../root.ts';

/** Class of a bag entry. Key: kind of item. Pets are missing, because they arrive in messages of their own. */
const ENTRY_CLASSES: Partial<Record<number, new () => BaseItem>> = {
  [ItemClassify.NOTINBAG]: NotInBag,
  [ItemClassify.PROP]: Prop,
  [ItemClassify.STUDY]: Study,
  [ItemClassify.EQUIPMENT]: Equipment,
  [ItemClassify.PIECES]: Pieces,
  [ItemClassify.OTHER]: otherItem,
  [ItemClassify.CULTIVATE]: Cultivate,
};
const BALL_IDS = [ItemId.精灵球, ItemId.超级球, 201003, ItemId.大师球];
const PP_ITEM_IDS = [204005, 204006];

/** Everything that the player owns, one list for each kind of item. Currencies are entries too; their guid is their item id. */
export class BagData extends BagPets {
  readonly studyData: Study[] = [];
  readonly equipData: Equipment[] = [];
  readonly propData: Prop[] = [];
  readonly piecesData: Pieces[] = [];
  readonly cultivateData: Cultivate[] = [];
  readonly notInBagData: NotInBag[] = [];
  readonly otherItemData: otherItem[] = [];
  readonly itemMap = new Map<number, BaseItem[]>([
    [ItemClassify.PET, this.petsData],
    [ItemClassify.STUDY, this.studyData],
    [ItemClassify.EQUIPMENT, this.equipData],
    [ItemClassify.PROP, this.propData],
    [ItemClassify.PIECES, this.piecesData],
    [ItemClassify.CULTIVATE, this.cultivateData],
    [ItemClassify.NOTINBAG, this.notInBagData],
    [ItemClassify.OTHER, this.otherItemData],
  ]);

  /** Adds the pets to those that the bag has: servers may send them in several messages, or some of them again. */
  initPetsData({ PetList }: S2C_PetList): void {
    for (const pet of PetList) this.insertPet(pet);
    ListenerMgr.inst.event(GameEventType.Bag_petInfoChange, -1);
  }

  updatePetInfom({ Status, PetInfo }: S2C_Pet): void {
    if (!PetInfo) return;
    if (Status === PetChange.gone) this.removePet(PetInfo);
    else if (Status === PetChange.added || Status === PetChange.changed) this.insertPet(PetInfo);
    ListenerMgr.inst.event(GameEventType.Bag_petInfoChange, PetInfo.ConfigId);
  }

  /** Adds the pet or replaces its old record. Raises no event. */
  insertPet(pet: Pet): void {
    upsert(this.petsData, new BagPet().init(pet));
  }
  removePet({ Guid }: Pick<Pet, 'Guid'>): void {
    removeByGuid(this.petsData, Guid);
  }
  /** Like `removePet`, but raises an event. */
  deletePetByGuid(guid: string): void {
    removeByGuid(this.petsData, guid);
    ListenerMgr.inst.event(GameEventType.Bag_petInfoChange);
  }
  setLock(pet: BagPet, lock: number): void {
    pet.info.Lock = lock;
    ListenerMgr.inst.event(GameEventType.Bag_petInfoChange, pet.id);
  }

  /** Applies changes to the bag: adds, replaces or, with a count of 0, removes each item of the list. All other items stay. */
  InitItems({ BagItemList }: S2C_ItemList): void {
    const changed = new Set<number>();
    for (const item of BagItemList) {
      if (!item.Count) this.removeItem(item.Id, item.Guid);
      else if (!this.storeItem(item)) continue;
      changed.add(item.Id);
    }
    for (const id of changed) ListenerMgr.inst.event(GameEventType.Bag_item, id);
  }

  insertItem(item: Item): void {
    if (this.storeItem(item)) ListenerMgr.inst.event(GameEventType.Bag_item, item.Id);
  }
  private storeItem(item: Item): boolean {
    const EntryClass = ENTRY_CLASSES[getItemInfo(item.Id)?.Classify ?? -1];
    if (!EntryClass) return false;
    const view = new EntryClass();
    view.initByItem(item);
    upsert(this.itemMap.get(view.itemType)!, view);
    return true;
  }
  /** Like `removeItem`, but raises an event. */
  deleteItem({ Id, Guid }: Pick<Item, 'Id' | 'Guid'>): void {
    this.removeItem(Id, Guid);
    ListenerMgr.inst.event(GameEventType.Bag_item, Id);
  }
  removeItem(id: number, guid: string): void {
    removeByGuid(this.getItemsOfSameKind(id), guid);
  }

  getItemAmount(id: number, filter?: (entry: BaseItem) => boolean): number {
    let sum = 0;
    for (const entry of this.getItemsOfSameKind(id)) if (entry.id === id && (!filter || filter(entry))) sum += entry.count;
    return sum;
  }
  getKeyNumByType(id: number): number {
    return this.getItemAmount(id);
  }
  getItemsById(id: number): BaseItem[] {
    return this.getItemsOfSameKind(id).filter((entry) => entry.id === id);
  }
  /** Returns the first entry of an item. If the player has none: a new entry of count 0, or null for pets and unknown items. */
  getItemInfo(id: number): BaseItem | null {
    const held = this.getItemsOfSameKind(id).find((entry) => entry.id === id);
    if (held) return held;
    const row = getItemInfo(id);
    if (!row || row.Classify === ItemClassify.PET) return null;
    const none = new BaseItem();
    none.simpleInit(id, 0);
    return none;
  }
  getItemByGuid(guid: string, kind: number): BaseItem | null {
    return this.itemMap.get(kind)?.find((entry) => entry.guidS === guid) ?? null;
  }

  getSameTypeItems(kind: number, subClassify: number): BaseItem[] {
    return (this.itemMap.get(kind) ?? []).filter((entry) => entry.subClassify === subClassify);
  }
  getSeeds = () => this.getSameTypeItems(ItemClassify.PROP, PropSubClassify.SEED);
  getFrames = () => this.getSameTypeItems(ItemClassify.NOTINBAG, AvatarSubClassify.头像框);
  /** Avatars that show a person. Those that show a pet are in `getPetIcon`. */
  getRoleIcon = () => this.getSameTypeItems(ItemClassify.NOTINBAG, AvatarSubClassify.角色头像);
  getPetIcon = () => this.getSameTypeItems(ItemClassify.NOTINBAG, AvatarSubClassify.精灵头像);

  /** Held items that add uses to a skill. */
  getPPItem(): CostEntry[] {
    return this.getAmounts(PP_ITEM_IDS).filter((entry) => entry.num > 0);
  }
  get balls(): RewardItem[] {
    return BALL_IDS.map((id) => RewardItem.create({ ItemId: id, ItemNum: this.getItemAmount(id) }));
  }

  /** Every learning machine that the species can use, with the held amounts. */
  getRestStudy(species: number): CostEntry[] {
    return this.getAmounts(getPetStudyMoveSort(species).filter((machine) => machine > 0));
  }
  /** The held learning machines that the species can use. */
  getSimpleStudy(species: number): CostEntry[] {
    const usable = new Set(getPetStudyMoveSort(species));
    return this.studyData.filter((s) => usable.has(s.id) && getStudyInfoByStudmid(s.id)).map(({ id, count }) => ({ id, num: count }));
  }

  getEquipAble(species: number): Equipment[] {
    return this.equipData.filter((equip) => {
      const wearers = getEquipment2Pet(equip.id);
      return !wearers?.length || wearers.includes(species);
    });
  }
  /** Equipment that the species may wear and that no pet wears. */
  getEmptyEquipAble(species: number): Equipment[] {
    return this.getEquipAble(species).filter((equip) => !equip.isArm && getEquipment2Pet(equip.id));
  }

  getBagSpaceLimit(kind: number): number {
    return gameData().playerData.getVariable(PlayerVariableId.背包格数 + kind);
  }
  getBagSpaceInfo(kind: number): string {
    return `${this.countUsedCells(kind)}/${this.getBagSpaceLimit(kind)}`;
  }
  /** Number of free cells; below 0 when the bag holds more than its limit. */
  getEmptyGridNum(kind: number): number {
    return this.getBagSpaceLimit(kind) - this.countUsedCells(kind);
  }

  private countUsedCells(kind: number): number {
    return this.itemMap.get(kind)?.length ?? 0;
  }
  private getItemsOfSameKind(id: number): BaseItem[] {
    return this.itemMap.get(getItemInfo(id)?.Classify ?? -1) ?? [];
  }
  private getAmounts(ids: readonly number[]): CostEntry[] {
    return ids.map((id) => ({ id, num: this.getItemAmount(id) }));
  }
}

/** Replaces the entry with the same guid, or appends it. */
function upsert<T extends BaseItem>(list: T[], entry: T): void {
  const at = list.findIndex((held) => held.guidS === entry.guidS);
  if (at < 0) list.push(entry);
  else list[at] = entry;
}

function removeByGuid(list: BaseItem[], guid: string): void {
  const at = list.findIndex((held) => held.guidS === guid);
  if (at >= 0) list.splice(at, 1);
}
