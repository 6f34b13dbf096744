export interface Spot { x: number; y: number }
export interface Seen {
  scene: string;
  windows: string[];
  /**
   * The guide. `hole`: what it points at. `choice`: the last of the creatures to
   * choose from. `words`: what it says. `blocked`: whether the player has to wait.
   */
  hole: Spot | null;
  choice: Spot | null;
  words: string | null;
  blocked: boolean;
  hand: Spot | null;
  go: Spot | null;
  finish: Spot | null;
  /** Button that calls the level's boss or leads to the next level. */
  boss: Spot | null;
  fights: boolean;
  /** Id, status and progress of the current task. */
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
/** Windows that don't count, because they close by themselves or lie below everything else. */
export const NO_WINDOW = /^战斗\/|^UI_(战斗_主界面|主城_主界面|捕捉_主界面|公用.*|通用_引导遮罩|通用_引导手|点击特效|滚动提示|通用_获得物品动效|.*[Tt]ip)$/;
export const BUSY = /等待菊花|加载|战斗切换|战斗_玩法|BOSS出现/;
/** Buttons to press in a window to which a task has led. The first visible one is pressed, or all in turn if the window is in `ORDERED`. */
export const USES: Record<string, string[]> = {
  UI_我的阵容协战: ['allup', 'save'],
  UI_背包_精灵升星: ['btn_starUp'],
  UI_背包_精灵进化: ['btn_evolution', 'btn_next'],
  UI_战斗_事件选择: ['btns/'],
  UI_战斗_事件_猜拳: ['btn_confirm', 'btn_bu'],
  UI_背包_精灵: ['com_level/btn_starUp', 'com_level/btn_fulllevel'],
};
/** `GIFTS`: buttons on the road whose title is `READY` when they have a gift. */
export const READY = '可领取', GIFTS = ['btn_online', 'btn_pass', 'btn_cert'];
/**
 * Beginning of the name of the task for which the newcomer raises levels in a pet's window.
 * For all other tasks the guide has already raised this pet, so the newcomer leaves that window.
 */
export const LEVELS_ONE = '给精灵升级';
/**
 * What the newcomer presses after a defeat, to raise the weakest pet of the team for as long
 * as the candy lasts. `QUICK_FIGHTS`: how often quick fights are used to get more candy.
 */
export const RAISE = '培养精灵', LEVELS = ['com_level/btn_starUp', 'com_level/btn_fulllevel'], MORE_CANDY = '快速挂机', QUICK_FIGHTS = 5;
export const ORDERED = new Set(['UI_我的阵容协战']);
export const CLOSERS = ['confirm', 'btn_confirm', 'btn_ok', 'ok', 'btn_sure', 'frame/closeButton', 'closeButton', 'btn_close', 'btn_back', 'btn_return', 'btn_exit', 'btn_leave'];
