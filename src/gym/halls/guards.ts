import type { GymInfo, GymPetInfo, SimplePlayerInfo } from '@proto';
import { GetGymUpdateTable, GetPetAwakeLevelTable } from '@/config/index.ts';
import { CP } from '@/config/queries/formats.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { FULL_DRIVE_PERCENT } from '@/config/queries/modes/gyms.ts';
import { getPetId } from '@/config/queries/pets/pets.ts';
import { UiConst } from '@/config/UiConst.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { escapeMarkup, fillTemplate } from '@/platform/ui/letters/markup.ts';
import { parts, UIButton, UIComponent, type UIText } from '@/platform/ui/index.ts';
import { clearFigure } from '@/ui/figures/index.ts';
import { setPetGif2Loader } from '@/ui/figures/pet-view.ts';
import type { Extension_玩家头像信息方形头像道馆 } from '@/ui/heads/square.ts';
import { openWindow } from '@/ui/index.ts';

const MAX_EXTRA_DRIVE = 25;
const PETS_PER_PAGE = 6, FRONT_ROW_SIZE = 3;

/** Shows a pet's drive in percent. Drive above 100 % fills a second bar. */
export function showDrive(drive: UIComponent, value: number): void {
  const { ctrl, bar, bar2 } = parts(drive, '道馆/道馆_干劲');
  ctrl.color.setPage(value > FULL_DRIVE_PERCENT ? 'yellow' : 'green');
  bar.value = Math.min(FULL_DRIVE_PERCENT, value);
  bar2.value = Math.max(0, Math.min(MAX_EXTRA_DRIVE, value - FULL_DRIVE_PERCENT));
}

/**
 * Writes the first player's name, and the number of players if there are several. `one` and `several` are the keys of the two text templates.
 * Without players, the text is cleared, because rows are reused for other gyms.
 */
function describePlayers(text: UIText, players: readonly SimplePlayerInfo[], [one, several]: readonly [string, string]): void {
  const [first] = players;
  text.text = first ? fillTemplate(ConfigHelper.getClientTip(players.length > 1 ? several : one), { player: escapeMarkup(first.PlayerName), num: players.length }) : '';
}
function showPortraits(heads: readonly Extension_玩家头像信息方形头像道馆[], players: readonly SimplePlayerInfo[]): void {
  for (const [i, head] of heads.entries()) head.RefreshByNetPlayer(players[i]);
}

/** Slot for one defender. It may be empty or locked. */
export class VT_阵营_宠物 extends UIButton {
  private readonly ui = parts(this, '道馆/阵营宠物站台');

  InitByGymPetInfo(info: GymPetInfo | null, place: number, isLocked: boolean): void {
    const { ctrl, icon, text_name, text_lv, drive } = this.ui, pet = info?.PetData;
    ctrl.isEmpty.setPage(!pet);
    ctrl.lock.setPage(!pet && isLocked);
    if (!info || !pet) return clearFigure(icon);
    const form = getPetId(pet.ConfigId, pet.Shiny === 1);
    setPetGif2Loader(icon, form, place < FRONT_ROW_SIZE ? 1.25 : 1, undefined, false, false, icon.height);
    text_name.text = getItemNameById(pet.ConfigId) ?? '';
    text_lv.setVars({ lv: pet.Level });
    const colour = GetPetAwakeLevelTable().Get(pet.AwakeLevel)?.Color;
    if (colour !== undefined) ctrl.awakeColor.setPage(colour as never);
    ctrl.shiny.setPage(pet.Shiny === 1 ? 1 : 0);
    showDrive(drive, info.DriveValue);
  }
}

/** List of a gym's defenders, with six of them on each page. */
export class VT_阵营_宠物展示 extends UIComponent {
  private readonly ui = parts(this, '道馆/阵营宠物列表');
  private gym: GymInfo | null = null;
  private slotCount = 0;
  /** Page number, from 1. */
  private page = 1;
  private get pageCount(): number {
    return Math.max(1, Math.ceil(this.slotCount / PETS_PER_PAGE));
  }

  override constructFromXML(): void {
    super.constructFromXML();
    const { bg, left, right } = this.ui;
    bg.url = UrlConst.BigPic_精灵队伍;
    left.onClick(this, () => this.showPage(this.page - 1));
    right.onClick(this, () => this.showPage(this.page + 1));
  }
  /** Shows the gym's defenders. Stays on the current page if the list already shows this gym. */
  InitByGymPets(gym: GymInfo, _pets: readonly GymPetInfo[], slotCount: number): void {
    const isSame = this.gym?.GymGuid === gym.GymGuid;
    Object.assign(this, { gym, slotCount });
    this.ui.ctrl.empty.setPage(!gym.GymPetList.length);
    this.showPage(isSame ? Math.min(this.page, this.pageCount) : 1);
  }
  private showPage(page: number): void {
    const { ui, pageCount, slotCount } = this, gym = this.gym!, pets = gym.GymPetList;
    this.page = page;
    for (const i of [0, 1, 2, 3, 4, 5] as const) {
      const at = PETS_PER_PAGE * (page - 1) + i, stand = ui[`pet${i}`];
      stand.visible = pets.length > 0;
      stand.InitByGymPetInfo(pets[at] ?? null, i, at >= slotCount);
      stand.setClick(pets[at] ? () => openWindow('UI_道馆_宠物', gym, at) : null);
    }
    ui.ctrl.morePage.setPage(pageCount < 2 || !pets.length ? 'null' : page === 1 ? 'right' : page === pageCount ? 'left' : 'both');
  }
}

/** Shows the defenders of a gym, and the players who attack it now. */
export class VT_道馆_守军 extends UIComponent {
  private readonly ui = parts(this, '道馆/道馆_守军');

  show(gym: GymInfo): void {
    const { pets, num_pets, txt_power, num_drive, playerName2, c0, c1, c2, ctrl } = this.ui, { gymData } = data(), challengers = gym.CurChallengePlayerList;
    num_pets.text = `${gym.GymPetList.length}/${gym.PetMaxCount}`;
    txt_power.text = CP(gymData.getGymPetListFightPower(gym.GymPetList));
    num_drive.text = `${gymData.getGymDriveValue(gym)}%`;
    // A gym that falls to a lower level keeps its defenders, so there can be more of them than places.
    pets.InitByGymPets(gym, gym.GymPetList, Math.max(gym.GymPetList.length, GetGymUpdateTable().Get(gym.Level)?.KivaronSets ?? gym.PetMaxCount));
    ctrl.fightNum.setPage(Math.min(3, challengers.length));
    describePlayers(playerName2, challengers, ['道馆挑战一个玩家', '道馆挑战多个玩家']);
    showPortraits([c0, c1, c2], challengers);
  }
}

/** Shows the players who hold a gym, and their camp. */
export class VT_道馆_驻守者 extends UIComponent {
  private readonly ui = parts(this, '道馆/道馆_驻守者');

  show({ Camp, OccupiedPlayerList: holders }: GymInfo): void {
    const { campIcon, playerName, p0, p1, p2, ctrl } = this.ui;
    parts(campIcon).ctrl.camp.setPage(UiConst.getCampIconIndex(Camp));
    ctrl.helperNum.setPage(Math.max(0, Math.min(2, holders.length - 1)));
    describePlayers(playerName, holders, ['道馆占领一个玩家', '道馆占领多个玩家']);
    showPortraits([p0, p1, p2], holders);
  }
}
