/*
 * Lets the player spend items on one skill of the selected pet: a part of a learning machine goes
 * through `raise` and `addPower`, a booster through `chooseBooster` and `addUses`. Both paths send
 * a request for a single item, and the reply is written into the pet's data in `keep`, from which
 * `draw` takes its numbers. `onShow` must store the opened skill before it starts `draw`, because
 * `record` searches the pet's skills by that id and falls back to the opened record itself.
 */
import { C2S_AddSkillPower, C2S_AddSkillPP, S2C_AddSkillPower, S2C_AddSkillPP, type Skill } from '@proto';
import { Rarity } from '@/config/enums.ts';
import { getName } from '@/config/queries/items.ts';
import { getUpgradeSkillConsume, getSkillExpBar } from '@/config/queries/pets/skills.ts';
import { GetSkillTable } from '@/config/tables/index.ts';
import { BagMgr, type BagPet, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { parts } from '@/platform/ui/index.ts';
import { UI_背包_物体列表弹窗 } from '@/ui/common/item-picker.ts';
import { UIMgr, UIQueueName, Win } from '@/ui/index.ts';
import { isSilencedToday, silenceToday } from '@/ui/once-a-day.ts';
import { sendPetRequest } from '../grow/request.ts';
import { showSlotCost } from './skill-slots.ts';

/** Item id of the smaller booster. Boosters add uses to a skill. */
const SMALL_BOOSTER_ID = 204005;

const tip = (key: string) => ConfigHelper.getClientTip(key);

/** Raises a skill's power with parts of learning machines, and its number of uses in a fight with boosters. */
export class UI_背包_精灵技能提升 extends Win('背包/背包_精灵技能提升') {
  private openedSkill: Skill;
  /**
   * Level at the opening or in the last reply. `addPower` compares with it to tell a gained level
   * from mere experience.
   */
  private seenLevel = 0;

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_add.onClick(this, this.chooseBooster);
  }
  override onShow(skill: Skill): void {
    this.openedSkill = skill;
    this.seenLevel = this.record.CurLevel;
    this.follow(this.draw);
  }
  private get pet(): BagPet | null {
    return BagMgr.getInstance().PetSelected;
  }
  /** The skill's current record: every update of the pet replaces it. */
  private get record(): Skill {
    return this.pet?.info.PetSkill.find(({ SkillId }) => SkillId === this.openedSkill.SkillId) ?? this.openedSkill;
  }

  private draw(): void {
    const { ui, record } = this, row = GetSkillTable().Get(record.SkillId);
    if (!row) return;
    // A `RealPower` of 0 gives way to the configured power, and text that isn't a number becomes
    // 0. With 0 and '40' the window shows 40 and `41 (+1)`, or the tip 已满级 at the last level.
    const { CurLevel, PP } = record, power = record.RealPower || Number(row.Proshow) || 0, isBest = CurLevel === row.PropertyLvNum;
    ui.text_name.text = row.Name;
    parts(ui.skillStyle).ctrl.type.setPage(row.Style);
    ui.txt_point.setVars({ p: PP }).flushVars();
    ui.txt_power.setVars({ p: power, next: isBest ? tip('已满级') : `${power + 1} (+1)` }).flushVars();
    showSlotCost(ui.list_slot, row.SkillMosaicCost, row.Type);
    const { max, value } = getSkillExpBar(row, record);
    ui.bar.max = max;
    ui.bar.value = value;
    ui.list_item.fill(getUpgradeSkillConsume(row.Type), (cell, { id, count, rarity }) => {
      const { item } = parts(cell);
      cell.title = getName(id) ?? '';
      item.initByIdNum(id, count);
      item.ShowInfo(false);
      cell.setClick(() => this.raise(id, rarity));
    });
  }

  // --- power --------------------------------------------------------------------------------------------------------

  /** Before rare parts are used up, the player is asked, and can silence the question for a day. */
  private raise(item: number, rarity: number): void {
    // The player id in the key keeps one player's choice from silencing the question for another
    // on the same device.
    const key = `skillLvlUp${data().playerData.id}`;
    if (rarity <= Rarity.传说 || isSilencedToday(key)) return this.addPower(item);
    // The toggle is read after the player confirms, so ticking it alone silences nothing.
    const dialog = UIMgr.getInstance().showPopupTipWindow1Btn(tip('提示'), tip('消耗碎片'), () => {
      this.addPower(item);
      if (dialog.toggle.selected) silenceToday(key);
    });
    dialog.showToggle();
  }
  private addPower(ItemId: number): void {
    const PetGuid = this.pet?.guidS, { SkillId } = this.record;
    if (!PetGuid) return;
    // From level 1, a reply with level 2 plays the animation, and the next reply with level 2
    // doesn't.
    const done = ({ CurLevel }: S2C_AddSkillPower) => {
      if (CurLevel > this.seenLevel) this.ui.trans.transNum.play();
      this.seenLevel = CurLevel;
    };
    sendPetRequest(this, C2S_AddSkillPower.create({ PetGuid, SkillId, ItemId, ItemCount: 1 }), S2C_AddSkillPower, done, {
      spinner: false,
      // Looks the pet up again, because the player may have selected another one meanwhile.
      keep({ CurLevel, RealPower, TotalExp }) {
        const pet = data().bagData.GetPetByGuid(PetGuid), skill = pet?.info.PetSkill.find((known) => known.SkillId === SkillId);
        if (skill) pet!.updateSkillData(skill, CurLevel, RealPower, TotalExp);
      },
    });
  }

  // --- uses ---------------------------------------------------------------------------------------------------------

  private chooseBooster(): void {
    const { pet, record: { SkillId } } = this, boosters = data().bagData.getPPItem();
    if (!pet) return;
    if (!boosters.length) return UIMgr.getInstance().open获取途径(SMALL_BOOSTER_ID);
    const picker = UI_背包_物体列表弹窗.Show(boosters, ItemClassify.CULTIVATE, UIQueueName.背包_精灵培养, () => {
      // Runs after `picker` has been assigned, and sends nothing if no booster is selected. The
      // guid and skill id come from the moment of opening, so a later change of selection doesn't
      // redirect the booster.
      const ItemId = picker.SelectedInfo?.id;
      if (ItemId) this.addUses(pet.guidS, SkillId, ItemId);
    });
    picker.setFrameStyle(false, true, '提升剂', '使用');
  }
  private addUses(PetGuid: string, SkillId: number, ItemId: number): void {
    sendPetRequest(this, C2S_AddSkillPP.create({ PetGuid, SkillId, ItemId, ItemCount: 1 }), S2C_AddSkillPP, undefined, {
      keep: ({ SkillPP }) => data().bagData.GetPetByGuid(PetGuid)?.setSkillPP(SkillId, SkillPP),
    });
  }
}
