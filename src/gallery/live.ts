/*
 * Puts sample data into UI components through their own methods, shared presenters or the hooks of
 * a window class. `initLivePreview` has to finish first, since the fillers count on the tables,
 * the bound classes and the sample player it sets up. After that, `fillLivePreview` picks a filler
 * by the component's address and passes it an index. The create functions derive pets, players and
 * items from this index with remainders and multiples, so the same index gives the same sample and
 * neighbours differ.
 */
import { BattleInitPet, FriendBaseInfo, FriendInfo, GlobalRankPlayerInfo, Pet, Player, PlayerMapImage, S2C_CheckPlayerInfo } from '@proto';
import { playerState } from '@/config/higher-layers.ts';
import { getRarityId } from '@/config/queries/items.ts';
import { getRoleMode } from '@/config/queries/modes/modes.ts';
import { getPetTypeId } from '@/config/queries/pets/pets.ts';
import { getSKillInfo } from '@/config/queries/pets/skills.ts';
import { tableSource } from '@/config/table.ts';
import * as configTables from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { BagPet, BaseItem } from '@/data/bag/items.ts';
import { tables } from '@/framework/higher-layers.ts';
import { CommScene } from '@/framework/scenes/comm-scene.ts';
import { getConfigJson } from '@/framework/resources/config-json.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import type { UIButton, UIObject, UiViews } from '@/platform/ui/index.ts';
import { UI_好友_查看他人信息 } from '@/social/card.ts';
import { init as initSocial } from '@/social/init.ts';
import { UI_通用_升级奖励 } from '@/social/level-up.ts';
import { 玩家信息_主界面 } from '@/social/own-info.ts';
import type { BaseUI, WindowType } from '@/ui/windows/base-ui.ts';
import { PetListMode } from '@/ui/cells/pet-list.ts';
import type { VT_通用_领取行 } from '@/ui/common/claim.ts';
import type { VT_背包_道具 } from '@/ui/cells/item-cell.ts';
import { playerSheet } from '@/ui/figures/walking/player-look.ts';
import type { Extension_公用底部菜单栏 } from '@/ui/hud/menu-bar.ts';
import { init } from '@/ui/init.ts';
import { setBtnStyle01, setConsumeBtn, setListBtnStyle } from '@/ui/presenters/costs.ts';
import { initEquipmentInfo, initEquipmentVT } from '@/ui/presenters/equipment.ts';
import { setPlayerHUD } from '@/ui/presenters/labels.ts';
import { setPetCharacter } from '@/ui/presenters/pets.ts';
import { setSKillUI } from '@/ui/presenters/skills.ts';
import { initBarOfCom, showList_PetBaseInfo } from '@/ui/presenters/stats.ts';

/**
 * Names without folder or extension: `initLivePreview` turns 'avatar' into
 * `res/config_data/avatar.json`. A filler that reads a table outside the common load group needs
 * its name in this list.
 */
const EXTRA_TABLES = ['petcharacter', 'avatar', 'equipQualityLevel', 'rolemode'];

/** Loads the tables, binds the components to their classes, and creates a sample player. */
export async function initLivePreview(): Promise<void> {
  // The common group also lists other kinds of assets; the filter keeps the tables, because the
  // next call loads whatever it gets as JSON.
  const urls = CommScene.getCommLoadAssetGroup().needLoad.map(({ url }) => url).filter((url) => url.endsWith('.json'));
  await loader.load([...urls, ...EXTRA_TABLES.map((name) => `res/config_data/${name}.json`)].map((url) => ({ url, type: 'json' as const })));
  // The table source and the table registry are connected before anything below looks up a row.
  // `createMapImage` at the end of this function already needs a role mode.
  tableSource.getConfigJson = getConfigJson;
  Object.assign(tables, configTables);
  // The amount depends on the id's remainder by 5: items 1 and 204001 give 0, items 2 and 204007
  // give 120000. Compared with the 12 that `fillCostLine` asks for, this yields both costs that
  // are covered and costs that are not.
  Object.assign(playerState, { itemAmount: (id: number) => [3, 0, 120_000, 28, 7][id % 5]! });
  // Fillers are synchronous and can't wait for a download, so these files are fetched before the
  // first filler can run.
  await loader.load([{ url: playerSheet.picture, type: 'image' }, { url: playerSheet.meta, type: 'json' }, { url: UrlConst.TipIconUrl_绿色箭头, type: 'image' }]);
  // Fillers call methods such as `RefreshByNetPlayer` that belong to the bound classes, so a
  // component has to be created after these two calls to be fillable.
  init();
  initSocial();
  const { playerData } = data();
  // Lower than the 18 that `createPlayer(0)` gives as the current level, so the two levels differ.
  playerData.preLv = 12;
  // The fields after the spread add to or replace those of `createPlayer(0)`. Its `Sex` is 0,
  // which is why the map image is also made for 0.
  playerData.info.Player = Player.create({ ...createPlayer(0), ShowId: '100001', MapImage: createMapImage(0), PetMapComplete: 0.35, PraiseCount: 28, CampOccupyCount: 2, SeasonLeagueRank: 5, CreateTime: 1.75e9, OnlineTime: 93_600 });
}

const SPECIES_IDS = [101001, 101007, 101032, 101040, 101202];
/**
 * As long as `SPECIES_IDS`, so a species keeps its star count in each round: 101032 comes with 14
 * at index 2 and again at index 7.
 */
const STAR_COUNTS = [4, 8, 14, 6, 1];
const PLAYER_NAMES = ['小满', '阿斯特拉', '晚风和海', '露', '一二三四五六七'];
/**
 * Wraps the index around the list: index 7 in a list of five gives element 2. The list must not be
 * empty and the index not negative; otherwise the result is undefined, which the assertion hides
 * from the type checker.
 */
const pickCyclic = <T>(list: readonly T[], i: number): T => list[i % list.length]!;

/**
 * Derives a pet from its index. Index 3 gives species 101040 at level 39 with 6 stars, `Shiny` 1,
 * `Lock` 0 and ball 201004. Level and `AwakeLevel` grow with the index without wrapping, while the
 * other varied fields repeat.
 */
function createPet(i: number): BagPet {
  const ConfigId = pickCyclic(SPECIES_IDS, i);
  // One set of values serves the pet's two property entries and both battle properties. The
  // temporary one replaces `Hp` with 260, which is 65 percent of the base 400, so the pet isn't at
  // full health.
  const stats = { Hp: 400, Atk: 90, MAtk: 80, Speed: 70, Def: 60, MDef: 50 };
  const pet = Pet.create({
    Guid: String(i), ConfigId, Level: 12 + 9 * i, Star: pickCyclic(STAR_COUNTS, i), Rarity: getRarityId(ConfigId), Shiny: i % 2, Lock: (i + 1) % 2, BallId: 201001 + (i % 4),
    Sex: 1 + (i % 3), AwakeLevel: 2 * i, PetRaceType: [...(getPetTypeId(ConfigId) ?? [])], Propertys: [{ Index: 0, ...stats }, { Index: 4, ...stats }],
  });
  return new BagPet().initByTeamPet(BattleInitPet.create({ PetData: pet, BattleBaseProperty: stats, BattleTempProperty: { ...stats, Hp: 260 } }));
}
function createBagEntry(id: number, count: number): BaseItem {
  const entry = new BaseItem();
  entry.simpleInit(id, count);
  return entry;
}
/**
 * Ids start at 1 although the index starts at 0. `VipLevel` runs through 0, 4, 8 and 12, and
 * `HeadBorderId` through 871001 to 871005.
 */
const createPlayer = (i: number) => Player.create({ Id: `${i + 1}`, Name: pickCyclic(PLAYER_NAMES, i), Sex: i % 2, Level: 18 + 7 * i, VipLevel: (4 * i) % 16, HeadBorderId: 871001 + (i % 5), Camp: i % 4, DefaultLand: 1 + i, MaxFight: 9800 + 3000 * i });
/**
 * Takes name, sex, level and head border from `createPlayer`, so a friend and a player of the same
 * index look alike. Their ids differ: index 3 is friend '3' but player '4'. Friends with an odd
 * index are online.
 */
const createFriend = (i: number) => {
  const { Name, Sex, Level, VipLevel, HeadBorderId } = createPlayer(i);
  return FriendBaseInfo.create({ PlayerId: `${i}`, PlayerName: Name, PlayerSex: Sex, PlayerLevel: Level, VipLevel, HeadBorderId, Camp: 12 + 10 * (i % 3), IsOnline: i % 2, Friendly: 36 * i });
};
const createRankedPlayer = (i: number) => GlobalRankPlayerInfo.create({ PlayerId: `${i}`, PlayerName: pickCyclic(PLAYER_NAMES, i), Sex: i % 2, Level: 40, VipLevel: 3, HeadBorderId: 871002, MaxFight: 25_000 });

/**
 * The component is `any` because each entry calls methods of a different class. The compiler
 * therefore doesn't notice when such a method is renamed or its parameters change.
 */
type Filler = (o: any, i: number) => void;
const fillPetStage: Filler = (o, i) => {
  // Starts one pet later than the other fillers: index 0 shows species 101007 at level 21 with 8
  // stars.
  o.initPetStage(createPet(i + 1), 60, true);
  // Several stage components share this filler, and the text is filled just where the component
  // has it.
  if (o.text_add) Object.assign(o.text_add, { text: '+128', alpha: 1 });
};
const fillCostLine: Filler = (o, i) => o.init({ id: pickCyclic([1, 2, 204001, 204007], i), num: 12 });
const fillHead: Filler = (o, i) => o.RefreshByNetPlayer(createPlayer(i));
/**
 * The second argument repeats the `MaxFight` formula of `createPlayer`; change both together, or
 * the head and its player will disagree.
 */
const fillHeadWithPower: Filler = (o, i) => o.RefreshByNetPlayerWithFight(createPlayer(i), 9800 + 3000 * i);

function createMapImage(sex: number): PlayerMapImage {
  // One suit id serves head, body and feet, so the figure wears a matching outfit. A sex without a
  // role mode row throws here.
  const suit = getRoleMode(sex)!.Rolesuitid;
  return PlayerMapImage.create({ HeadImage: suit, BodyImage: suit, FootImage: suit });
}
/**
 * Extends the friend of index 3, who is online and at level 39, with the two fields that a card
 * has in addition. `PetList` gets the `info` of each `BagPet`, not the wrapper.
 */
const createPlayerCard = () => S2C_CheckPlayerInfo.create({
  BaseInfo: { ...createFriend(3), PlayerShowId: '100206', ShowSvrId: 3 },
  Info: FriendInfo.create({ PlayerMapImage: createMapImage(0), PraiseCount: 140, MaxFight: 25_300, PetMapComplete: 0.35, CampOccupyCount: 4, SeasonLeagueRank: 6, PetList: [0, 1, 2, 3].map((i) => createPet(i).info) }),
});
/** Returns a function that shows a component in its window class, with the arguments that `args` returns. */
const createWindowFiller = (type: WindowType, args: () => unknown[] = () => []): Filler => (o) => {
  // Each fill creates its own window object and calls its hooks by hand. The view is assigned
  // before `onAwake`, and `onAwake` runs before `onShow`, so each hook finds what the previous
  // step prepared.
  const window: BaseUI = new type();
  window.view = o;
  window.onAwake();
  // The arguments are built now, not when `FILLERS` is created. At that time the module is still
  // loading and `createPlayerCard` would look for tables that `initLivePreview` hasn't loaded yet.
  window.onShow(...args());
};

/** Key: component; value: function that fills it with sample data as the game would. */
const FILLERS: { [K in keyof UiViews]?: Filler } = {
  '好友/好友_查看他人信息': createWindowFiller(UI_好友_查看他人信息, () => [createPlayerCard()]),
  '玩家信息/玩家信息_主界面': createWindowFiller(玩家信息_主界面),
  '通用/通用_升级奖励': createWindowFiller(UI_通用_升级奖励, () => [0, 15, 12]),
  '通用/通用_精灵舞台': fillPetStage,
  '通用/通用_精灵舞台02': fillPetStage,
  '通用/通用_精灵舞台03': fillPetStage,
  '通用/通用_底部菜单栏': (bar: Extension_公用底部菜单栏) => {
    bar.ctrl_tab.setSelectedIndex(0);
    bar.btn_gym.grayed = true;
  },
  '通用/通用_精灵属性克制关系': (o) => {
    o.getChild('loader_1').url = UrlConst.BigPic_属性克制1;
    o.getChild('loader_2').url = UrlConst.BigPic_属性克制2;
  },
  '通用/通用_等级标签': (o) => (o.title = '36'),
  '通用/通用_VIP标签': (o) => (o.title = '6'),
  '通用/通用_红点': (o) => o.ctrl_show.setSelectedIndex(1),
  '通用/跑马灯内容': (o) => (o.txt.text = '恭喜 [color=#ffc46b]小满[/color] 捕捉到了传说中的瑞光鹿！'),

  '通用/通用_人物头像_方形全': fillHead,
  '通用/通用_人物头像_方形在线': (o, i) => o.RefreshByFriendInfo(createFriend(i)),
  '通用/通用_人物头像_方形名字': fillHead,
  '通用/通用_人物头像_方形战力': fillHeadWithPower,
  '通用/通用_人物头像_方形战力右': fillHeadWithPower,
  '通用/通用_人物头像_方形头像': (o, i) => o.RefreshByGlobalRankPlayerInfo(createRankedPlayer(i), true),
  '通用/通用_人物头像_战力排行榜': (o, i) => o.RefreshByGlobalRankPlayerInfo(createRankedPlayer(i), true),
  '通用/通用_人物头像_方形头像道馆': fillHead,
  '通用/主城_头像和头像框': (o, i) => o.init('', 871001 + (i % 5), i % 2),
  '通用/主城_头像和头像框_单选按钮': (o, i) => o.init('', 871001 + (i % 5), i % 2),
  '玩家信息/玩家信息_VT_头像框': (o, i) => o.init(871001 + (i % 5), true),

  '通用/通用_消耗数字': (o) => o.SetValue(3, 10),
  '通用/通用_extension_选定数量': (o) => o.init(60, 3, 1, 10),
  '通用/通用_默认ToolTips': (o) => (o.title = 'get_204007'),
  '通用/通用_消耗道具': fillCostLine,
  '通用/通用_消耗道具02': fillCostLine,
  '通用/通用_消耗道具1': fillCostLine,
  '通用/通用_自定义道具列表': (o) => {
    o.init([1, 2, 201001, 201002, 204001, 204002, 204003, 204007, 205010, 303019].map((id, i) => createBagEntry(id, 7 * i + 1)));
    // Has to be an id from the list above; 204001 is its fifth entry, with a count of 29.
    o.setSelectItemId(204001);
  },

  '通用/通用_icon_道具': (o: VT_背包_道具, i) => o.initByIdNum(pickCyclic([1, 204007, 201002, 205010], i), 1234 * i),
  '通用/listitem_通用_领取': (o: VT_通用_领取行, i) => o.show({
    title: pickCyclic(['捕捉 3 只精灵', '登录第 2 天', '在主城遇见一位老朋友', '挑战道馆'], i), rewards: [{ id: 1, num: 12_000 }, { id: 204007, num: 3 }, { id: 205010, num: 1 }].slice(i % 2),
    state: pickCyclic(['go', 'get', 'done', 'wait'] as const, i), have: i, need: i % 2 ? 0 : 3, go: () => {},
  }),
  '通用/通用_精灵道具对象': (o, i) => {
    // Even indexes pass true to `showBattle`, odd ones show health instead. The third argument is
    // true at 1, 4, 7 and so on, so six neighbouring cells cover all combinations.
    o.init(createPet(i), true, i % 3 === 1, true, true).showBattle(i % 2 === 0);
    if (i % 2) o.showHp();
    o.showType(true);
  },
  '通用/通用_精灵列表': (o) => {
    // Thirty pets make six rounds through the five species, with levels from 12 to 273.
    o.init(PetListMode.自定义, null, null, Array.from({ length: 30 }, (_, i) => createPet(i)));
    o.refresh();
  },
  '通用/通用_icon_碎片': (o, i) => o.Init(createBagEntry(pickCyclic([204101, 204100], i), pickCyclic([50, 12], i))),
  '通用/通用_icon_学习机': (o, i) => o.initByICost({ id: pickCyclic(getSkillMachineIds(), i), num: 2 }, i % 3),
  '通用/通用_VT_特性': (o, i) => o.init(104001 + (i % 2), [2, 0, 1][i % 3]),
  '通用/label_技能': (o) => o.init(103021),
  '通用/label_通用_稀有度': (o, i) => o.setRarityId(1 + (i % 6)),
  '通用/通用_精灵稀有度背景': (o, i) => o.setRarityId(1 + (i % 6)),

  '通用/通用_技能面板': (o) => setSKillUI(o, getSKillInfo(103021)!),
  '通用/通用_性格面板': (o) => setPetCharacter(o, 4),
  '通用/通用_属性列表': (o) => showList_PetBaseInfo([1520, 310, 288, 402, 260, 355], o.getChild('list_baseInfo'), true),
  '通用/通用_进度与说明': (o) => initBarOfCom(o, 30, '30/120', 120),
  '通用/通用_装备说明': (o) => initEquipmentInfo(o, 401001, 12, 3),
  '通用/通用_icon_装备': (o, i) => initEquipmentVT(o, 3 + (i % 3), 3 + 5 * (i % 2), 12, 401001 + i),
  '通用/btn_通用_消耗': (o) => setConsumeBtn(o, 3, 5, 204007),
  '通用/btn_黄色带图标': (o: UIButton) => {
    o.title = '学习';
    setBtnStyle01(o, 1200, 1);
  },
  '通用/通用_按钮_带消耗': (o: UIButton) => {
    o.title = '升级';
    // By the sample amounts, the player owns 0 of item 1 and 120000 of item 204007, so the first
    // cost is not covered and the second is.
    setListBtnStyle(o, [{ id: 1, num: 12_000 }, { id: 204007, num: 3 }], true);
  },
  '通用/通用_名字牌': (o) => setPlayerHUD('晚风和海上的月亮', 42, o),
};

/**
 * Skills without a positive `Studmid` are dropped. `FILLERS` can refer to this constant although
 * it is declared later, because its functions run after the module has loaded.
 */
const getSkillMachineIds = () => configTables.GetSkillTable().all().map((skill) => skill.Studmid).filter((id) => id > 0);

/** Fills a component with sample data as the game would. Returns false if `FILLERS` doesn't contain it. */
export function fillLivePreview(o: UIObject, i = 0): boolean {
  const fill = FILLERS[o.address.replace('ui://', '') as keyof UiViews];
  fill?.(o, i);
  // The result tells the caller whether it still has to fill the component in a generic way, as
  // `phone.ts` does with `fillSample`.
  return !!fill;
}
