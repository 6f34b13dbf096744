/*
 * Lets the player put together a party for a treasure-hunt task, and shows the party of a task in
 * a second window. In the first window chosenPets is the one source of truth: taps and the
 * one-click button replace it, and draw then derives the slots, the condition marks, the list
 * selection and the gray buttons from it. The filter narrows the pet list only and never changes
 * the party. Starting the task sends the guids of the chosen pets and records them in searchData.
 */
import { C2S_StartTreasureHuntTask, type CompleteTreasureHuntCondition, S2C_StartTreasureHuntTask, type TreasureHunt } from '@proto';
import { TreasureConditionType } from '@/config/queries/modes/hunt.ts';
import { getTreasureInfo } from '@/config/queries/modes/modes.ts';
import { sortPetsGroup } from '@/config/queries/sorting.ts';
import type { BagPet } from '@/data/bag/items.ts';
import { SearchData } from '@/data/side/search-data.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ask } from '@/net/ask.ts';
import { systemTimer } from '@/platform/timer.ts';
import { PetListMode } from '@/ui/cells/pet-list.ts';
import { UIMgr, Win } from '@/ui/index.ts';

const LINE_GAP = 20;

/** Lets the player choose the pets for a task. */
export class UI_寻宝队_派遣精灵 extends Win('寻宝队/寻宝队_派遣精灵') {
  override configRes = ['treasureTasks'];
  private task: TreasureHunt;
  /**
   * The order is the order of the slots. The length never exceeds neededPetCount.
   */
  private chosenPets: BagPet[] = [];
  /**
   * Null shows all pets. Otherwise it is one of the task's own condition objects, compared by
   * identity in draw.
   */
  private filter: CompleteTreasureHuntCondition | null = null;

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_oneclick.onClick(this, this.fillParty);
    this.ui.btn_go.onClick(this, this.startTask);
  }
  override onShow(task: TreasureHunt): void {
    const { com_listPet: pets, text_count } = this.ui;
    this.task = task;
    // Choice and filter belong to one task, so they start empty each time the window is shown.
    this.chosenPets = [];
    this.filter = null;
    text_count.setVars({ count: this.neededPetCount });
    pets.style_showType = pets.style_LockPetUntouchable = true;
    pets.listLineGap = LINE_GAP;
    // Pets that are out with another party stay visible in the list but can't be chosen. The
    // callback below tells the player why.
    pets.untouchablePetGuids = data().searchData.dispatchArr;
    pets.getUntouchableReason = ({ info }) => (info.Lock ? '精灵已上锁' : '精灵在寻宝队');
    pets.init(PetListMode.自定义, (pet) => this.toggle(pet));
    this.showPets();
    this.draw();
  }
  private get neededPetCount(): number {
    // A task without a config row needs 0 pets, so there are no slots and each tap is refused.
    return getTreasureInfo(this.task.TreasureCfgId)?.NeedPetNum ?? 0;
  }
  private showPets(): void {
    const { com_listPet: pets } = this.ui, all = data().bagData.petsData;
    // The list gets a copy, so sorting or changing it leaves the bag's own array alone.
    pets.data_total = this.filter ? SearchData.fillterPetsByConditionType(this.filter, all) : [...all];
    pets.refresh();
  }

  private toggle(pet: BagPet): void {
    const { guidS } = pet, isChosen = this.chosenPets.some((one) => one.guidS === guidS);
    // A full party blocks only additions. With 2 places taken, tapping a third pet shows the tip,
    // while tapping a chosen one still removes it.
    if (!isChosen && this.chosenPets.length >= this.neededPetCount) return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('派遣精灵已满'));
    this.chosenPets = isChosen ? this.chosenPets.filter((one) => one.guidS !== guidS) : [...this.chosenPets, pet];
    this.draw();
  }
  private draw(): void {
    const { list_condition, list_choosedPets, com_listPet, ctrl } = this.ui, { TaskCondition } = this.task;
    // One matching pet is enough for a condition, and the same pet may meet several conditions.
    const isMet = (condition: CompleteTreasureHuntCondition) => this.chosenPets.some((pet) => SearchData.isPetMatchCondition(pet, condition));
    list_condition.fill(TaskCondition, (chip, condition) => {
      chip.init(condition, isMet(condition));
      chip.setClick(() => {
        // Tapping the condition that is already the filter turns the filter off.
        this.filter = this.filter === condition ? null : condition;
        this.showPets();
      });
    });
    // There are as many slots as the task needs: with 3 needed and 1 chosen, the list is the pet,
    // null, null. A tap on a filled slot removes its pet, and an empty slot has no click handler.
    list_choosedPets.fill(Array.from({ length: this.neededPetCount }, (_, i) => this.chosenPets[i] ?? null), (slot, pet) => {
      slot.init(pet);
      slot.setClick(pet ? () => this.toggle(pet) : null);
    });
    com_listPet.selectPetGuids = this.chosenPets.map(({ guidS }) => guidS);
    com_listPet.list_pets.refresh();
    // Despite the name of the check, a true result means that the free pets don't suffice, so it
    // grays the button.
    ctrl.oneClick_gray.setPage(SearchData.checkIsCanOneClick(this.task, data().searchData.getCanDispatchData()));
    ctrl.go_gray.setPage(!TaskCondition.every(isMet) || this.chosenPets.length < this.neededPetCount);
  }

  /** Chooses a pet for each condition, then fills the party with other free pets. */
  private fillParty(): void {
    // The page set by draw doubles as the lock of this button.
    if (this.ui.ctrl.oneClick_gray.selectedPage === 'true') return;
    const { TaskCondition } = this.task, free = data().searchData.getCanDispatchData();
    // If the conditions are all of type 属性, or there are none, the free pets keep their order.
    // Otherwise they are sorted first, which decides both the picks per condition and the fillers.
    const candidates = TaskCondition.every(({ ConditionType }) => ConditionType === TreasureConditionType.属性) ? free : sortPetsGroup(free);
    // A set counts a pet once even if it is the pick for two conditions. With 3 places and one pet
    // for both conditions, the loop further down adds two others.
    const party = new Set<BagPet>();
    for (const condition of TaskCondition) {
      const [best] = SearchData.fillterPetsByConditionType(condition, candidates);
      if (best) party.add(best);
    }
    for (const pet of candidates) if (party.size < this.neededPetCount) party.add(pet);
    // Conditions can yield more pets than there are places: 3 different picks for 2 places keep
    // the first two.
    this.chosenPets = [...party].slice(0, this.neededPetCount);
    this.draw();
  }
  private startTask(): void {
    const { TreasureGuid } = this.task, PetList = this.chosenPets.map(({ guidS }) => guidS), { searchData } = data();
    ask(this, C2S_StartTreasureHuntTask.create({ TreasureGuid, PetList }), S2C_StartTreasureHuntTask, () => this.closeWin(), { keep: () => searchData.startTask(TreasureGuid, PetList) });
  }
}

/** A task's party and conditions. */
export class UI_寻宝队_任务详情 extends Win('寻宝队/寻宝队_任务详情') {
  override configRes = ['treasureTasks'];

  override onShow(task: TreasureHunt): void {
    const { vt_taskInfo, list_assign, list_condition } = this.ui;
    vt_taskInfo.init(task);
    // Moves the progress bar once a second while the window is open.
    systemTimer.loop(1000, this, () => vt_taskInfo.updateBar());
    // Runs over the places and not over PetList, so a place without a pet still gets an empty
    // slot. A guid that the bag doesn't know also ends up as null.
    const places = Array.from({ length: getTreasureInfo(task.TreasureCfgId)?.NeedPetNum ?? 0 }, (_, i) => task.PetList[i]);
    list_assign.fill(places, (slot, guid) => slot.init((guid && data().bagData.GetPetByGuid(guid)) || null));
    list_condition.fill(task.TaskCondition, (chip, condition) => chip.init(condition, false));
  }
}
