/*
 * Lets the player put a team together and save it. Both windows share `TeamEditor`: `open` copies
 * the team and the candidates, each click changes `teamPets`, and `redraw` passes the state to the
 * team view and the pet list. Saving is left to the entry of `teamSavers` for the team's kind, and
 * the window closes when that entry reports completion.
 */
import { type BagPet, FormationType } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import type { Controller, UIButton } from '@/platform/ui/index.ts';
import { type Extension_精灵列表, PetListMode } from '@/ui/cells/pet-list.ts';
import { BaseWin, UIMgr, Win } from '@/ui/index.ts';
import type { Extension_出战阵容带协战 } from './team-with-helper.ts';
import { togglePet } from './line-up.ts';
import { type Extension_出战阵容, type LineUp, getTeamPets } from './own-team.ts';
import { teamSavers } from './team-savers.ts';

/**
 * A pet without battle data counts as having 0 HP and thus as defeated, so this is asked only
 * where lost HP matters.
 */
const isDefeated = (pet: BagPet) => (pet.battlePetInfo?.BattleTempProperty?.Hp ?? 0) <= 0;
const tip = (key: string) => UIMgr.getInstance().showListTip(ConfigHelper.getClientTip(key));
/** Legion teams may use all slots, whatever the player's level is. */
const LEGION_FORMATIONS: readonly FormationType[] = [FormationType.军团防守阵容, FormationType.军团攻击阵容];
const FIGHT_FORMATIONS: readonly FormationType[] = [FormationType.爬塔, FormationType.远征, FormationType.PVP竞技场攻击];

/** Base of the windows in which the player puts a team together. */
class TeamEditor extends BaseWin {
  /**
   * `declare` only narrows the type and creates no field, so the `ui` of the base class stays in
   * use.
   */
  declare readonly ui: { allup: UIButton; save: UIButton; chuzhan: Extension_出战阵容; bag: Extension_精灵列表; ctrl: { btnName: Controller<'save' | 'fight'> } };
  override resName = 'comm';
  override configRes = ['item', 'pet'];
  /** Kind of the edited team. */
  modType: FormationType = FormationType.玩家挂机;
  /** The edited team by slot. It is a copy, so the caller's array doesn't change. */
  teamPets: LineUp = [];
  /** Pets that can be chosen, strongest first. */
  bagInfos: BagPet[] = [];
  /**
   * Whether HP is drawn. If so, defeated pets are refused when clicked.
   */
  showHP = false;
  /**
   * Whether a team without pets may be saved.
   */
  canEmpty = false;
  /** Called when the team has been saved, or with the pets' guids if the caller has to save it. */
  btnCallback: ((guids?: string[]) => void) | null = null;

  override onAwake(): void {
    super.onAwake();
    const { allup, save, chuzhan } = this.ui;
    allup.onClick(this, this.autoFillTeam);
    save.onClick(this, this.save);
    chuzhan.onClickPetCallBack = (_, place) => {
      // Only this slot is emptied; the other pets keep their places.
      this.teamPets[place] = null;
      this.redraw();
    };
  }

  protected open(kind: FormationType, team: LineUp, candidates: readonly BagPet[], showHP: boolean, callback: ((guids?: string[]) => void) | null): void {
    Object.assign(this, { modType: kind, teamPets: [...team], showHP, btnCallback: callback });
    // Sorted as a copy, because the caller's array must not change. `autoFillTeam` relies on the
    // order to pick the strongest pets.
    this.bagInfos = [...candidates].sort((a, b) => b.getBattle - a.getBattle);
    const { ctrl, bag, chuzhan } = this.ui;
    // Must be set before the first `redraw`, since `Refresh` derives the unlocked slots from it.
    chuzhan.areAllUnlocked = LEGION_FORMATIONS.includes(kind);
    ctrl.btnName.setPage(FIGHT_FORMATIONS.includes(kind) ? 'fight' : 'save');
    bag.init(PetListMode.自定义, (pet) => this.togglePet(pet), null, [...this.bagInfos], showHP);
    this.follow(this.redraw);
  }
  private redraw(): void {
    const { chuzhan, bag } = this.ui;
    chuzhan.Refresh(this.teamPets, this.showHP);
    // The selection is updated before `onClassifyChange`, so that the list refreshes with the new
    // team.
    bag.selectPetGuids = getTeamPets(this.teamPets).map((pet) => pet.guidS);
    bag.onClassifyChange();
  }

  private togglePet(pet: BagPet): void {
    if (this.showHP && isDefeated(pet)) return tip('精灵已猝');
    // Calls the imported function, not this method. It changes `teamPets` in place and uses the
    // slot states from the last `Refresh`. With three slots unlocked and three pets chosen, a
    // fourth is refused, while a click on a chosen one removes it.
    if (togglePet(this.teamPets, pet, this.ui.chuzhan.unlockStates) === 'full') return tip('阵容已经达到最大数');
    this.redraw();
  }
  private autoFillTeam(): void {
    if (this.areAllDefeated) return tip('远征全员倒下');
    const able = this.modType === FormationType.远征 ? this.bagInfos.filter((pet) => !isDefeated(pet)) : this.bagInfos;
    // Replaces the whole team, including pets chosen by hand. With four slots unlocked, the first
    // four of the sorted list fill slots 0 to 3.
    this.teamPets = able.slice(0, this.ui.chuzhan.unlockCount);
    this.redraw();
  }

  private get areAllDefeated(): boolean {
    // The length check is needed because `every` is true for an empty list.
    return this.modType === FormationType.远征 && this.bagInfos.length > 0 && this.bagInfos.every(isDefeated);
  }

  private save(): void {
    // Empty slots are dropped, so [A, null, B] is saved as [A, B]. The callback is kept in a
    // variable because `onDestroy` clears the field, and the answer may come later than that.
    const guids = getTeamPets(this.teamPets).map((pet) => pet.guidS), { btnCallback } = this;
    if (!guids.length && !this.canEmpty) return tip(this.areAllDefeated ? '远征全员倒下' : '阵容至少保留一位');
    const save = teamSavers[this.modType];
    if (!save) return console.error('保存阵容时候未知类型');
    // The window closes only when the saver calls back. If saving fails, it stays open with the
    // team as edited.
    save(guids, (...result) => {
      btnCallback?.(...result);
      this.closeWin();
    });
  }
  override onDestroy(): void {
    this.teamPets = this.bagInfos = [];
    this.btnCallback = null;
  }
}

/** Editor for the teams of the arena. */
export class UI_我的阵容防守 extends Win('通用/通用_我的阵容防守', TeamEditor) {
  override onShow(kind: FormationType, team: LineUp, candidates: readonly BagPet[], showHP = false, canEmpty = false, callback: ((guids?: string[]) => void) | null = null): void {
    // Set here because `open` doesn't take it; the other editor keeps the default and refuses
    // empty teams.
    this.canEmpty = canEmpty;
    this.open(kind, team, candidates, showHP, callback);
  }
}

/** Editor for teams that a friend's pet can join: main line, tower and expedition. */
export class UI_我的阵容协战 extends Win('通用/通用_我的阵容协战', TeamEditor) {
  /**
   * True from `onAwake` until `onDestroy`, so other code can ask whether this editor exists
   * without holding an instance.
   */
  static isActive = false;

  override onAwake(): void {
    super.onAwake();
    UI_我的阵容协战.isActive = true;
  }
  override onShow(kind: FormationType, team: LineUp, candidates: readonly BagPet[], showHP = false, callback: (() => void) | null = null): void {
    // The helper is set up for this kind of team before `open` draws the team.
    (this.ui.chuzhan as Extension_出战阵容带协战).initHelp(kind);
    this.open(kind, team, candidates, showHP, callback);
  }
  override onDestroy(): void {
    UI_我的阵容协战.isActive = false;
    super.onDestroy();
  }
}
