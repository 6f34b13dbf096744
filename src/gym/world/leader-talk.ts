import { C2S_GetGymDataByGuid, S2C_GetGymDataByGuid } from '@proto';
import { GetNpcTable, type GymCoordinatesConfig } from '@/config/index.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { type Node3D, worldToStage } from '@/platform/scene3d/index.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { parts, type UIComponent, UIPackage, uiRoot } from '@/platform/ui/index.ts';
import type { NPC3D } from '@/ui/figures/index.ts';
import { getWindow, openWindow } from '@/ui/index.ts';
import { Curtain, UI_道馆_电影镜头 } from './curtain.ts';

const THINK_DURATION_MS = 1200, SPEECH_DURATION_MS = 1500;
/** Position of the exclamation mark, beside the leader's head. Above most heads, the gym's label would hide it. */
const EXCLAIM_POSITION = [0.95, 0.65, 5] as const;
/** From this number of characters on, the bubble has two lines. */
const MIN_TWO_LINES_LENGTH = 13;
/** Distance in pixels from the leader's feet up to the bubble. */
const BUBBLE_OFFSET = 96;
const BUBBLE_PADDING = 16, LETTER_WIDTH = 24, MIN_TEXT_WIDTH = 44, ONE_LINE_HEIGHT = 34, TWO_LINES_SIZE = [267, 68] as const;

interface Speaker {
  readonly cfg: GymCoordinatesConfig;
  readonly ui: UIComponent;
  readonly camera: Node3D;
  readonly npc: NPC3D | null;
  readonly isGuide: number;
}

/** The leader of a gym greets the player. Then either his window opens for a fight, or the camera moves to the leader who must be beaten first. */
export class LeaderTalk {
  private bubble: UIComponent | null = null;
  private isTalking = false;

  constructor(private readonly speaker: Speaker) {}

  begin(): void {
    const { cfg, npc } = this.speaker;
    this.isTalking = true;
    uiRoot.touchable = false;
    ListenerMgr.inst.event(GameEventType.Camp_Focus_Gym, cfg.GymID);
    this.setHudHidden(true);
    UI_道馆_电影镜头.Show(Curtain.half);
    if (npc?.isInit) npc.showExclaim(THINK_DURATION_MS / 1000).exclaim?.localPosition.set(...EXCLAIM_POSITION);
    gameTimer.once(THINK_DURATION_MS, this, this.speak);
  }
  private setHudHidden(on: boolean): void {
    getWindow('UI_道馆_主界面')?.ui.ctrl.hideUI.setPage(on);
  }

  private get canFight(): boolean {
    return data().gymData.checkGymTaskIsCanFightByGymId(this.speaker.cfg.GymID) || this.speaker.isGuide > 0;
  }
  private speak(): void {
    const { cfg, ui, npc, camera } = this.speaker, { canFight } = this;
    const text = canFight ? GetNpcTable().Get(cfg.LeaderID)?.Chat[0] || ConfigHelper.getClientTip('道馆挑战对话') : ConfigHelper.getClientTip('道馆挑战未满足');
    const bubble = (this.bubble = UIPackage.createObject('通用', '通用_简单对话') as UIComponent), { title, trans } = parts(bubble, '通用/通用_简单对话');
    title.text = text;
    const [w, h] = text.length >= MIN_TWO_LINES_LENGTH ? TWO_LINES_SIZE : [Math.max(MIN_TEXT_WIDTH, LETTER_WIDTH * text.length), ONE_LINE_HEIGHT];
    bubble.setSize(w + 2 * BUBBLE_PADDING, h + 2 * BUBBLE_PADDING);
    title.setSize(w, h);
    bubble.setPivot(0.5, 1, true);
    ui.addChild(bubble);
    const at = npc?.isInit && npc.root ? worldToStage(camera, npc.root.position) : { x: ui.x, y: ui.y }, local = ui.stageToLocal(at.x, at.y);
    bubble.setXY(local.x, local.y - BUBBLE_OFFSET);
    trans.trans_show.play();
    gameTimer.once(SPEECH_DURATION_MS, this, this.finish);
  }

  private finish(): void {
    const { canFight, speaker: { cfg, isGuide } } = this, { gymData } = data();
    this.end();
    if (!canFight) return ListenerMgr.inst.event(GameEventType.Camp_Focus_Gym, gymData.getPreFightGymByGymId(cfg.GymID));
    ask(gymData, C2S_GetGymDataByGuid.create({ GymGuid: cfg.GymID, GetNpc: true, IsGuide: isGuide >= 0 }), S2C_GetGymDataByGuid, ({ GymInfo: gym }) => {
      if (gym) openWindow('UI_阵营_NPC', gym);
    });
  }

  /** Called however the talk ends, so that the player can tap and see everything again. */
  end(): void {
    if (!this.isTalking) return;
    this.isTalking = false;
    clearTimers(this);
    this.bubble?.dispose();
    this.bubble = null;
    uiRoot.touchable = true;
    this.setHudHidden(false);
    UI_道馆_电影镜头.Close();
  }
}
