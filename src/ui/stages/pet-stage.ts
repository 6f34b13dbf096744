import { CP } from '@/config/queries/formats.ts';
import { getItemNameById, getRarityId } from '@/config/queries/items.ts';
import { getPetGifId, getPetId, getPetTypeId } from '@/config/queries/pets/pets.ts';
import { GetPetAwakeLevelTable } from '@/config/tables/index.ts';
import type { BagPet } from '@/data/bag/items.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Embedded3D } from '@/platform/scene3d/index.ts';
import { type Controller, parts, type UIButton, UIComponent, type UIList, type UILoader, type UIMovieClip, type UIText } from '@/platform/ui/index.ts';
import type { VT_通用_稀有度名称, VT_通用_精灵稀有度背景 } from '../cells/rarity.ts';
import type { GifPet } from '../figures/GifPet.ts';
import { setPetGif2Loader } from '../figures/pet-view.ts';
import { QoViTool } from '../figures/QoViTool.ts';
import { setBall, setSex, setType, setType02 } from '../presenters/pets.ts';
import { setStartList } from '../presenters/stars.ts';

const SPARKLE_URL = UrlConst.getPrefabEffectUIEffect('UI_jingling_star');
const PET_SCALE = 2;

/** The large display of one pet. It doesn't keep the animations that it returns: dispose of the last one before you show another pet. */
export class Extension_通用_精灵舞台 extends UIComponent {
  btn_lock: UIButton;
  bg: VT_通用_精灵稀有度背景;
  loaderPet: UIComponent;
  list_start5: UIList;
  list_type: UIList;
  text_lv: UIText;
  load_ball: UILoader;
  load_sex: UILoader;
  text_battle: UIText;
  text_name: UIText;
  load_rarity: VT_通用_稀有度名称;
  ctrl_showCamp: Controller;
  effect: UIMovieClip | null;
  graph_shiny: UIComponent;
  ctrl_shiny: Controller | null;
  ctrl_awake: Controller | null;
  effScene: Embedded3D | null = null;
  private isShiny = false;
  /** Guid of the pet whose details are shown. */
  private petGuid: string | null = null;

  override constructFromXML(): void {
    super.constructFromXML();
    const { btn_lock, loader_petBg, loader_pet, list_start5, list_type, text_lv, load_ball, load_sex, text_battle, text_name, load_rarity, graph_shiny, eff, ctrl } = parts(this, '通用/通用_精灵舞台');
    Object.assign(this, { btn_lock, bg: loader_petBg, loaderPet: loader_pet, list_start5, list_type, text_lv, load_ball, load_sex, text_battle, text_name, load_rarity, graph_shiny });
    this.ctrl_showCamp = ctrl.ctrl_showCamp;
    this.effect = eff;
    this.ctrl_shiny = ctrl.shiny;
    this.ctrl_awake = ctrl.awakeColor;
  }

  /** `inTeam` marks a pet of the battle team. */
  initPetStage(pet: BagPet, maxLevel: number | null, inTeam = false): GifPet {
    const form = getPetGifId(pet);
    const animation = this.showForm(form);
    this.initPetStageInfo(pet, maxLevel, inTeam);
    return animation;
  }

  /** Shows everything but the animation and its background. If `maxLevel` is null and the pet is still the same, the text keeps its maximum level. */
  initPetStageInfo(pet: BagPet, maxLevel: number | null, inTeam = false): void {
    const { info } = pet, isShiny = info.Shiny === 1;
    const isOther = this.petGuid !== pet.guidS;
    this.petGuid = pet.guidS;
    this.btn_lock.selected = !!info.Lock;
    setStartList(this.list_start5, info.Star);
    setType02(this.list_type, this.getPetTypes(pet));
    this.text_lv.setVar('lv', info.Level);
    if (maxLevel !== null || isOther) this.text_lv.setVar('max', maxLevel === null ? '' : `/${maxLevel}`);
    this.text_lv.flushVars();
    setBall(this.load_ball, info.BallId);
    setSex(this.load_sex, info.Sex);
    this.text_battle.text = CP(pet.getBattle);
    this.load_rarity.setRarityId(getRarityId(getPetGifId(pet)) ?? 0);
    this.ctrl_showCamp.setSelectedPage(String(inTeam));
    this.showName(pet);
    if (isOther || isShiny !== this.isShiny) this.showShiny(isShiny);
  }

  /** Shows a pet by its id, whether the player owns it or not: level, stars, power and marks stay as they are. */
  initPetStageById(id: number, silhouette = false, shiny = false): GifPet {
    const form = getPetId(id, shiny);
    const animation = this.showForm(form, silhouette);
    setType(this.list_type, form);
    this.text_name.text = getItemNameById(form) ?? '';
    this.load_rarity.setRarityId(getRarityId(form) ?? 0);
    this.showShiny(shiny);
    return animation;
  }

  protected getPetTypes(pet: BagPet): readonly number[] {
    return pet.info.PetRaceType;
  }

  private showForm(form: number, silhouette = false): GifPet {
    this.bg.setRarityId(getRarityId(form) ?? 0);
    return setPetGif2Loader(this.loaderPet, form, PET_SCALE, undefined, silhouette, false, this.loaderPet.y + this.loaderPet.height);
  }

  private showName({ name, info }: BagPet): void {
    const row = this.ctrl_awake && GetPetAwakeLevelTable().Get(info.AwakeLevel);
    this.text_name.text = row?.ShowNumber ? `${name}+${row.ShowNumber}` : name;
    if (row) this.ctrl_awake!.setSelectedPage(row.Color);
    else this.ctrl_awake?.setSelectedIndex(0);
  }

  /** Marks a shiny pet: a flash, and a sparkle that stays. */
  private showShiny(on: boolean): void {
    const { effect, effScene } = this;
    this.isShiny = on;
    this.ctrl_shiny?.setSelectedIndex(on ? 1 : 0);
    if (!effect) return;
    effect.visible = on;
    if (on) {
      effect.playing = true;
      effect.setPlaySettings(0, -1, 1, -1, () => (effect.visible = false));
    }
    if (effScene) {
      effScene.active = false;
      effScene.active = on;
    } else if (on) void this.loadSparkle();
  }
  private async loadSparkle(): Promise<void> {
    const ok = await loader.create3d([SPARKLE_URL]);
    // Meanwhile, another pet may be shown, or the stage may be gone.
    if (ok && this.isShiny && !this.isDisposed && !this.effScene) this.effScene = QoViTool.add3dToCom(this.graph_shiny, SPARKLE_URL);
  }
}

/** A stage with an additional text for a gain in power. The window that contains the stage sets this text. */
export class Extension_通用_精灵舞台02 extends Extension_通用_精灵舞台 {
  text_add: UIText;
  ctrl_showLv: Controller;

  override constructFromXML(): void {
    super.constructFromXML();
    const { text_add, ctrl } = parts(this, '通用/通用_精灵舞台02');
    this.text_add = text_add;
    this.ctrl_showLv = ctrl.showLv;
  }
}

/** A stage that shows the types of a mega form. Its lock button changes only when `initPetStageInfo` shows a pet, not when it is tapped. */
export class Extension_通用_精灵舞台03 extends Extension_通用_精灵舞台02 {
  override constructFromXML(): void {
    super.constructFromXML();
    this.btn_lock.changeStateOnClick = false;
  }
  protected override getPetTypes(pet: BagPet): readonly number[] {
    return getPetTypeId(getPetGifId(pet)) ?? [];
  }
}
