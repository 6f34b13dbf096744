export interface ScreenPoint { x: number; y: number }
export interface ScreenState {
  scene: string;
  windows: string[];
  /**
   * The guide. `hole`: what it points at. `choice`: the last of the creatures to
   * choose from. `words`: what it says. `blocked`: whether the player has to wait.
   */
  hole: ScreenPoint | null;
  choice: ScreenPoint | null;
  words: string | null;
  blocked: boolean;
  hand: ScreenPoint | null;
  go: ScreenPoint | null;
  finish: ScreenPoint | null;
  /** Button that calls the level's boss or leads to the next level. */
  boss: ScreenPoint | null;
  fights: boolean;
  /** Id, status and progress of the current task. */
  task: readonly [id: number, state: number, reached: number];
}
export const READ_SCREEN_SCRIPT = `(() => {
  const TIP = 44, { find } = probe, hand = find('UI_通用_引导手/hand'), game = probe.state(), task = game.taskData.getAllTasksByType(7).find((one) => one.Status !== 4);
  return {
    scene: probe.scene(), windows: probe.windows(), hole: find('targetGraph'), choice: find('btn_s3'), hand: hand && { x: hand.x, y: hand.y - TIP * innerWidth / 640 },
    words: find('UI_通用_引导遮罩/label') && probe.text('UI_通用_引导遮罩/label/title'), blocked: !!find('graph_wait'),
    go: find('com_task/btn_go'), finish: find('com_task/btn_finish'), boss: find('UI_战斗_主界面/btn_boss') ?? find('UI_战斗_主界面/btn_next'),
    fights: game.battleData.isBattleFighting, task: task ? [task.Id, task.Status, task.Param[0] ?? 0] : [0, 0, 0],
  };
})()`;

export const TASK_DONE_STATUS = 3;
/** Windows that don't count, because they close by themselves or lie below everything else. */
export const IGNORED_WINDOWS = /^战斗\/|^UI_(战斗_主界面|主城_主界面|捕捉_主界面|公用.*|通用_引导遮罩|通用_引导手|点击特效|滚动提示|通用_获得物品动效|.*[Tt]ip)$/;
export const BUSY_WINDOWS = /等待菊花|加载|战斗切换|战斗_玩法|BOSS出现/;
/** Buttons to press in a window to which a task has led. The first visible one is pressed, or all in turn if the window is in `IN_TURN_WINDOWS`. */
export const BUTTONS_BY_WINDOW: Record<string, string[]> = {
  UI_我的阵容协战: ['allup', 'save'],
  UI_背包_精灵升星: ['btn_starUp'],
  UI_背包_精灵进化: ['btn_evolution', 'btn_next'],
  UI_战斗_事件选择: ['btns/'],
  UI_战斗_事件_猜拳: ['btn_confirm', 'btn_bu'],
  UI_背包_精灵: ['com_level/btn_starUp', 'com_level/btn_fulllevel'],
};
/** `GIFT_BUTTONS`: buttons on the road whose title is `READY_TITLE` when they have a gift. */
export const READY_TITLE = '可领取', GIFT_BUTTONS = ['btn_online', 'btn_pass', 'btn_cert'];
/**
 * Beginning of the name of the task for which the newcomer raises levels in a pet's window.
 * For all other tasks the guide has already raised this pet, so the newcomer leaves that window.
 */
export const SINGLE_PET_TASK = '给精灵升级';
/**
 * What the newcomer presses after a defeat, to raise the weakest pet of the team for as long
 * as the candy lasts. `MAX_QUICK_FIGHTS`: how often quick fights are used to get more candy.
 */
export const RAISE_PETS_BUTTON = '培养精灵', LEVEL_UP_BUTTONS = ['com_level/btn_starUp', 'com_level/btn_fulllevel'], QUICK_FIGHT_LINK = '快速挂机', MAX_QUICK_FIGHTS = 5;
export const IN_TURN_WINDOWS = new Set(['UI_我的阵容协战']);
export const CLOSE_BUTTONS = ['confirm', 'btn_confirm', 'btn_ok', 'ok', 'btn_sure', 'frame/closeButton', 'closeButton', 'btn_close', 'btn_back', 'btn_return', 'btn_exit', 'btn_leave'];
