import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { C2S_ActBallShop_Buy, C2S_BackActCommGetAward, C2S_ChallengeMainBattle, C2S_FastFight, C2S_GetMainBoxReward, C2S_GetOfflineFixReward, C2S_Lottery, C2S_MarkBattle, C2S_Shop_Buy, C2S_TaskReward, C2S_WatchAD, typeOf } from '@proto';
import { GetBtnlimitTable, GetMapmonsterTable, GetNormalPetGroupTable, GetTaskTable } from '@/config/index.ts';
import { AdType } from '@/config/enums.ts';
import { getCatchChance } from '@/config/queries/items.ts';
import { getMapName } from '@/config/queries/catching.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { readTablesFrom } from '@/config/read-tables.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ActBackType } from '@/data/enums.ts';
import { BattleMarkStatus } from '@/data/battle/codes.ts';
import { amount, give, pay } from '../../server/character/bag.ts';
import type { Character } from '../../server/character/character.ts';
import type { Link } from '../../server/link.ts';
import { createCharacter } from '../../server/character/create.ts';
import { count } from '../../server/character/tasks.ts';
import { createNpcTeam } from '../../server/battle/monsters.ts';
import { getVictories, isOpen, progress } from '../../server/character/progress.ts';
import { findModules, Routes } from '../../server/routes.ts';
import { World } from '../../server/world.ts';
import { opensAt } from '../../content/tables/unlocks.ts';
import { ROOT } from '../content/step.ts';
import { getFinalRarity, Team } from './team.ts';
import { equipTeam, forge } from './wardrobe.ts';

/** Seconds that each action takes on the screen. */
const ACTION_SECONDS = { trainer: 11, boss: 45, throw: 12, look: 30, ad: 30 };
const BALL_ID = 201001;
const GACHA_COIN_ID = 14;
/** Type of the gacha machine that gives creatures of the first generation. */
const CREATURE_GACHA_TYPE = 1;
const CRYSTAL_ID = 2;
const GOLD_ID = 1;
/** Crystals that the player always keeps in reserve. */
const CRYSTAL_RESERVE = 300;
const GOLD_RESERVE = 100_000;
/** Gold that is reserved for raising pets. Only what exceeds it goes into forging equipment. */
const FORGE_GOLD_RESERVE = 30_000;
/** How often the player fights a boss with the same team, because luck matters. */
const MAX_BOSS_TRIES = 3;
/** Item for which the player saves crystals: ten coins for the gacha machine. */
const TEN_COIN_OFFER = { price: 900, goods: { ShopId: 1002, ShopType: 1, ItemId: GACHA_COIN_ID } };
const MAX_THROWS = 5;
/** Activities whose gifts cost no money. Each has at most `MAX_GIFTS`. */
const GIFT_ACTIVITIES = (['OnlineAward', '通关奖励', '训练师证', 'DailySign', '每月签到', '7天签到', '嘉年华', '嘉年华礼包', '等级礼包', '投球有礼', '十连福利', '累计消耗', '开服礼包'] as const).map((name) => ActBackType[`Act_Back_Type_${name}`]);
const MAX_GIFTS = 35;

/** A scripted player who plays the main line as a sensible person would. The sample server's own code decides fights and rewards. */
export class Player {
  /** Everything that the player has met for the first time. `at`: seconds played until then. */
  readonly discoveries: { at: number; what: string }[] = [];
  /** Seconds spent in front of the screen. */
  playedSeconds = 0;
  readonly team = new Team(this.me, (request) => this.sendRequest(request), (what) => this.recordFirst(what));
  private strengthAtDefeat = 0;
  private lossCount = 0;
  private lastCatchLevel = 0;

  private constructor(
    readonly me: Character,
    private readonly routes: Routes,
  ) {}

  static async enter(seed = 1): Promise<Player> {
    readTablesFrom(join(ROOT, 'build/world/res/config_data'));
    const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
    const world = new World({ folder, clock: () => Date.UTC(2026, 0, 5, 8), random: createSeededRandom(seed), debug: true });
    // This world is never saved.
    world.store.scheduleSave = () => {};
    rmSync(folder, { recursive: true });
    world.modules = await findModules();
    const routes = new Routes(world, world.modules);
    return new Player(world.character(createCharacter(world, '', 1, '阿明', 1))!, routes);
  }

  get level(): number {
    return progress(this.me).CurBattleMaxLevelId;
  }
  /** Whether the last boss has been beaten. */
  get isFinished(): boolean {
    return getVictories(this.me).last === this.level;
  }
  /** Plays for this many seconds. `onBossBeaten` is called for each boss that the player beats. */
  play(seconds: number, onBossBeaten: (level: number) => void): void {
    this.strengthAtDefeat = this.lossCount = 0;
    for (const end = this.playedSeconds + seconds; this.playedSeconds < end; ) {
      this.useRewards();
      const mine = progress(this.me);
      const { CurBattleMaxLevelId: LevelId, CurBattleMaxNpcIndex: NpcIndex } = mine;
      const trainers = getMainLevel(LevelId)!.NpcId.length;
      if (this.team.isOpen && this.lastCatchLevel !== LevelId && amount(this.me, BALL_ID) >= MAX_THROWS) this.catchPets();
      else if (NpcIndex < trainers) {
        this.sendRequest(C2S_ChallengeMainBattle.create({ LevelId, NpcIndex }));
        this.pass(ACTION_SECONDS.trainer);
      } else if (this.team.strength >= this.getWantedStrength(LevelId)) {
        if (this.fightBoss(LevelId, NpcIndex)) onBossBeaten(LevelId);
        if (this.isFinished) return;
      } else this.spendTime();
    }
  }

  /** Pauses for this many seconds, then logs in again and collects what the team has earned, doubled by an ad. */
  pause(seconds: number): void {
    const { world } = this.me;
    this.advanceClock(seconds);
    for (const { load } of world.modules) load?.(this.me);
    if (!this.watchAd(AdType.挂机双倍)) this.sendRequest(C2S_GetOfflineFixReward.create());
  }
  private advanceClock(seconds: number): void {
    this.me.world.jump(seconds);
    this.me.world.startNewDay(this.me);
  }

  private pass(seconds: number): void {
    this.playedSeconds += seconds;
    this.advanceClock(seconds);
  }
  /** Watches an ad, which costs nothing but time. Returns whether the server accepted it. */
  private watchAd(kind: AdType, Param = 0): boolean {
    const answer = this.sendRequest(C2S_WatchAD.create({ AdType: kind, Param }));
    if (!(answer instanceof Object)) return false;
    this.pass(ACTION_SECONDS.ad);
    return true;
  }
  private sendRequest(request: object): unknown {
    return this.routes.handle({ character: this.me } as Link, typeOf(request)!.typeName, request);
  }

  /**
   * Returns the team strength at which the player fights this level's boss: 85% of the
   * boss's strength, and after several defeats a little more than the team had then.
   */
  private getWantedStrength(level: number): number {
    const boss = createNpcTeam(this.me.world, getMainLevel(level)!.BossId, '').PetList.reduce((all, pet) => all + pet.Fight, 0);
    return Math.max(boss * 0.85, this.strengthAtDefeat * 1.02);
  }

  private fightBoss(LevelId: number, NpcIndex: number): boolean {
    this.sendRequest(C2S_ChallengeMainBattle.create({ LevelId, NpcIndex }));
    this.sendRequest(C2S_MarkBattle.create({ MarkStatus: BattleMarkStatus.跳过战斗 }));
    this.pass(ACTION_SECONDS.boss);
    const won = getVictories(this.me).last === LevelId;
    this.lossCount = won ? 0 : this.lossCount + 1;
    this.strengthAtDefeat = this.lossCount >= MAX_BOSS_TRIES ? this.team.strength : 0;
    if (this.strengthAtDefeat) this.lossCount = 0;
    return won;
  }

  /** What the player does while the team is too weak for the boss. */
  private spendTime(): void {
    const { me } = this;
    if (isOpen(me, 'btn_fastfight') && amount(me, CRYSTAL_ID) > CRYSTAL_RESERVE && this.sendRequest(C2S_FastFight.create()) instanceof Object) return this.pass(ACTION_SECONDS.look);
    if (amount(me, BALL_ID) < MAX_THROWS && amount(me, GOLD_ID) > GOLD_RESERVE) this.sendRequest(C2S_ActBallShop_Buy.create({ BuyIdx: 1, BuyNum: 1 }));
    if (amount(me, BALL_ID) >= MAX_THROWS) return this.catchPets();
    this.pass(ACTION_SECONDS.look);
  }

  private catchPets(): void {
    const { me } = this;
    this.lastCatchLevel = this.level;
    const maps = [...new Set(GetMapmonsterTable().all().map((row) => row.Mapid))].filter((map) => map <= Math.floor(this.level / 100));
    const here = GetMapmonsterTable().Get_mapid(me.world.pick(maps)) ?? [];
    for (let i = 0; i < MAX_THROWS && pay(me, [[BALL_ID, 1]]) === 1; i++) {
      const seen = Array.from({ length: 4 }, () => me.world.draw(here, (row) => row.Daypct)!).map((row) => row.Monsterid);
      const wanted = seen.sort((a, b) => getFinalRarity(b) - getFinalRarity(a))[0]!;
      const { CatchProbability = 0 } = GetNormalPetGroupTable().all().find((row) => row.Monsterid === wanted) ?? {};
      this.pass(ACTION_SECONDS.throw);
      if (me.world.random() >= getCatchChance(CatchProbability, BALL_ID)) continue;
      give(me, [[wanted, 1]]);
      count(me, TaskConditionType.野外成功捕捉x只精灵);
      this.recordFirst('first catch');
    }
  }

  /** Collects all available rewards and spends them. */
  private useRewards(): void {
    const { me } = this;
    this.sendRequest(C2S_GetMainBoxReward.create());
    if (isOpen(me, 'btn_fastfight')) this.watchAd(AdType.快速战斗);
    if (this.level >= opensAt.gacha) this.watchAd(AdType.免费扭蛋机, CREATURE_GACHA_TYPE);
    for (const { Id } of GetTaskTable().all()) this.sendRequest(C2S_TaskReward.create({ Id }));
    for (const ActType of GIFT_ACTIVITIES) for (let Idx = 0; Idx < MAX_GIFTS; Idx++) this.sendRequest(C2S_BackActCommGetAward.create({ ActType, Idx }));
    while (this.level >= opensAt.gacha && amount(me, GACHA_COIN_ID)) this.sendRequest(C2S_Lottery.create({ Type: CREATURE_GACHA_TYPE, Count: 1 }));
    for (const row of GetBtnlimitTable().all()) if (row.Openname && isOpen(me, row.BtnName)) this.recordFirst(row.Openname);
    this.recordFirst(getMapName(Math.floor(this.level / 100)) ?? '');
    if (amount(me, CRYSTAL_ID) > TEN_COIN_OFFER.price + CRYSTAL_RESERVE) this.sendRequest(C2S_Shop_Buy.create({ ...TEN_COIN_OFFER.goods, Num: 1 }));
    this.team.choose();
    while (this.team.raiseWeakest());
    if (!isOpen(me, 'btn_equipment')) return;
    const { pets } = this.team, succeeds = (request: object) => {
      const answer = this.sendRequest(request);
      return typeof answer !== 'number' || answer === 1;
    };
    equipTeam(me, pets, succeeds);
    while (amount(me, GOLD_ID) > FORGE_GOLD_RESERVE && forge(me, pets, succeeds));
  }

  private recordFirst(what: string): void {
    if (!this.discoveries.some((one) => one.what === what)) this.discoveries.push({ at: this.playedSeconds, what });
  }
}

/** Returns random numbers that are always the same for the same seed. Unlike those of `server/dice.ts`, they are also unrelated for neighbouring seeds. */
function createSeededRandom(seed: number): () => number {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
}
