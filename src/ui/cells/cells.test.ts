/*
 * Fills cells from the sample world and reads the result back from their controllers and named
 * parts. Several tests use one cell or line twice, since lists reuse them and whatever a fill
 * doesn't reset stays visible; the fill that leaves something behind comes first. One test places
 * no cell and looks up pictures instead. The setup runs once, so shared state that a test changes
 * reaches the later ones.
 */
import { beforeAll, expect, test } from 'vitest';
import { BattleInitPet, Pet } from '@proto';
import { GetItemTable } from '@/config/tables/index.ts';
import { getPetIconUrl, getPetMiniUrl, getPropIconUrl } from '@/config/queries/icons.ts';
import { BagPet, BaseItem } from '@/data/bag/items.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts, type UIComponent, UIPackage } from '@/platform/ui/index.ts';
import type { VT_通用_道具及描述 } from '../common/item-intro.ts';
import { place, sampleWorld } from '../fixture.ts';
import { init } from '../init.ts';
import { RedPointConst } from '../red-point-keys.ts';
import { registerRedPoints } from '../red-points.ts';
import type { VT_背包_学习机, VT_背包_碎片 } from './bag-cells.ts';
import type { VT_背包_道具 } from './item-cell.ts';
import type { VT_背包_精灵 } from './pet-cell.ts';
import type { VT_通用_特性 } from './skill-lines.ts';

const [CANDY, FRAME] = [204007, 871001];

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'kivaicon', 'petsprites');
  init();
});
/**
 * Names of the controllers that have left their first page, which is how a cell shows a mark.
 * `ctrl_rarity` is left out because a filled cell uses it for the rarity itself.
 */
const marks = (cell: UIComponent) => cell.controllers.filter((c) => c.selectedIndex > 0 && c.name !== 'ctrl_rarity').map((c) => c.name).sort();

test('a reused pet cell shows no marks of the pet before', () => {
  // The check reports 1 whatever pet it is asked about, so a refilled cell can't lose its dot just
  // because the other pet has none.
  registerRedPoints({ [RedPointConst.BAG_KIVARON_FOSTER]: () => 1 });
  const growth = { Index: 4, Hp: 999 };
  const record = Pet.create({ ConfigId: 101001, Rarity: 3, Level: 9, Star: 13, Shiny: 1, Lock: 1, Propertys: [growth] });
  const other = Pet.create({ ConfigId: 101005, Rarity: 3, Level: 2, Star: 7 });
  const cell = place<VT_背包_精灵>('通用/通用_精灵道具对象');
  const fight = BattleInitPet.create({ PetData: record, BattleBaseProperty: { Hp: 50 }, BattleTempProperty: { Hp: 20 } });
  // Tries both ways to fill a cell. Each round first switches the marks on again, so the second
  // refill has as much to reset as the first.
  for (const refill of [() => cell.initByIpet(other), () => cell.init(new BagPet().init(other), true, false)]) {
    cell.init(new BagPet().initByTeamPet(fight), true, true, true, true).showHp().showBattle(true);
    cell.showHighLight();
    cell.set3State('unTouchable');
    expect(marks(cell)).toEqual(['good', 'highLightSelect', 'red', 'select', 'select02', 'shiny', 'showBattle', 'showHP', 'showOther']);
    refill();
    expect([marks(cell), cell.touchable, cell.tooltipText]).toEqual([[], true, '101005']);
  }
  expect(parts(cell, '通用/通用_精灵道具对象').list_start.children.map((star) => star.address)).toEqual(['ui://通用/星级_盈_小_紫']);
});

test('pieces are marked with a red dot once there are enough for a whole item', () => {
  const cell = place<VT_背包_碎片>('通用/通用_icon_碎片');
  const show = (count: number) => {
    const entry = new BaseItem();
    entry.simpleInit(204101, count);
    cell.Init(entry);
    return [parts(cell, '通用/通用_icon_碎片').bar.title, cell.getController('red')!.selectedIndex];
  };
  // The full count comes first, so the second call has to clear the dot: 50 >= 50 gives page 1, 49
  // >= 50 gives page 0. The titles also show that 50 was read from the merge table, as the
  // fallback would give 50/999.
  expect([show(50), show(49)]).toEqual([['50/50', 1], ['49/50', 0]]);
});

test('a cell that showed a learning machine drops its label and slots for the next item', () => {
  const cell = place<VT_背包_学习机>('通用/通用_icon_学习机');
  const machine = parts(cell, '通用/通用_icon_学习机');
  cell.initByICost({ id: 302012, num: 0 }, 1);
  expect([cell.getController('showLabel')!.selectedPage, machine.com_icon.title]).toEqual(['true', '']);
  expect(machine.list_slot.numItems).toBe(2);
  cell.InitRest(1, '金币');
  expect([marks(cell).includes('showLabel'), machine.list_slot.numItems, cell.title]).toEqual([false, 0, '金币']);
});

test('a reused item cell that was empty shows the next item', () => {
  const cell = place<VT_背包_道具>('通用/通用_icon_道具');
  cell.setEmpty();
  cell.initByIdNum(CANDY, 5);
  expect(marks(cell)).toEqual([]);
});

test('a reused trait line calls only the click handler of the trait it shows now', () => {
  const line = place<VT_通用_特性>('通用/通用_VT_特性');
  const { equip } = parts(line, '通用/通用_VT_特性');
  const worn: number[] = [];
  for (const trait of [104001, 104002]) {
    line.init(trait, 0);
    equip.onClick(null, () => worn.push(trait));
  }
  // A handler kept from the first trait would make `worn` [104001, 104002].
  equip.click();
  expect(worn).toEqual([104002]);
});

test('the review edition has a picture for every item that it replaces', () => {
  const review = CopyrightMgr.getInstance();
  review.isCopyright = true;
  const changed = GetItemTable().all().filter(({ Id }) => review.copyright(Id) !== Id);
  const pictures = changed.flatMap(({ Id, Classify }) => (Classify === ItemClassify.PET ? [getPetIconUrl(Id), getPetMiniUrl(Id)] : getPropIconUrl(Id)));
  // The manager is shared, so the flag goes back before the checks: a failed one would otherwise
  // leave it on for later tests. The addresses above are collected while it is still set.
  review.isCopyright = false;
  // If nothing were replaced, the next check would pass without looking at a picture.
  expect(changed.length).toBeGreaterThan(0);
  expect(pictures.filter((url) => !UIPackage.itemExists(url))).toEqual([]);
});

test('only an item with a known source shows the button that leads there', () => {
  const item = place<VT_通用_道具及描述>('通用/通用_vt_道具及描述');
  const leads = [CANDY, FRAME].map((id) => {
    item.initById(id);
    return parts(item, '通用/通用_vt_道具及描述').way.visible;
  });
  expect(leads).toEqual([true, false]);
});
