/*
 * Adds a slot for a friend's pet to the team strip and keeps it in step with `helpPetData`, which
 * has a separate field for each supported kind of team. A refresh reads the field for the current
 * kind, while choosing or removing a pet writes it first. Both paths end in `show`, which updates
 * the slot and the helper's fight power together.
 */
import type { FriendHelpPet } from '@proto';
import { BagPet, data, FormationType } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';
import { Extension_出战阵容, type LineUp } from './own-team.ts';

/** Field of `helpPetData` that holds the friend's pet chosen for this kind of team. */
const HELP_PET_FIELDS = { [FormationType.玩家挂机]: 'helpPet', [FormationType.爬塔]: 'skyHelpPet', [FormationType.远征]: 'expeditionHelpPet' } as const;

/** The player's own team, with an extra slot for a friend's pet. */
export class Extension_出战阵容带协战 extends Extension_出战阵容 {
  /** Kind of the team. */
  battleModType: FormationType = FormationType.玩家挂机;
  helpPet: FriendHelpPet | null = null;
  private readonly helpUi = parts(this, '通用/通用_精灵出战阵容协战');

  override constructFromXML(): void {
    super.constructFromXML();
    this.helpUi.petHelp.onClick(this, () => this.choose(null));
    this.helpUi.petHelpEmpty.onClick(this, this.openChooser);
  }
  override Refresh(pets: LineUp, showHp = false): void {
    super.Refresh(pets, showHp);
    this.initHelp(this.battleModType);
  }
  initHelp(kind: FormationType): void {
    this.battleModType = kind;
    // A kind that isn't in the table gives undefined here, and the slot is then shown empty.
    const field = HELP_PET_FIELDS[kind as keyof typeof HELP_PET_FIELDS];
    this.show(field ? data().helpPetData[field] : null);
  }

  private openChooser(): void {
    data().helpPetData.getFriendHelpData(() => {
      // The friends' list may arrive after this strip is disposed, and then no window should open.
      if (!this.isDisposed) openWindow('UI_选择好友协战精灵', this.battleModType, (helper: FriendHelpPet) => this.choose(helper));
    });
  }
  private choose(pet: FriendHelpPet | null): void {
    const field = HELP_PET_FIELDS[this.battleModType as keyof typeof HELP_PET_FIELDS];
    // Stored even if the strip is disposed by now, so that the choice isn't lost: the next refresh
    // reads it from here.
    if (field) data().helpPetData[field] = pet;
    if (!this.isDisposed) this.show(pet);
  }
  private show(pet: FriendHelpPet | null): void {
    const record = pet?.HelpPet;
    this.helpPet = pet;
    this.helpUi.ctrl.existHelpPet.setPage(!!record);
    if (record) this.helpUi.petHelp.initByIpet(record);
    this.SetHelpFightPower(record ? new BagPet().init(record).getBattle : 0);
  }
}
