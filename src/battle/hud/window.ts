import { clientFormat } from '@/config/queries/formats.ts';
import { type BattlePet, GameDataMgr } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { gameTimer } from '@/platform/timer.ts';
import { parts, type UIComponent } from '@/platform/ui/index.ts';
import { BaseUI, Win } from '@/ui/index.ts';
import { Battle3D } from '../stage/battle-3d.ts';
import type { Extension_战斗_精灵信息 } from '../stage/pet-panel.ts';
import { statePage } from '../stage/states.ts';

const EFFECTS: Partial<Record<string, string>> = { rain: 'xiayu', heavyrain: 'xiayu', sunny: 'darizhao', harshsunlight: 'darizhao', hail: 'bingbao', fog: 'wu', strongwinds: 'luanliu', sandstorm: 'shabao' };

/** Lies over every battle that is shown, and lets it begin. */
export class UI_战斗_玩法 extends Win('战斗/战斗_玩法', BaseUI) {
  override layerName = LayerName.Fixed;
  override dontDestroyWhenClose = true;

  /** What stands at a pet's feet, by its position. */
  getPetHUD(position: number): Extension_战斗_精灵信息 | null {
    return this.getChild<Extension_战斗_精灵信息>(`hud_${position}`);
  }
  /** What stands there until the pet has loaded. */
  getPetWaitHUD(position: number): UIComponent | null {
    return this.getChild(`pets_${position}`);
  }

  override onAwake(): void {
    parts(this.ui.buffPage).close.onClick(this, this.closeBuffInfo);
  }
  override onShow(host?: UIComponent): void {
    if (host?.onStage) host.addChild(this.view!);
    else this.addCurrentViewToLayer();
    this.fitScreen();
    const { battleData } = GameDataMgr.getInstance();
    if (battleData.weather) this.showSkyInfo(battleData.weather);
    battleData.StartBattle();
    gameTimer.callLater(this, this.begin);
  }
  private begin(): void {
    const { battleData, runtimeConfig } = GameDataMgr.getInstance();
    gameTimer.scale = runtimeConfig.battleSpeed;
    battleData.SetPause(false);
  }
  /** Weather over the field, by its `WeatherType`. */
  showSkyInfo(weather: string): void {
    const effect = EFFECTS[weather];
    if (effect) Battle3D.inst?.skillSkyApp.LoadEffect(`EF_${effect}`);
  }
  closeSkyInfo(): void {
    Battle3D.inst?.skillSkyApp.disponse();
  }

  /** Stages are told by their height, other states by what they do. */
  explainStates(states: BattlePet['states']): void {
    const { buffPage, ctrl } = this.ui;
    ctrl.buffInfo.turn(1);
    parts(buffPage).list_item.fill([...states], (row, [name, value]) => {
      const { icon, txt_name, txt_info, ctrl: { showInfo } } = parts(row), isStage = name.endsWith('能力变化');
      parts(icon).ctrl.buffCtrl.turn(statePage(name, value));
      txt_name.text = isStage ? clientFormat(name, value) : name;
      txt_info.text = isStage ? ' ' : clientFormat(name);
      showInfo.turn(isStage ? 1 : 0);
    });
  }
  closeBuffInfo(): void {
    this.ui.ctrl.buffInfo.turn(0);
  }
  override onDestroy(): void {
    this.view?.removeFromParent();
    this.closeBuffInfo();
    this.closeSkyInfo();
    gameTimer.scale = 1;
  }
}
