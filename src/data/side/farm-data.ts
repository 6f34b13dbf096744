import {
  C2S_GetAllFriendPlantation, C2S_GetPlantation, C2S_GetPlantationDiary, type FriendPlantation, type PlantationDiary, PlantationGround, S2C_GetAllFriendPlantation, S2C_GetPlantation,
  S2C_GetPlantationDiary, type S2C_NotifyNewPlantationDiary,
} from '@proto';
import { getFriendSoilState, type FriendSoilState, getGardenSetting, PlantationConfigKey, getSoilState, SoilState } from '@/config/queries/modes/plantation.ts';
import { GetPlantationConfigTable, GetSeedStateDisplayTable } from '@/config/tables/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask, silentOptions } from '@/net/ask.ts';
import { gameData } from '../root.ts';

const nowSeconds = () => GameTimeMgr.getInstance().secondTime;

/** The player's plantation and those of friends. Windows send the requests and call this model once the server has granted them. */
export class FarmData {
  data: S2C_GetPlantation | null = null;
  private gardens: FriendPlantation[] = [];
  plantationDiary: PlantationDiary[] | null = null;
  wateringInterval = 0;
  /** How many seeds the player can give away per day. */
  sendMax = 0;

  getMyDatas(done?: (() => void) | null, quiet = false): void {
    if (this.data && !this.hasUnknownFruit) return done?.();
    this.fetchPlantation(done, quiet);
  }
  private fetchPlantation(done?: (() => void) | null, quiet = false): void {
    ask(this, C2S_GetPlantation.create(), S2C_GetPlantation, (answer) => {
      this.initData(answer);
      done?.();
    }, quiet ? silentOptions : {});
  }
  initData(answer: S2C_GetPlantation): S2C_GetPlantation {
    this.wateringInterval = GetPlantationConfigTable().Get_key('wateringInterval')?.[0]?.Value ?? 0;
    this.sendMax = getGardenSetting('每天能赠与种子的数量');
    return (this.data = answer);
  }
  /** Whether seeds sown since the last fetch have ripened. Only the server knows their fruit, so the data must be fetched again. */
  get hasUnknownFruit(): boolean {
    return this.getGroundsByType(SoilState.收获).some(({ MatureFruitId }) => !MatureFruitId);
  }
  /** Called on a new day, when the daily limits start again. */
  startNewDay(): void {
    if (!this.data) return;
    this.fetchPlantation(null, true);
    this.getFriendsData(null, true);
  }

  getFriendsData(done?: (() => void) | null, quiet = false): void {
    ask(this, C2S_GetAllFriendPlantation.create(), S2C_GetAllFriendPlantation, ({ List }) => {
      this.gardens = List;
      done?.();
    }, quiet ? silentOptions : {});
  }
  get friendsGrounds(): FriendPlantation[] {
    return this.gardens.filter(({ FriendId }) => gameData().friendData.getFriendInfoById(FriendId));
  }
  getPlantationDiary(): void {
    if (!this.plantationDiary) ask(this, C2S_GetPlantationDiary.create(), S2C_GetPlantationDiary, ({ DiaryList }) => (this.plantationDiary = DiaryList));
  }

  getConfig = (id: number): number => GetPlantationConfigTable().Get(id)?.Value ?? 0;
  get SeedStateDisplay() {
    return GetSeedStateDisplayTable().all();
  }
  get grounds(): PlantationGround[] {
    return this.data?.GroundList ?? [];
  }
  getGroudById(id: number): PlantationGround | undefined {
    return this.grounds.find(({ GroundId }) => GroundId === id);
  }
  getGroundType(ground: PlantationGround): SoilState {
    return getSoilState(ground, nowSeconds());
  }
  getGroundsByType(state: SoilState): PlantationGround[] {
    return this.grounds.filter((ground) => this.getGroundType(ground) === state);
  }
  /** `stolen`: how often somebody took fruit from that friend today. */
  getFriendsGroundType(ground: PlantationGround, stolen: number): FriendSoilState {
    return getFriendSoilState(ground, nowSeconds(), { id: gameData().playerData.id, steals: this.data?.StealFriendTimes ?? 0, waterings: this.data?.HelpFriendWateringTime ?? 0 }, stolen);
  }
  /** Whether any plot can be harvested (`Get`) or watered now. */
  canOneClickInfo(grounds: readonly PlantationGround[]): { Get: boolean; Watering: boolean } {
    const states = grounds.map((ground) => this.getGroundType(ground));
    return { Get: states.includes(SoilState.收获), Watering: states.includes(SoilState.成长中) };
  }
  get remaindsStealNum(): number {
    return this.getConfig(PlantationConfigKey.每天偷取好友果实的次数) - (this.data?.StealFriendTimes ?? 0);
  }
  /** Whether a friend's plantation can be watered or harvested. */
  get checkNote(): boolean {
    return this.friendsGrounds.some(({ Status }) => Status.length > 0);
  }
  /** Whether there is something to do in the player's garden. */
  get hasWork(): boolean {
    const states = this.grounds.map((ground) => this.getGroundType(ground));
    return states.some((state) => state === SoilState.成长中 || state === SoilState.收获 || (state === SoilState.播种 && gameData().bagData.getSeeds().length > 0));
  }

  // --- what the server has granted ----------------------------------------------------------------------------------

  reclaimSoil(id: number): void {
    if (!this.getGroudById(id)) this.data?.GroundList.push(PlantationGround.create({ GroundId: id }));
  }
  sown(id: number, MatureCostTime: number, SeedId: number): void {
    const ground = this.getGroudById(id);
    if (ground) this.grounds[this.grounds.indexOf(ground)] = PlantationGround.create({ GroundId: id, SeedId, SownTime: nowSeconds(), MatureCostTime });
  }
  watering(id: number, shortening: number, all: boolean): void {
    for (const ground of this.getTargetGrounds(id, all, SoilState.成长中)) this.initWatering(ground, shortening);
  }
  /** Records that a plot was watered. */
  initWatering(ground: PlantationGround, shortening: number): void {
    ground.LastWateringTime = nowSeconds();
    ground.WateringShortenTime += shortening;
  }
  harvest(id: number, all: boolean): void {
    for (const ground of this.getTargetGrounds(id, all, SoilState.收获)) this.clearGround(ground);
  }
  clearGround(ground: PlantationGround): void {
    Object.assign(ground, { LastWateringTime: 0, MatureCostTime: 0, MatureFruitCount: 0, MatureFruitId: 0, MinMatureFruitCount: 0, SeedId: 0, SownTime: 0, WateringShortenTime: 0 });
  }
  private getTargetGrounds(id: number, all: boolean, state: SoilState): PlantationGround[] {
    return all ? this.getGroundsByType(state) : this.grounds.filter(({ GroundId }) => GroundId === id);
  }
  /** Lets all plants ripen sooner, after the player has watched an ad. */
  shortenGrowth(seconds: number): void {
    for (const ground of this.grounds) ground.MatureCostTime -= seconds;
  }

  /** Called with the plot if it is still shown. */
  stealFriendsFriut(ground: PlantationGround | undefined, amount: number): void {
    if (this.data) this.data.StealFriendTimes++;
    if (ground) ground.MatureFruitCount -= amount;
  }
  wateringFriendGround(ground: PlantationGround | undefined, shortening: number): void {
    const { id } = gameData().playerData;
    if (this.data) this.data.HelpFriendWateringTime++;
    if (!ground) return;
    ground.WateringShortenTime += shortening;
    ground.FriendWateringCount++;
    ground.FriendWaterDataList = [...ground.FriendWaterDataList.filter(({ PlayerId }) => PlayerId !== id), { PlayerId: id, LastWateringTime: nowSeconds() }];
  }

  updateNewDiary({ Diary }: S2C_NotifyNewPlantationDiary): void {
    if (Diary) this.plantationDiary?.push(Diary);
    ListenerMgr.inst.event(GameEventType.NewPlanteDiary);
    // Another player may have watered plants or taken fruit.
    if (this.data && Diary?.FriendBaseInfo?.PlayerId !== gameData().playerData.id) this.fetchPlantation(null, true);
  }
  updateTicketTime(second: number): void {
    if (this.data) this.data.TicketNextUpdateTime = second;
  }
}
