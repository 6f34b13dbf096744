import type { CatchRoomPlayerInfo } from '@proto';
import { UrlConst } from '@/framework/url-const.ts';
import { parts, UIButton, UIComponent, UILabel, type UIList } from '@/platform/ui/index.ts';
import { GetCatchEventTitleTable } from '@/config/index.ts';

/** Banner of the contest's season. */
export class Extension_通用赛季组件 extends UIComponent {
  private readonly ui = parts(this, '捉宠PK赛/捉宠_赛季信息');

  override constructFromXML(): void {
    super.constructFromXML();
    this.ui.loader.url = UrlConst.BigPic_捉宠PK;
  }
}

/** A slot of the waiting room, with or without a player. */
export class VT_捉宠_玩家匹配状态 extends UIButton {
  private readonly ui = parts(this, '捉宠PK赛/VT_玩家匹配状态');
  private shownPlayerId = '';

  init(state: number, player?: CatchRoomPlayerInfo): void {
    this.ui.ctrl.state.setPage(state);
    const isNew = player && this.shownPlayerId !== player.PlayerId;
    this.shownPlayerId = player?.PlayerId ?? '';
    if (!player) return;
    this.ui.player.RefreshByCatchPlayerInfo(player);
    this.ui.txt_name.text = player.PlayerName;
    if (isNew) this.ui.trans.come.play();
  }
}

/** A line of the live ranking. */
export class VT_捉宠_排名 extends UILabel {
  private readonly ui = parts(this, '捉宠PK赛/VT_捉宠_排名');

  init(name: string, score: number, place: number): void {
    this.ui.ctrl.rank.setPage(place <= 3 ? place : 0);
    this.ui.score.text = String(score);
    this.ui.text_rank.text = String(place);
    this.title = name;
  }
}

/** Fills a list with titles: each cell gets the title's picture, and also its name if the cell shows text. */
export function showTitles(list: UIList<{ icon: string } & UILabel>, ids: readonly number[]): void {
  list.fill(ids.flatMap((id) => GetCatchEventTitleTable().Get(id) ?? []), (cell, { Icon, CatchEventTitle }) => {
    Object.assign(cell, { icon: `ui://捉宠PK赛/${Icon}`, title: CatchEventTitle });
  });
}
