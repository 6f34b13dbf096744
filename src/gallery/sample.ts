import { UIButton, UIComponent, UILabel, UIList, UILoader, UIProgressBar, UIText, type UIObject } from '@/platform/ui/index.ts';

const pets = ['101001', '101005', '101010', '101032', '101040', '101202'];
const petNames = ['青芽蛙仔', '焰尾蜥', '泡壳龟', '露波', '月影狐', '瑞光鹿'];
const items = ['1', '2', '201001', '204007', '205010', '602001'];

/** Sample texts, chosen by the first pattern that the child's name matches. */
const textRules: [RegExp, (i: number) => string][] = [
  [/desc|tip|note|content/i, () => '一阵清爽的风吹过草丛，好像有什么在动。'],
  [/time/i, () => '02:36:18'],
  [/power|battle|cp/i, (i) => `力${3260 + i * 417}`],
  [/lv|level/i, (i) => String(12 + i * 3)],
  // `^\d+$`: texts that show the amount of a currency are named by its item id.
  [/num|count|cost|value|has|^\d+$/i, (i) => String(18 + i * 7)],
  [/name|title|player/i, (i) => petNames[i % petNames.length]!],
];

const pictureRules: [RegExp, (i: number) => string][] = [
  [/^(bg|loader_bg|loader_petBg)$/i, () => 'res/bigpic/bg_comm.png'],
  [/head|face/i, (i) => `res/face/8910${pets[i % pets.length]!.slice(-2)}.png`],
  [/pet|kiva/i, (i) => `ui://精灵头像/${pets[i % pets.length]}`],
  [/ball/i, (i) => `ui://精灵球/${201001 + (i % 4)}`],
  [/sex/i, (i) => `ui://通用/符号_${i % 2 ? '女' : '男'}`],
  [/icon|load|item|pic/i, (i) => `ui://道具装备/${items[i % items.length]}`],
];

const pickSample = (table: typeof textRules, name: string, i: number) => table.find(([test]) => test.test(name))?.[1](i) ?? '';

/** Fills the empty texts, pictures and lists of a component with plausible data. */
export function fillSample(o: UIObject, i = 0): void {
  if (o instanceof UILoader && !o.url) o.url = pickSample(pictureRules, o.name, i);
  else if (o instanceof UIText && !o.text) o.text = pickSample(textRules, o.name, i);
  else if (o instanceof UIList) fillList(o);
  else if (o instanceof UIComponent) {
    for (const c of o.controllers) if (/rarity/i.test(c.name) && c.selectedIndex === 0 && c.pageCount > 6) c.selectedIndex = 1 + (i % (c.pageCount - 1));
    // Sets title and icon of labels and buttons on the component itself, so that they stay when a controller changes its page.
    if (o instanceof UIButton && o.getChild('head')) {
      o.icon ||= `res/avatar/87100${1 + (i % 5)}.png`;
      (o.getChild('head') as UIButton).icon ||= `res/face/${i % 3 ? 891000 + (Number(pets[i % pets.length]) % 1000) : 881001}.png`;
    }
    const labelled = o instanceof UILabel || o instanceof UIButton;
    o.children.forEach((child, n) => {
      if (labelled && child.name === 'title' && child instanceof UIText) {
        if (!o.title && !child.text) o.title = pickSample(textRules, o.name, i) || petNames[i % petNames.length]!;
      } else if (labelled && child.name === 'icon' && child instanceof UILoader) {
        if (!o.icon && !child.url) o.icon = pickSample(pictureRules, o.name || 'icon', i);
      } else fillSample(child, i + (n % 2));
    });
    if (o instanceof UIProgressBar && !o.value) o.value = o.max * 0.6;
  }
}

function fillList(list: UIList): void {
  if (!list.numItems && list.defaultItem) list.numItems = 7;
  list.children.forEach((row, i) => fillSample(row, i));
}
