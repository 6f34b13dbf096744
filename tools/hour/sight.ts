export interface Spot { x: number; y: number }
export interface Seen {
  scene: string;
  windows: string[];
  /** Of the guide: what it points at, what it says, and whether it wants the player to wait. */
  hole: Spot | null;
  choice: Spot | null;
  words: string | null;
  blocked: boolean;
  hand: Spot | null;
  go: Spot | null;
  finish: Spot | null;
  /** The level's boss waits, or the next level. */
  boss: Spot | null;
  fights: boolean;
  /** Number, state and progress. */
  task: readonly [id: number, state: number, reached: number];
}
export const LOOK = `(() => {
  const TIP = 44, { find } = probe, hand = find('UI_通用_引导手/hand'), game = probe.state(), task = game.taskData.getAllTasksByType(7).find((one) => one.Status !== 4);
  return {
    scene: probe.scene(), windows: probe.windows(), hole: find('targetGraph'), choice: find('btn_s3'), hand: hand && { x: hand.x, y: hand.y - TIP * innerWidth / 640 },
    words: find('UI_通用_引导遮罩/label') && probe.text('UI_通用_引导遮罩/label/title'), blocked: !!find('graph_wait'),
    go: find('com_task/btn_go'), finish: find('com_task/btn_finish'), boss: find('UI_战斗_主界面/btn_boss') ?? find('UI_战斗_主界面/btn_next'),
    fights: game.battleData.isBattleFighting, task: task ? [task.Id, task.Status, task.Param[0] ?? 0] : [0, 0, 0],
  };
})()`;

export const DONE = 3;
/** They pass, or lie under everything. */
export const NO_WINDOW = /^战斗\/|^UI_(战斗_主界面|主城_主界面|捕捉_主界面|公用.*|通用_引导遮罩|通用_引导手|点击特效|滚动提示|通用_获得物品动效|.*[Tt]ip)$/;
export const BUSY = /等待菊花|加载|战斗切换|战斗_玩法|BOSS出现/;
/** What a window is there for, where the task has led to it: the first of these buttons that is to be seen, or both in order. */
export const USES: Record<string, string[]> = {
  UI_我的阵容协战: ['allup', 'save'],
  UI_背包_精灵升星: ['btn_starUp'],
  UI_背包_精灵进化: ['btn_evolution', 'btn_next'],
  UI_战斗_事件选择: ['btns/'],
  UI_战斗_事件_猜拳: ['btn_confirm', 'btn_bu'],
  UI_背包_精灵: ['com_level/btn_starUp', 'com_level/btn_fulllevel'],
};
/** Buttons of the road that tell when they have something. */
export const READY = '可领取', GIFTS = ['btn_online', 'btn_pass', 'btn_cert'];
/** The task that asks for one pet's levels; else the guide has raised one, and the next is another's turn. */
export const LEVELS_ONE = '给精灵升级';
/** After a defeat he raises the weakest of his team for as long as the candy lasts. */
export const RAISE = '培养精灵', LEVELS = ['com_level/btn_starUp', 'com_level/btn_fulllevel'], MORE_CANDY = '快速挂机', QUICK_FIGHTS = 5;
export const ORDERED = new Set(['UI_我的阵容协战']);
export const CLOSERS = ['confirm', 'btn_confirm', 'btn_ok', 'ok', 'btn_sure', 'frame/closeButton', 'closeButton', 'btn_close', 'btn_back', 'btn_return', 'btn_exit', 'btn_leave'];
