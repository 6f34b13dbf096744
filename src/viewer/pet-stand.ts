/*
 * Keeps a position in the species list and one in the effects list, and draws from them into the
 * panel parts it was given. Each change of species, colour or side goes through `show`, which
 * builds the pet anew.
 */
import { SHINY, species } from '../../content/art/species.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import type { UIComponent, UIText } from '@/platform/ui/index.ts';
import { type GifPet, QoViTool, setPetGif2Loader } from '@/ui/figures/index.ts';

const effects = ['UI_UP_1', 'UI_evolution_1', 'UI_jinglingjuexing', 'UI_duanzao', 'UI_jingling_star', 'UI_CYLX_tb', 'UI_chuanshuochumo', 'UI_ronglian', 'UI_win'];

/** Shows one species of pet at a time in the panel, and plays effects over it. */
export class PetStand {
  shiny = false;
  isBackShown = false;
  private index = 1;
  private effect = 0;
  private pet: GifPet | null = null;
  private scene: ReturnType<typeof QoViTool.add3dToCom> | null = null;

  constructor(private readonly box: UIComponent, private readonly effectBox: UIComponent, private readonly name: UIText, private readonly note: UIText) {
    this.show();
  }

  switchPet(by: number): void {
    // Adding the length keeps the index from going negative: with 10 species, -1 from index 0
    // gives 9 % 10 = 9.
    this.index = (this.index + by + species.length) % species.length;
    this.show();
  }

  show(): void {
    const { id, name, types, rarity } = species[this.index]!;
    this.pet?.disponse();
    this.pet = setPetGif2Loader(this.box, this.shiny ? id + SHINY : id, 1.6, 0, false, this.isBackShown);
    this.name.text = name;
    this.note.text = `${types.join(' ')}  ${'★'.repeat(rarity)}`;
  }

  async play(): Promise<void> {
    // The counter advances before the load, so an effect that fails to load is passed over next
    // time. After the ninth effect, 9 % 9 = 0 starts again.
    const url = UrlConst.getPrefabEffectUIEffect(effects[this.effect++ % effects.length]!);
    if (!(await loader.create3d([url]))) return;
    // Removed only now, so the previous effect stays until its successor is loaded.
    QoViTool.garbageScene(this.scene);
    this.scene = QoViTool.add3dToCom(this.effectBox, url);
  }
}
