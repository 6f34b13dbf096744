import { C2S_PetCharacterChange, C2S_PetCharacterUpdate, S2C_PetCharacterChange, S2C_PetCharacterUpdate } from '@proto';
import { type CostEntry, getCharacterConsume } from '@/config/queries/costs.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { UIButton, UIComponent } from '@/platform/ui/index.ts';
import { showUI, UIMgr } from '@/ui/index.ts';
import { setBtnStyle01 } from '@/ui/presenters/costs.ts';
import { setPetCharacter } from '@/ui/presenters/pets.ts';
import { UI_背包_性格说明 } from './nature-chart.ts';
import type { PetPage } from './pages.ts';
import type { PetHub } from './pet-hub.ts';
import { sendPetRequest } from './request.ts';

const MINT_ID = 204004;

/** The controls of the page, which the two pet windows have in different places. */
interface PageControls {
  /** Shows the pet's nature while the player has no new one to decide on. */
  currentNature: UIComponent;
  /** Shows the pet's nature and the new one side by side, with buttons to decide. */
  choice: { com_old: UIComponent; com_new: UIComponent; btn_replace: UIButton; btn_cancel: UIButton; btn_repolished: UIButton };
  /** The buttons that roll a new nature. Each shows the price. */
  rollButtons: UIButton[];
  crystalToggle: UIButton;
  help: UIButton;
  showComparison(on: boolean): void;
  /** Whether the player reads the game's own tip, instead of the error code's text, if the VIP level is too low to pay with crystals. */
  hasVipTip: boolean;
}

/** Page for the pet's nature: rolls a new one, which the player accepts or declines. */
export class PAGE_性格 implements PetPage {
  private cost: CostEntry = { id: 0, num: 0 };
  /** Whether to pay with crystals. Stored here, because other pages of the older window use the same switch. */
  private isUseDiamond = false;

  constructor(private readonly hub: PetHub, private readonly controls: PageControls) {
    const { choice, crystalToggle, help } = controls;
    choice.btn_repolished.onClick(this, this.onPolished);
    choice.btn_replace.onClick(this, () => this.decide(1));
    choice.btn_cancel.onClick(this, () => this.decide(0));
    help.onClick(this, () => showUI(UI_背包_性格说明, hub.getCurrentPetInfo()?.info.Character ?? 0));
    crystalToggle.onClick(this, this.onDiamondPolished);
  }

  refreshUI(): void {
    const { hub, controls } = this, pet = hub.getCurrentPetInfo();
    hub.setLabelListIds([MINT_ID]);
    controls.showComparison(false);
    controls.crystalToggle.selected = this.isUseDiamond;
    if (pet) setPetCharacter(controls.currentNature, pet.info.Character);
    this.showPrice();
  }
  onPetChanged(): void {
    this.showPrice();
  }
  /** Called when the player chooses whether to pay with crystals. */
  onDiamondPolished(): void {
    this.isUseDiamond = this.controls.crystalToggle.selected;
    this.showPrice();
  }
  private showPrice(): void {
    const row = getCharacterConsume(this.hub.getCurrentPetInfo()?.info.CharacterNum ?? 0);
    if (!row) return;
    this.cost = this.isUseDiamond ? { id: ItemId.水晶, num: row.Consumecrystal } : { id: row.Consumeid[0] ?? 0, num: row.Consumenum[0] ?? 0 };
    for (const button of this.controls.rollButtons) setBtnStyle01(button, this.cost.num, this.cost.id);
  }

  /** Requests a new random nature, which the player can accept or decline. */
  onPolished(): void {
    const { controls: { choice, showComparison } } = this, pet = this.hub.getCurrentPetInfo();
    if (!pet) return;
    const offer = (nature: number) => {
      this.refreshUI();
      showComparison(true);
      choice.btn_replace.selected = false;
      setPetCharacter(choice.com_new, nature);
      setPetCharacter(choice.com_old, this.hub.getCurrentPetInfo()?.info.Character ?? 0);
    };
    sendPetRequest(this.hub, C2S_PetCharacterUpdate.create({ PetGuid: pet.guidS, IsUseDiamond: this.isUseDiamond }), S2C_PetCharacterUpdate, ({ PetCharacter }) => offer(PetCharacter), {
      keep({ PetCharacterUpdateTimes }) {
        const now = data().bagData.GetPetByGuid(pet.guidS);
        if (now) now.info.CharacterNum = PetCharacterUpdateTimes;
      },
      notEnough: () => UIMgr.getInstance().showGetWayByCost([this.cost]),
      fail: (code) => this.handleError(code),
    });
  }
  private decide(IsChange: number): void {
    const PetGuid = this.hub.getCurrentPetInfo()?.guidS;
    sendPetRequest(this.hub, C2S_PetCharacterChange.create({ PetGuid, IsChange }), S2C_PetCharacterChange, () => this.refreshUI(), { fail: (code) => this.handleError(code) });
  }
  private handleError(code: number): void {
    if (this.controls.hasVipTip && code === ErrorCode.Err_Vip_Level) UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('vip洗练'));
    else UIMgr.getInstance().showErrorCode(code);
  }
}
