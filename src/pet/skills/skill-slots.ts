import type { UIComponent, UIList } from '@/platform/ui/index.ts';
import { typeProvider } from '@/ui/presenters/pets.ts';

/** Shows how many slots of the skill plate a skill or feature takes. The marks of a skill have the colour of its type. */
export function showSlotCost(list: UIList<UIComponent>, cost: number, type = 0): void {
  list.fill(Array<number>(cost).fill(type), typeProvider);
}
