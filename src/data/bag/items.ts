import type { BattleInitPet, Item, Pet, Skill } from '@proto';
import { calculateCombatPower } from '@/config/formula.ts';
import { PetPropertyIndex, PetPropertyType, StatDisplayOrder } from '@/config/enums.ts';
import { getEquipmentInfo } from '@/config/queries/pets/equipment.ts';
import { getItemInfo, getRarity } from '@/config/queries/items.ts';
import { getPetInfo } from '@/config/queries/pets/pets.ts';
import { ItemClassify } from '@/framework/constants.ts';

/** One entry of the bag as windows read it: what the server sent, joined with the item's table row. */
export class BaseItem {
  guidS = '';
  id = 0;
  name = '';
  count = 0;
  rarity = 0;
  iconId = 0;
  subType: number | undefined;
  itemType: ItemClassify = ItemClassify.NOTINBAG;
  /** Guid of the pet that wears or uses the item. */
  usePetId = '';
  /** Whether the player hasn't looked at the item yet. */
  isNew = false;

  initByPet(pet: Pet): void {
    const row = getItemInfo(pet.ConfigId);
    this.id = pet.ConfigId;
    this.guidS = pet.Guid;
    this.name = row?.Name ?? '';
    this.subType = row?.SubType;
    this.rarity = pet.Rarity;
  }

  initByItem(item: Item): void {
    this.simpleInit(item.Id, item.Count);
    this.guidS = item.Guid;
    this.usePetId = item.UsePetId;
  }

  simpleInit(id: number, count: number): void {
    const row = getItemInfo(id);
    this.id = id;
    this.count = count;
    this.name = row?.Name ?? '';
    this.iconId = row?.Icon ?? 0;
    this.rarity = row?.Rarity ?? 0;
    this.subType = row?.SubType;
    if (row) this.itemType = row.Classify as ItemClassify;
  }

  setNew(flag: number): void {
    this.isNew = flag !== 0;
  }

  get getRarityName(): string {
    return getRarity(this.id);
  }
  get subClassify(): number | undefined {
    return getItemInfo(this.id)?.SubClassify;
  }
  get giftType(): number | undefined {
    return getItemInfo(this.id)?.BagType;
  }
}

/** Entries that are marked as new until the player has looked at them. */
class ItemWithNewMark extends BaseItem {
  override initByItem(item: Item): void {
    super.initByItem(item);
    this.setNew(item.IsNew);
  }
}

export class otherItem extends ItemWithNewMark {
  override itemType: ItemClassify = ItemClassify.OTHER;
}
export class Prop extends ItemWithNewMark {
  override itemType: ItemClassify = ItemClassify.PROP;
}
export class Cultivate extends Prop {
  override itemType: ItemClassify = ItemClassify.CULTIVATE;
}
export class Pieces extends Prop {
  override itemType: ItemClassify = ItemClassify.PIECES;
}
/** A learning machine, which teaches pets a skill. */
export class Study extends Prop {
  override itemType: ItemClassify = ItemClassify.STUDY;
}
/** Avatars and frames. They are never marked as new. */
export class NotInBag extends BaseItem {}

export class Equipment extends ItemWithNewMark {
  override itemType: ItemClassify = ItemClassify.EQUIPMENT;
  level = 0;
  usePetguid = '';
  /** Whether a pet wears the equipment. */
  isArm = false;
  star = 0;
  quality = 0;
  isShiny = false;

  override initByItem(item: Item): void {
    super.initByItem(item);
    this.level = item.Level;
    this.usePetguid = item.UsePetId;
    this.star = item.Star;
    this.quality = item.Quality;
    this.isArm = !!item.UsePetId && item.UsePetId !== '0';
    this.isShiny = getEquipmentInfo(item.Id)?.IsShinyEquip === 1;
  }
}

/** Order of the stat hexagon. */
const HEXAGON_STATS = Object.keys(PetPropertyType) as (keyof typeof PetPropertyType)[];

/** An owned pet, or a pet that some message shows. */
export class BagPet extends BaseItem {
  override itemType: ItemClassify = ItemClassify.PET;
  info: Pet;
  /** Combat power. */
  battle = 0;
  /** Set for pets of a battle team only. */
  battlePetInfo: BattleInitPet | null = null;
  iconPackagename = '精灵头像';

  init(pet: Pet): this {
    this.initByPet(pet);
    this.count = 1;
    this.info = pet;
    this.refreshBattle();
    return this;
  }

  initByTeamPet(pet: BattleInitPet): this {
    this.init(pet.PetData!);
    this.battlePetInfo = pet;
    return this;
  }

  getPropertyByType(index: PetPropertyIndex) {
    return this.info.Propertys.find((row) => (row.Index || 0) === index) ?? null;
  }
  /** Values in the order Hp, Atk, Def, MAtk, MDef, Speed. */
  getPropertyArr01(index: PetPropertyIndex): number[] {
    const row = this.getPropertyByType(index);
    return row ? StatDisplayOrder.map((stat) => row[stat]) : [];
  }
  /** Values in the order Hp, Atk, MAtk, Speed, Def, MDef. */
  getPropertyArr02(index: PetPropertyIndex): number[] {
    const row = this.getPropertyByType(index);
    return row ? HEXAGON_STATS.map((stat) => row[stat]) : [];
  }
  getBaseHP(): number {
    return this.getPropertyByType(PetPropertyIndex.level)?.Hp ?? 0;
  }

  /** Computes the combat power again. */
  refreshBattle(): void {
    const stats = this.getPropertyByType(PetPropertyIndex.level);
    if (stats) this.battle = calculateCombatPower(stats);
  }
  get getBattle(): number {
    return this.battle;
  }
  /** Combat power with the stats that the pet carries from one battle to the next, but with full health. */
  get getTempBattleFight(): number {
    const stats = this.battlePetInfo?.BattleTempProperty;
    return stats ? calculateCombatPower({ ...stats, Hp: this.getBaseHP() }) : 0;
  }

  /** Returns 1 for the active feature, 0 for one that is learned but inactive, 2 for one that isn't learned. */
  getFeatureState(feature: number): 0 | 1 | 2 {
    if (this.info.Features === feature) return 1;
    return this.info.FeaturesList.includes(feature) ? 0 : 2;
  }
  setSkillPP(skill: number, pp: number): void {
    const known = this.info.PetSkill.find((s) => s.SkillId === skill);
    if (known) known.PP = pp;
  }
  updateSkillData(skill: Skill, level: number, power: number, totalExp: number): void {
    Object.assign(skill, { CurLevel: level, RealPower: power, TotalExp: totalExp } satisfies Partial<Skill>);
  }

  get getBackIconUrl(): string {
    return `ui://${this.iconPackagename}/${getPetInfo(this.id)?.Model_back ?? ''}`;
  }
}
