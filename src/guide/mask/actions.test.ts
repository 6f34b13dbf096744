/*
 * Runs the start action for choosing a camp on a partial mask, and checks that closing the window
 * without a choice returns to the previous step.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { GetNewguideTable } from '@/config/tables/index.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { UIComponent } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { BaseUI, closeWindow, openWindow, registerWindows, Win } from '@/ui/index.ts';
import { type GuideMask, runStartAction } from './actions.ts';

beforeAll(() => sampleWorld());

test('a player who leaves the choice of a camp without choosing is led back to it', () => {
  // The action only asks whether a window of this name is shown, so its content doesn't matter.
  registerWindows({ UI_道馆_选择阵营: class extends Win('过场/等待菊花', BaseUI) {} });
  const steps = GetNewguideTable().Get_guideid(1001041)!, goToStep = vi.fn();
  runStartAction(steps[1]!.IsBattle, { steps, step: steps[1], view: new UIComponent(), isOver: false, goToStep } as Partial<GuideMask> as GuideMask);
  openWindow('UI_道馆_选择阵营', 0);
  // Lets the frame loop see the open window. Otherwise the later closing would look as if it had
  // never opened.
  passTime(100);
  expect(goToStep).not.toHaveBeenCalled();
  closeWindow('UI_道馆_选择阵营');
  passTime(100);
  expect(goToStep).toHaveBeenCalledExactlyOnceWith(steps[0]);
});
