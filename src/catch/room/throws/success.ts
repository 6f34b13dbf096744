/*
 * Caught pets wait in `catchedPetIdQueue` of the room data. `add` starts the chain only if no
 * success window is open, and `next` passes itself on as the callback for the following pet. Once
 * the queue is empty, `next` fires `CatchRoom_success` instead.
 */
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import type { BaseUI } from '@/ui/windows/base-ui.ts';
import { showUIWithNewInstance } from '@/ui/functions.ts';
import { findWindowClass, getWindow } from '@/ui/windows/registry.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { RewardItem } from '@proto';

const SUCCESS_WINDOW = 'UI_捕捉_结算_捕捉成功';
type SuccessWindow = BaseUI & { confirmCallBack: (() => void) | null };

/** Shows a window for each caught pet, one after the other. */
export const successQueue = {
  add(pet: number): void {
    data().roomData.catchedPetIdQueue.push(pet);
    if (!getWindow(SUCCESS_WINDOW)) successQueue.next();
  },
  next(): void {
    const pet = data().roomData.catchedPetIdQueue.shift();
    if (pet === undefined) return ListenerMgr.inst.event(GameEventType.CatchRoom_success, true);
    const type = findWindowClass(SUCCESS_WINDOW);
    // `next` can be handed over without its object because it refers to `successQueue` and not to
    // `this`.
    if (type) (showUIWithNewInstance(type, pet) as SuccessWindow).confirmCallBack = successQueue.next;
    else UIMgr.getInstance().showRewardItemsPopup([RewardItem.create({ ItemId: pet, ItemNum: 1 })], successQueue.next);
  },
};
