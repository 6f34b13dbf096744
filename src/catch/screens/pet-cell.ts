import type { MapPetCatchStatus } from '@proto';
import { getIconUrlById, getLowerPctUrl, getPetMiniUrl } from '@/config/queries/icons.ts';
import { getItemNameById, getRarityId } from '@/config/queries/items.ts';
import { getMapCfg } from '@/config/queries/catching.ts';
import type { KivaronPoolConfig } from '@/config/index.ts';
import { data } from '@/data/index.ts';
import type { CatchablePetEntry } from '@/data/catch/catch-scene-data.ts';
import { parts, UIButton, UIText } from '@/platform/ui/index.ts';
import { child, setPage, setChildText } from '@/ui/presenters/children.ts';

const MAX_SHORT_NAME_LENGTH = 5;
const getBallUrl = (ball = 0) => (ball > 0 ? getIconUrlById(ball) : '');

/** A pet that can be caught: as a tile, or as a wide row with more details. */
export class VT_捕捉_精灵 extends UIButton {
  private readonly ui = parts(this, '通用/捕捉_列表_块状子物体');

  /** Shows the pet with the ball that has caught it on this map. */
  initType0Item({ PetId, BallId }: MapPetCatchStatus): void {
    this.show(getItemNameById(PetId) ?? '', PetId, getRarityId(PetId) ?? 0, BallId);
    this.tooltipText = String(PetId);
  }
  /** Shows the pet with the place where it lives. */
  initType1Item({ name, rarity, info, mapId }: CatchablePetEntry): void {
    const { allMapPetCatchStatusList, hangupData } = data(), pet = info.Monsterid;
    this.show(name, pet, rarity, allMapPetCatchStatusList.find((s) => s.MapId === mapId && s.PetId === pet)?.BallId);
    const badge = child(this, 'load_property'), go = child(this, 'btn_gocatch');
    if (badge) Object.assign(badge, { url: getLowerPctUrl(mapId, pet) });
    setPage(this, 'property', info.FindProbabilityLevel);
    setChildText(this, 'text_hauntedlocation', getMapCfg(mapId)?.MapName ?? '');
    if (go) go.grayed = !(go.touchable = mapId <= hangupData.getMaxHungupMapId());
  }
  /** Shows the pet with its points in the contest. */
  simpleInit({ Monsterid, CatchScore }: Pick<KivaronPoolConfig, 'Monsterid' | 'CatchScore'>): void {
    this.show(`+${CatchScore}`, Monsterid, getRarityId(Monsterid) ?? 0);
    this.ui.ctrl.showScore.setPage(true);
  }

  /** Sets what the button that leads to the pet does. */
  setGoHandler(go: () => void): void {
    child(this, 'btn_gocatch')?.setClick(go);
  }

  private show(name: string, pet: number, rarity: number, ball?: number): void {
    const { text_name, pic_icon, loader_ball, ctrl } = this.ui;
    if (text_name instanceof UIText) text_name.fontSize = [...name].length > MAX_SHORT_NAME_LENGTH ? 16 : 22;
    text_name.text = name;
    pic_icon.url = getPetMiniUrl(pet);
    loader_ball.url = getBallUrl(ball);
    ctrl.rarity.setPage(rarity);
    ctrl.showScore.setPage(false);
  }
}
