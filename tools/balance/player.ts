import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { C2S_ActBallShop_Buy, C2S_BackActCommGetAward, C2S_ChallengeMainBattle, C2S_FastFight, C2S_GetMainBoxReward, C2S_GetOfflineFixReward, C2S_Lottery, C2S_MarkBattle, C2S_Shop_Buy, C2S_TaskReward, C2S_WatchAD, typeOf } from '@proto';
import { GetBtnlimitTable, GetMapmonsterTable, GetNormalPetGroupTable, GetTaskTable } from '@/config/index.ts';
import { AdType } from '@/config/enums.ts';
import { readTablesFrom } from '@/config/node.ts';
import { catchChance } from '@/config/queries/items.ts';
import { getMapName } from '@/config/queries/catching.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ActBackType } from '@/data/enums.ts';
import { BattleMarkStatus } from '@/data/battle/kinds.ts';
import { amount, give, pay } from '../../server/character/bag.ts';
import type { Character } from '../../server/character/character.ts';
import type { Link } from '../../server/link.ts';
import { createCharacter } from '../../server/character/create.ts';
import { victories } from '../../server/modules/mainline/mainline.ts';
import { count } from '../../server/character/tasks.ts';
import { npcTeam } from '../../server/battle/monsters.ts';
import { isOpen, progress } from '../../server/character/progress.ts';
import { findModules, Routes } from '../../server/routes.ts';
import { World } from '../../server/world.ts';
import { opensAt } from '../../content/tables/unlocks.ts';
import { ROOT } from '../content/step.ts';
import { newest, Team } from './team.ts';
import { dress, forge } from './wardrobe.ts';

/** Seconds that each action takes on the screen. */
const TAKES = { trainer: 11, boss: 45, throw: 12, look: 30, ad: 30 };
const BALL = 201001;
const GACHA_COIN = 14;
/** Type of the gacha machine with the creatures of the first generation. */
const CREATURES = 1;
const CRYSTAL = 2;
const GOLD = 1;
/** Crystals that the player always keeps in reserve. */
const SPARED = 300;
const SPARED_GOLD = 100_000;
/** Gold that is reserved for raising pets. Only what exceeds it goes into forging equipment. */
const FORGE_GOLD = 30_000;
/** How often the player fights a boss with the same team, because luck matters. */
const TRIES = 3;
/** Item for which the player saves crystals: ten coins for the gacha machine. */
const TEN_COINS = { price: 900, goods: { ShopId: 1002, ShopType: 1, ItemId: GACHA_COIN } };
const THROWS = 5;
/** Activities whose gifts cost no money. Each has at most `MOST_GIFTS`. */
const GIFTS = (['OnlineAward', '通关奖励', '训练师证', 'DailySign', '每月签到', '7天签到', '嘉年华', '嘉年华礼包', '等级礼包', '投球有礼', '十连福利', '累计消耗', '开服礼包'] as const).map((name) => ActBackType[`Act_Back_Type_${name}`]);
const MOST_GIFTS = 35;

/** A scripted player who plays the main line as a sensible person would. The sample server's own code decides fights and rewards. */
export class Player {
  /** Everything that the player has met for the first time. `at`: seconds played until then. */
  readonly news: { at: number; what: string }[] = [];
  /** Seconds spent in front of the screen. */
  played = 0;
  readonly team = new Team(this.me, (request) => this.ask(request), (what) => this.meet(what));
  private lostAt = 0;
  private losses = 0;
  private catchesAt = 0;

  private constructor(
    readonly me: Character,
    private readonly routes: Routes,
  ) {}

  static async enter(seed = 1): Promise<Player> {
    readTablesFrom(join(ROOT, 'build/world/res/config_data'));
    const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
    const world = new World({ folder, clock: () => Date.UTC(2026, 0, 5, 8), random: dice(seed), debug: true });
    // This world is never saved.
    world.store.changed = () => {};
    rmSync(folder, { recursive: true });
    world.modules = await findModules();
    const routes = new Routes(world, world.modules);
    return new Player(world.character(createCharacter(world, '', 1, '阿明', 1))!, routes);
  }

  get level(): number {
    return progress(this.me).CurBattleMaxLevelId;
  }
  /** Whether the last boss has been beaten. */
  get done(): boolean {
    return victories(this.me).last === this.level;
  }
  /** Plays for this many seconds. `beaten` is called for each boss that the player beats. */
  sit(seconds: number, beaten: (level: number) => void): void {
    this.lostAt = this.losses = 0;
    for (const end = this.played + seconds; this.played < end; ) {
      this.tidyUp();
      const mine = progress(this.me);
      const { CurBattleMaxLevelId: LevelId, CurBattleMaxNpcIndex: NpcIndex } = mine;
      const trainers = getMainLevel(LevelId)!.NpcId.length;
      if (this.team.isOpen && this.catchesAt !== LevelId && amount(this.me, BALL) >= THROWS) this.catchSome();
      else if (NpcIndex < trainers) {
        this.ask(C2S_ChallengeMainBattle.create({ LevelId, NpcIndex }));
        this.pass(TAKES.trainer);
      } else if (this.team.strength >= this.wanted(LevelId)) {
        if (this.fightBoss(LevelId, NpcIndex)) beaten(LevelId);
        if (this.done) return;
      } else this.spendTime();
    }
  }

  /** Pauses for this many seconds, then logs in again and collects what the team has earned, doubled by an ad. */
  leave(seconds: number): void {
    const { world } = this.me;
    this.goOn(seconds);
    for (const { load } of world.modules) load?.(this.me);
    if (!this.watch(AdType.挂机双倍)) this.ask(C2S_GetOfflineFixReward.create());
  }
  private goOn(seconds: number): void {
    this.me.world.jump(seconds);
    this.me.world.greetDay(this.me);
  }

  private pass(seconds: number): void {
    this.played += seconds;
    this.goOn(seconds);
  }
  /** Watches an ad, which costs nothing but time. Returns whether the server accepted it. */
  private watch(kind: AdType, Param = 0): boolean {
    const answer = this.ask(C2S_WatchAD.create({ AdType: kind, Param }));
    if (!(answer instanceof Object)) return false;
    this.pass(TAKES.ad);
    return true;
  }
  private ask(request: object): unknown {
    return this.routes.handle({ character: this.me } as Link, typeOf(request)!.typeName, request);
  }

  /**
   * Returns the team strength at which the player fights this level's boss: 85% of the
   * boss's strength, and after several defeats a little more than the team had then.
   */
  private wanted(level: number): number {
    const boss = npcTeam(this.me.world, getMainLevel(level)!.BossId, '').PetList.reduce((all, pet) => all + pet.Fight, 0);
    return Math.max(boss * 0.85, this.lostAt * 1.02);
  }

  private fightBoss(LevelId: number, NpcIndex: number): boolean {
    this.ask(C2S_ChallengeMainBattle.create({ LevelId, NpcIndex }));
    this.ask(C2S_MarkBattle.create({ MarkStatus: BattleMarkStatus.跳过战斗 }));
    this.pass(TAKES.boss);
    const won = victories(this.me).last === LevelId;
    this.losses = won ? 0 : this.losses + 1;
    this.lostAt = this.losses >= TRIES ? this.team.strength : 0;
    if (this.lostAt) this.losses = 0;
    return won;
  }

  /** What the player does while the team is too weak for the boss. */
  private spendTime(): void {
    const { me } = this;
    if (isOpen(me, 'btn_fastfight') && amount(me, CRYSTAL) > SPARED && this.ask(C2S_FastFight.create()) instanceof Object) return this.pass(TAKES.look);
    if (amount(me, BALL) < THROWS && amount(me, GOLD) > SPARED_GOLD) this.ask(C2S_ActBallShop_Buy.create({ BuyIdx: 1, BuyNum: 1 }));
    if (amount(me, BALL) >= THROWS) return this.catchSome();
    this.pass(TAKES.look);
  }

  private catchSome(): void {
    const { me } = this;
    this.catchesAt = this.level;
    const maps = [...new Set(GetMapmonsterTable().all().map((row) => row.Mapid))].filter((map) => map <= Math.floor(this.level / 100));
    const here = GetMapmonsterTable().Get_mapid(me.world.pick(maps)) ?? [];
    for (let i = 0; i < THROWS && pay(me, [[BALL, 1]]) === 1; i++) {
      const seen = Array.from({ length: 4 }, () => me.world.draw(here, (row) => row.Daypct)!).map((row) => row.Monsterid);
      const wanted = seen.sort((a, b) => newest(b) - newest(a))[0]!;
      const { CatchProbability = 0 } = GetNormalPetGroupTable().all().find((row) => row.Monsterid === wanted) ?? {};
      this.pass(TAKES.throw);
      if (me.world.random() >= catchChance(CatchProbability, BALL)) continue;
      give(me, [[wanted, 1]]);
      count(me, TaskConditionType.野外成功捕捉x只精灵);
      this.meet('first catch');
    }
  }

  /** Collects all available rewards and spends them. */
  private tidyUp(): void {
    const { me } = this;
    this.ask(C2S_GetMainBoxReward.create());
    if (isOpen(me, 'btn_fastfight')) this.watch(AdType.快速战斗);
    if (this.level >= opensAt.gacha) this.watch(AdType.免费扭蛋机, CREATURES);
    for (const { Id } of GetTaskTable().all()) this.ask(C2S_TaskReward.create({ Id }));
    for (const ActType of GIFTS) for (let Idx = 0; Idx < MOST_GIFTS; Idx++) this.ask(C2S_BackActCommGetAward.create({ ActType, Idx }));
    while (this.level >= opensAt.gacha && amount(me, GACHA_COIN)) this.ask(C2S_Lottery.create({ Type: CREATURES, Count: 1 }));
    for (const row of GetBtnlimitTable().all()) if (row.Openname && isOpen(me, row.BtnName)) this.meet(row.Openname);
    this.meet(getMapName(Math.floor(this.level / 100)) ?? '');
    if (amount(me, CRYSTAL) > TEN_COINS.price + SPARED) this.ask(C2S_Shop_Buy.create({ ...TEN_COINS.goods, Num: 1 }));
    this.team.choose();
    while (this.team.raise());
    if (!isOpen(me, 'btn_equipment')) return;
    const { pets } = this.team, does = (request: object) => {
      const answer = this.ask(request);
      return typeof answer !== 'number' || answer === 1;
    };
    dress(me, pets, does);
    while (amount(me, GOLD) > FORGE_GOLD && forge(me, pets, does));
  }

  private meet(what: string): void {
    if (!this.news.some((one) => one.what === what)) this.news.push({ at: this.played, what });
  }
}

/** Random numbers that are always the same for the same seed. */
function dice(seed: number): () => number {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
}
