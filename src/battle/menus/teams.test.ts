/*
 * Tests the team editor, its variant with a friend's pet and the chooser for such pets through
 * their windows, with a mocked server where one is needed. `edit` opens the editor and returns the
 * player's actions as functions. The world is set up once for all tests and only the windows are
 * closed after each, so data that a test stores stays there for the next ones.
 */
import { Pet, BaseProperty, FriendHelpPet, Player, S2C_Player } from '@proto';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { BagPet, data, FormationType } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { mockServer } from '@/net/fixture.ts';
import { closeAllUI, getUI, showUI } from '@/ui/index.ts';
import { bindSharedComponents } from '@/ui/windows/bindings.ts';
import { receive, sampleWorld } from '@/ui/fixture.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { init } from './init.ts';
import { UI_选择好友协战精灵 } from './help-chooser.ts';
import type { Extension_出战阵容带协战 } from './team-with-helper.ts';
import { UI_我的阵容防守, UI_我的阵容协战 } from './team-editor.ts';

const tip = vi.fn();
/** The player's pets, strongest first. */
const pets = [...'ABCDEF'].map((Guid, i) => new BagPet().init(Pet.create({ Guid, ConfigId: 101001, Rarity: 3, Level: 1, Propertys: [BaseProperty.create({ Index: 0, Atk: 100 - i })] })));
const [a, b, c, d] = pets as [BagPet, BagPet, BagPet, BagPet];

beforeAll(async () => {
  await sampleWorld('comm');
  for (const begin of [initData, bindSharedComponents, init]) begin();
  UIMgr.add({ showListTip: tip });
  data().playerData.info = S2C_Player.create({ Player: Player.create({ Level: 1 }) });
});
afterEach(() => closeAllUI(true));

/** Opens the editor for a player of level 1, who has three unlocked slots. */
function edit(team: BagPet[], canEmpty = false) {
  const saved = vi.fn(), { ui } = showUI(UI_我的阵容防守, FormationType.PVP竞技场攻击, team, pets, false, canEmpty, saved);
  // `tap` and `leave` call the callbacks of the lists directly, without a click. `leave` takes a
  // place counted from 0.
  return { saved, fill: () => ui.allup.click(), save: () => ui.save.click(), tap: (pet: BagPet) => ui.bag.onClickPetCallBack!(pet), leave: (place: number) => ui.chuzhan.onClickPetCallBack!(null as never, place) };
}

test('a pet added to a team takes the first free slot, and the other pets keep theirs', () => {
  const given = [a, b, c], { saved, leave, tap, save } = edit(given);
  tap(d);
  expect(tip).toHaveBeenLastCalledWith('阵容已经达到最大数');
  // Place 1 is the second slot, that of B. D therefore has to land between A and C, not at the
  // end.
  leave(1);
  tap(d);
  save();
  expect(saved).toHaveBeenCalledWith(['A', 'D', 'C']);
  // The editor must not change the array it was given, and saving closes its window.
  expect([given, getUI(UI_我的阵容防守)]).toEqual([[a, b, c], null]);
});

test("auto-fill puts the strongest pets into the unlocked slots, and an empty team can't be saved", () => {
  const { saved, fill, tap, save } = edit([d]);
  // D is already in the team, so this tap takes it out and leaves the team empty.
  tap(d);
  save();
  expect(tip).toHaveBeenLastCalledWith('阵容至少保留一位');
  fill();
  save();
  // One call in total: the refused save above must not have reached the callback. A, B and C have
  // the attack values 100, 99 and 98.
  expect(saved.mock.calls).toEqual([[['A', 'B', 'C']]]);
});

test("a saved team counts even if a change of scene closes its window before the server's response", () => {
  let respond = () => {};
  // Keeps the answer back, so that the test can send it after the window is closed.
  mockServer((_, answer) => (respond = answer));
  showUI(UI_我的阵容协战, FormationType.玩家挂机, [b], pets).ui.save.click();
  closeAllUI();
  respond();
  expect(data().playerData.teamGuids).toEqual(['B']);
});

test("a friend's pet that the server refuses is removed from the team window too", () => {
  data().helpPetData.helpPet = FriendHelpPet.create({ PlayerId: '7', HelpPet: a.info });
  const { ui } = showUI(UI_我的阵容协战, FormationType.玩家挂机, [b], pets), strip = ui.chuzhan as Extension_出战阵容带协战;
  expect(strip.helpPet).not.toBeNull();
  mockServer((_, answer) => answer({ Code: -65 }));
  receive(() => ui.save.click());
  // The strip holds its own reference to the pet besides the stored one, so both have to be
  // cleared.
  expect([strip.helpPet, data().helpPetData.helpPet]).toEqual([null, null]);
});

test("a friend's pet that has helped today isn't offered again until midnight", () => {
  // Pets A and B belong to the players '0' and '1'. The list of used helpers contains the pet's
  // id, not the player's, so B is left.
  mockServer((_, answer) => answer({ HelpPetList: [a, b].map(({ info: HelpPet }, i) => ({ PlayerId: String(i), HelpPet })), TodayUseHelpPetIdList: ['A'] }));
  data().helpPetData.getFriendHelpData();
  const chosen = vi.fn(), { list_items } = showUI(UI_选择好友协战精灵, FormationType.玩家挂机, chosen).ui;
  expect(list_items.children.map(({ info }) => info!.HelpPet!.Guid)).toEqual(['B']);
  // The chooser is still open here: the reset has to bring A back into the list that is already
  // shown.
  receive(() => data().friendData.resetFriendData());
  expect(list_items.children).toHaveLength(2);
});
