import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { SwitchMgr } from '@/config/switches.ts';
import { data, guide } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ItemId } from '@/framework/ids.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { openWindow, showUI } from '@/ui/index.ts';
import { UI_弹窗_精灵球不足 } from '../balls/no-balls.ts';
import { UI_捕捉_大师球选择精灵界面 } from '../balls/master-choice.ts';

/** Id of the guide that explains the balls. It runs at most once. */
const BALL_GUIDE_ID = 300001;
const OPEN_PAGE = '打开', CLOSED_PAGE = '关闭';
type Hud = Parts<'捕捉/捕捉_房间界面'>;
const getRoomMgr = () => CatchRoomMgr.getInstance();

/** Lets the player choose the ball for the next throws. */
export class BallChoice {
  constructor(private readonly ui: () => Hud, private readonly onChange: () => void) {
    const { btn_changeBall, layer_close, com_ballList, ctrl } = ui(), { list_ball, btn_ballmarket02 } = parts(com_ballList);
    btn_changeBall.onClick(this, () => {
      // Close the list of skills: it opens at the same position as the list of balls.
      ctrl.showSkill.setPage(0);
      ctrl.ctrl_ball.setPage(ctrl.ctrl_ball.selectedPage === OPEN_PAGE ? CLOSED_PAGE : OPEN_PAGE);
      guide.openClickGuide(BALL_GUIDE_ID);
    });
    layer_close.onClick(this, this.close);
    btn_ballmarket02.onClick(this, () => {
      openWindow('UI_主城_精灵球集市');
      this.close();
    });
    if (CopyrightMgr.getInstance().isCopyright) parts(btn_ballmarket02).title.setVars({ name: '石头' });
    list_ball.children.forEach((cell) => cell.setClick(() => this.choose(Number(cell.name))));
  }
  private close(): void {
    this.ui().ctrl.ctrl_ball.setPage(CLOSED_PAGE);
  }

  /** Selects the first kind of ball that the player has, except the master ball, which is never thrown. */
  selectOwnedBall(): void {
    const owned = data().bagData.balls.find(({ ItemId: id, ItemNum }) => ItemNum > 0 && id !== ItemId.大师球);
    getRoomMgr().selectedBallInfo = owned?.ItemId ?? ItemId.精灵球;
  }
  choose(ball: number): void {
    if (ball === ItemId.大师球) showUI(UI_捕捉_大师球选择精灵界面);
    else getRoomMgr().selectedBallInfo = ball;
    this.close();
    this.onChange();
  }
  refresh(): void {
    const { btn_changeBall, com_ballList } = this.ui(), { bagData } = data(), chosen = getRoomMgr().selectedBallInfo;
    const { icon, num } = parts(btn_changeBall);
    icon.url = `ui://精灵球/${chosen}`;
    num.text = String(bagData.getItemAmount(chosen));
    for (const [i, { ItemId: id, ItemNum }] of bagData.balls.entries()) {
      const cell = parts(com_ballList).list_ball.children[i]!;
      cell.initByIdNum(id, ItemNum);
      cell.ShowInfo(false);
      cell.tooltipText = '';
      parts(cell).ctrl.showSelectedBox.setPage(id === chosen);
    }
  }

  /** Called when the player taps to throw. Without balls of the chosen kind, offers to get more. */
  readonly throwBall = (): void => {
    if (data().bagData.getItemAmount(getRoomMgr().selectedBallInfo) > 0) return getRoomMgr().throwBallByMousePos();
    if (CopyrightMgr.getInstance().isCopyright) return;
    showUI(UI_弹窗_精灵球不足);
    // A player who doesn't want more balls goes on with another kind that they still have.
    this.selectOwnedBall();
    this.onChange();
  };
  /** Shows by how many levels the catch rate of the chosen ball is raised. */
  refreshRate(): void {
    const levels = data().roomData.me?.BallUpList ?? [], level = levels.find(({ BallId }) => BallId === getRoomMgr().selectedBallInfo)?.UpLevel ?? 0;
    this.ui().ctrl.rate.setPage(SwitchMgr.getInstance().isShowShinyUp() ? level : 0);
  }
}
