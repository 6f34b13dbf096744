/*
 * Runs inside the gallery's frame: draws one component, or a sheet of many, on a canvas and
 * redraws it when its packages change. `startPhone` sets up the loader, stage, packages and sample
 * data in that order, shows what the query asks for, then polls for new packages. `show` keeps the
 * current component in module variables, and the `phone` object reads and changes that component
 * for the surrounding page. A 'phone-ready' event tells that page when to read `phone` again.
 */
import { loader } from '@/platform/load/loader.ts';
import { stage } from '@/platform/stage/stage.ts';
import { UIComponent, uiConfig, UILoader, UIPackage, UIProgressBar, uiRoot, UIText, type UIObject } from '@/platform/ui/index.ts';
import { fillLivePreview, initLivePreview } from './live.ts';
import { refreshPackages } from './packages.ts';
import { fillSample } from './sample.ts';

const FONT_URL = 'res/font/fzcys.ttf';

/** Operations on the component in the frame, for the page around it. */
export interface Phone {
  list(): string[];
  show(address: string): void;
  /**
   * `owner` is a path from `walkComponents`: '' is the shown component itself, '/frame' its child
   * with that name.
   */
  controllers(): { name: string; pages: string[]; page: string; owner: string }[];
  setPage(owner: string, controller: string, page: string): void;
  transitions(): { owner: string; name: string }[];
  play(owner: string, transition: string): void;
  variables(): { owner: string; name: string; value: string }[];
  setVariable(owner: string, name: string, value: string): void;
}

/**
 * Null before the first `show`, for a sheet, and when the address names no component.
 */
let shownObject: UIObject | null = null;
let address = '';
let usesSampleData = true;

export async function startPhone(query: URLSearchParams): Promise<void> {
  document.body.style.cssText = 'margin:0;overflow:hidden;background:#55706a';
  const canvas = document.body.appendChild(document.createElement('canvas'));
  // Comes before the first load, since `refreshPackages` already builds its request from this
  // path.
  loader.basePath = query.get('content') ?? new URL('build/world/', location.href).href;
  await stage.init(canvas);
  await loader.load([{ url: FONT_URL, type: 'font' }]);
  uiConfig.defaultFont = 'fzcys';
  uiConfig.tooltipsComponent = 'ui://通用/通用_默认ToolTips';
  await refreshPackages();
  await initLivePreview();
  usesSampleData = query.get('sample') !== 'off';
  const sheet = query.get('sheet');
  if (sheet) showSheet(sheet, Number(query.get('part') ?? 0), query.get('find') ?? '');
  else show(query.get('show') ?? '通用/通用_弹框');
  // 'tab:1;kind:2' selects page '1' of controller 'tab' and page '2' of 'kind', both on the shown
  // component itself. With a sheet there is no shown component, so nothing happens.
  for (const part of (query.get('pages') ?? '').split(';').filter(Boolean)) phone.setPage('', part.split(':')[0]!, part.split(':')[1]!);
  // Full-screen size and centring are computed in `show`, so a new screen size needs a new call. A
  // sheet stays as it is.
  stage.on('resize', phone, () => sheet || show(address));
  // Must precede the event, because the gallery's listener reads `window.phone` while the event is
  // being dispatched.
  Object.assign(window, { phone });
  parent.dispatchEvent(new Event('phone-ready'));
  for (;;) {
    // The next wait starts after the previous check has ended, so two checks never overlap. The
    // loop has no exit, and the promise of `startPhone` therefore doesn't resolve.
    await new Promise((done) => setTimeout(done, 250));
    if (!(await refreshPackages())) continue;
    // The component on screen was built from the replaced package, so it is created anew before
    // the gallery is told to read its controllers and texts again.
    if (!sheet) show(address);
    parent.dispatchEvent(new Event('phone-ready'));
  }
}

function show(name: string): void {
  // Stored even if creation fails below, so that the component appears once a later package
  // contains it.
  address = name;
  shownObject?.dispose();
  shownObject = UIPackage.createByUrl(`ui://${name}`);
  if (!shownObject) return;
  uiRoot.addChild(shownObject);
  // Tall components are treated as whole screens and stretched; anything lower than 1100 keeps its
  // size in the middle.
  if (shownObject.height >= 1100) shownObject.makeFullScreen();
  else shownObject.center();
  for (const block of getBackdrops(shownObject)) block.setSize(2 * uiRoot.width, 2 * uiRoot.height);
  if (usesSampleData && !fillLivePreview(shownObject)) fillSample(shownObject);
}

/** Returns the dark layers behind a pop-up. Windows stretch them over the screen when they open. */
const getBackdrops = (o: UIObject) => [o, o instanceof UIComponent ? o.getChild('frame') : null].flatMap((p) => (p instanceof UIComponent ? (p.getChild('block') ?? []) : []));

/** Shows many components of a package on one screen, to compare them. */
function showSheet(name: string, part: number, find: string): void {
  // Added before the board so that it lies beneath the components.
  const paper = uiRoot.addChild(new UILoader());
  paper.setSize(uiRoot.width, uiRoot.height);
  paper.url = 'res/bigpic/shop_white.png';
  paper.fill = 'stretch';
  const board = uiRoot.addChild(new UIComponent());
  let x = 8, y = 8, rowHeight = 0;
  // An empty `find` matches every name, and an unknown package gives an empty sheet.
  const fitting = Object.keys(UIPackage.get(name)?.data.components ?? {}).filter((c) => c.includes(find) && !c.includes('.'));
  for (const item of fitting.slice(part)) {
    const o = UIPackage.createObject(name, item);
    if (!o) continue;
    // Starts a new row below the tallest component of this one. On a screen 640 wide, components
    // of width 200 stand at 8, 220 and 432; a fourth would start at 644 and wraps.
    if (x + o.width > uiRoot.width - 8) [x, y, rowHeight] = [8, y + rowHeight + 12, 0];
    if (y > uiRoot.height) break;
    board.addChild(o).setXY(x, y);
    // The dark layer of a small pop-up would cover its neighbours on the sheet.
    for (const block of getBackdrops(o)) block.visible = o.height >= 1100;
    // `part` has already served as the start of the slice and now counts on as the sample index,
    // so neighbours get different data.
    if (usesSampleData && !fillLivePreview(o, part)) fillSample(o, part);
    part++;
    x += o.width + 12;
    rowHeight = Math.max(rowHeight, o.height);
  }
}

/** The shown component and all components inside it, each with its path: the names of the children that lead to it, joined by "/". */
function* walkComponents(o: UIObject | null = shownObject, path = ''): Generator<[string, UIComponent]> {
  if (!(o instanceof UIComponent)) return;
  yield [path, o];
  // Unnamed children go by their index, such as '/list/0', and are entered from the top two levels
  // only. This keeps deep unnamed parts out of the walk.
  for (const [i, child] of o.children.entries()) if (child.name || path.split('/').length < 3) yield* walkComponents(child, `${path}/${child.name || i}`);
}
const findByPath = (path: string) => [...walkComponents()].find(([p]) => p === path)?.[1];

const rank = (name: string) => (/[^\x20-\x7f]/.test(name) ? 0 : 1);
/** The shown component, its children and grandchildren. Of the rows of a list only the first is included. */
const getTopComponents = () => [...walkComponents()].filter(([path]) => path.split('/').length < 4 && !/\/[1-9]\d*(\/|$)/.test(path));

const phone: Phone = {
  // Sorted by name within each package. Components with Latin names, which are parts of the skin, come last.
  list: () => [...UIPackage.all()].flatMap((p) => Object.keys(p.data.components).filter((c) => !c.includes('.')).sort((a, b) => rank(a) - rank(b) || a.localeCompare(b, 'zh')).map((c) => `${p.name}/${c}`)),
  show,
  // Nested 'button' controllers are left out; the shown component's own one is kept.
  controllers: () => getTopComponents().flatMap(([owner, o]) => o.controllers.filter((c) => c.name !== 'button' || !owner).map((c) => ({ owner, name: c.name, pages: [...c.pageNames], page: c.selectedPage }))),
  setPage(owner, controller, page) {
    const found = findByPath(owner)?.getController(controller);
    if (found) found.selectedPage = page;
  },
  transitions: () => getTopComponents().flatMap(([owner, o]) => o.transitions.map((t) => ({ owner, name: t.name }))),
  play: (owner, transition) => findByPath(owner)?.getTransition(transition)?.play(),
  variables: () => getTopComponents().flatMap(([owner, o]) => [
    ...o.children.flatMap((c) => (c instanceof UIText ? [...c.text.matchAll(/\{(\w+)(?:=([^}]*))?\}/g)].map((m) => ({ owner: `${owner}/${c.name}`, name: m[1]!, value: m[2] ?? '' })) : [])),
    ...(o instanceof UIProgressBar ? [{ owner, name: 'value', value: String(o.value) }] : []),
  ]),
  setVariable(owner, name, value) {
    const bar = findByPath(owner);
    if (bar instanceof UIProgressBar) bar.value = Number(value);
    // A text is no `UIComponent`, so `findByPath` can't return it. The path is cut into parent and
    // child instead: '/frame/title' gives '/frame' and 'title', while '/title' gives '' and
    // 'title'.
    const cut = owner.lastIndexOf('/'), text = findByPath(owner.slice(0, cut))?.getChild(owner.slice(cut + 1));
    if (text instanceof UIText) text.setVar(name, value);
  },
};

