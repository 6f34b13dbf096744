import type { UIComponent, UIList } from '@/platform/ui/index.ts';
import { typeProvider } from '@/ui/presenters/pets.ts';

/** As many marks as a skill or feature takes places on the plate; those of skills have the colour of its type. */
export function showSlots(list: UIList<UIComponent>, cost: number, type = 0): void {
  list.fill(Array<number>(cost).fill(type), typeProvider);
}
