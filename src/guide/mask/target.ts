import type { NewguideConfig } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { UIComboBox, UIComponent, UIList, type UIObject } from '@/platform/ui/index.ts';
import { getUIByComponentName, getWindow, UIMgr } from '@/ui/index.ts';
import { GuideSpecialId } from '../kinds.ts';

/** Keys for rows in target paths. The index of each of these rows depends on the player's progress. */
const GuideListKey = { 关卡第一层: '999', 引导捕捉到的精灵: 'Defined', 队伍里最弱的精灵: 'weakest', 队伍里最强的精灵: 'strongest', 最快能进化的精灵: 'evolving', 爬塔可以挑战的第一层: 'skytower' } as const;
const STARTER_CHOICE = '通用_引导_辅助捕捉界面三选一';

/** Names of the objects that lead to the next level. Index: page of `ctrl_btnshow`. The boss or next-level button replaces the progress bar. */
const NEXT_LEVEL_CONTROLS = ['', 'progress_level', 'btn_boss', 'btn_next'];

export interface Target {
  /** The object that the player should tap. */
  object: UIObject;
  /** The list that contains the object, if any. */
  list: UIList | null;
}

const findRoot = (name: string): UIObject | null => {
  if (name === '公用底部菜单栏') return UIMgr.getInstance().com_menu;
  if (name === '公用聊天') return UIMgr.getInstance().com_chat;
  const view = getUIByComponentName(name)?.view ?? null;
  // This window is hidden until the guide needs it.
  if (view && name === STARTER_CHOICE) view.visible = true;
  return view;
};

export function getTargetPath({ Guideid, Ui }: NewguideConfig): string {
  if (Guideid !== GuideSpecialId.通关类型的引导) return Ui;
  const page = getWindow('UI_战斗_主界面')?.ui.com_levelprogress.ctrl_btnshow.selectedIndex ?? 0;
  return `战斗_主界面/${NEXT_LEVEL_CONTROLS[page] ?? ''}`;
}

/**
 * Finds an object by a path such as "任务_主界面/list/index*0/btn": the component of a window, then names of children.
 * After a list, `index*key` stands for a row. Rows with a key of `rowFinders` are scrolled into view; with `scroll`, rows with a number too.
 */
export function findTarget(path: string, scroll = false, report = true): Target | null {
  const [name = '', ...segments] = path.split('/'), root = findRoot(name);
  if (!root && report) console.log('!没有获取到该ui', name);
  if (!root?.visible) return null;
  let object: UIObject | null = root, list: UIList | null = null;
  for (const segment of segments) {
    const [child, key] = segment.split('*');
    if (key !== undefined) {
      if (object instanceof UIList) object = findRow((list = object), key, scroll);
      else if (object instanceof UIComboBox) object = getDropdownList(object)?.getChildAt(Number(key)) ?? null;
      else return null;
    } else object = object instanceof UIComponent ? object.getChild(child!) : null;
    if (!object) return null;
  }
  if (object instanceof UIList) return object.numChildren ? { object: object.getChildAt(0)!, list: object } : null;
  return { object, list };
}

const getDropdownList = ({ dropdown }: UIComboBox) => dropdown?.getChild('list') as UIList | null | undefined;

function findRow(list: UIList, key: string, scroll: boolean): UIObject | null {
  if (key === GuideListKey.关卡第一层) return list.getChildAt(list.numChildren - 1);
  const find = rowFinders[key], index = find ? find(list) : Number(key);
  if (scroll || find) list.scrollToView(index);
  return list.getChildAt(list.itemIndexToChildIndex(index));
}
/** Key: row key; value: function that finds the row's index in the player's data. */
const rowFinders: Partial<Record<string, (list: UIList) => number>> = {
  [GuideListKey.引导捕捉到的精灵]: findBornPetIndex,
  [GuideListKey.队伍里最弱的精灵]: () => data().bagData.getWeakestPetIndex(),
  [GuideListKey.队伍里最强的精灵]: () => data().bagData.getStrongestPetIndex(),
  [GuideListKey.最快能进化的精灵]: () => data().bagData.getSoonestEvolvingPetIndex(),
  // The lowest floor is the last row.
  [GuideListKey.爬塔可以挑战的第一层]: (list) => list.numItems - 1 - (data().skyTowerData.skyTowerInfo?.CurPassFloor ?? 0),
};
function findBornPetIndex(): number {
  const index = data().bagData.getBornPetIndex();
  if (index < 0) console.log('没有找到出生精灵');
  return Math.max(0, index);
}

/** Whether the object and all its ancestors are visible. Windows that wait for their turn are open already, but fully transparent. */
export function isVisibleOnStage(object: UIObject): boolean {
  if (!object.isOnStage) return false;
  for (let at: UIObject | null = object; at; at = at.parent) if (!at.isShown || !at.alpha) return false;
  return true;
}
export function isTargetVisible(path: string): boolean {
  const found = findTarget(path, false, false);
  return !!found && isVisibleOnStage(found.object);
}
