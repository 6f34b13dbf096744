/*
 * Builds the gallery page around a frame that loads the same page with `phone` in its query. The
 * address after the hash decides which component is shown: a click on a link changes it, and the
 * listener passes it to the frame's `Phone` object. When the frame reports 'phone-ready', the list
 * and the controls are rebuilt from that object. Until then the list is empty and the size is the
 * sole control.
 */
import type { Phone } from './phone.ts';

const screenSizes = ['360x640', '390x844', '640x1136', '768x1024'];

const style = `
  * { box-sizing: border-box; }
  body { margin: 0; display: grid; grid-template-columns: 270px 1fr 300px; height: 100vh; font: 14px/1.5 system-ui, sans-serif; color: #4b3a33; background: #e9dcc4; }
  nav, aside { overflow: auto; padding: 14px; background: #fff8ea; }
  input, select { width: 100%; padding: 7px 10px; font: inherit; border: 1px solid #dcc49c; border-radius: 8px; background: #fff; color: inherit; }
  nav a { display: block; padding: 3px 8px; border-radius: 6px; color: inherit; text-decoration: none; overflow-wrap: anywhere; }
  nav a:hover { background: #fbeed7; }
  nav a.on { background: #3f7480; color: #fff; }
  h3 { margin: 16px 0 6px; font-size: 13px; color: #3f7480; }
  main { display: grid; place-items: center; overflow: auto; padding: 16px; }
  iframe { border: 10px solid #2f3b4c; border-radius: 28px; background: #55706a; }
  label { display: block; margin: 8px 0; font-size: 12px; color: #8d7868; }
  button { margin: 3px 4px 3px 0; padding: 5px 12px; font: inherit; border: 0; border-radius: 8px; background: #f6b73c; color: #6b430f; cursor: pointer; }
`;

/** Search box and list on the left, the phone in the middle, controls for what it shows on the right. */
export function startGallery(): void {
  document.head.append(createElement('style', {}, style));
  const search = createElement('input', { placeholder: 'Search', type: 'search' }), list = createElement('div');
  const size = createElement('select', {}, ...screenSizes.map((s) => createElement('option', {}, s))), frame = createElement('iframe'), controls = createElement('aside');
  document.body.append(createElement('nav', {}, search, list), createElement('main', {}, frame), controls);

  // Read anew on each use, because the frame sets it at the end of its start and it is undefined
  // before.
  const phone = () => (frame.contentWindow as unknown as { phone?: Phone } | null)?.phone;
  let shownAddress = decodeURIComponent(location.hash.slice(1)) || '通用/通用_弹框';

  const fillList = () => {
    // All words must occur, in any order, so '通用 icon' finds '通用/通用_icon_道具'. An empty search
    // splits into one empty word, which every address contains.
    const words = search.value.toLowerCase().split(/\s+/);
    const found = (phone()?.list() ?? []).filter((a) => words.every((w) => a.toLowerCase().includes(w)));
    let group = '';
    list.replaceChildren(...found.flatMap((address) => {
      const [name, ...item] = address.split('/');
      const link = createElement('a', { href: `#${address}`, className: address === shownAddress ? 'on' : '' }, item.join('/'));
      // A heading is added when the package differs from that of the previous address. This relies
      // on `Phone.list` returning the addresses package by package.
      return name === group ? [link] : [createElement('h3', {}, (group = name!)), link];
    }));
  };
  const fillControls = () => {
    const p = phone();
    // Puts the same `size` element back, so its choice and its handler survive while the other
    // controls are replaced.
    if (p) controls.replaceChildren(createElement('h3', {}, 'Phone'), size, ...createControls(p));
  };
  const resize = () => {
    const [w, h] = size.value.split('x').map(Number) as [number, number];
    // The frame's border of 10 pixels on each side counts as part of its size, so 390x844 needs
    // 410 by 864.
    Object.assign(frame.style, { width: `${w + 20}px`, height: `${h + 20}px` });
  };

  // Setting the value from code fires no change event, hence the explicit `resize` call below.
  size.value = screenSizes[1]!;
  size.onchange = resize;
  search.oninput = fillList;
  addEventListener('hashchange', () => {
    shownAddress = decodeURIComponent(location.hash.slice(1));
    // Comes before `fillControls`, which reads the controllers and texts of the component that is
    // now shown.
    phone()?.show(shownAddress);
    fillList();
    fillControls();
  });
  addEventListener('phone-ready', () => {
    fillList();
    fillControls();
  });
  resize();
  // Set after the 'phone-ready' listener is registered, so the first event can't be missed.
  frame.src = `?phone&show=${encodeURIComponent(shownAddress)}`;
  controls.append(size);
}

/** Inputs for everything that can be changed in the shown component. */
function createControls(p: Phone): HTMLElement[] {
  const pages = p.controllers().map(({ owner, name, pages, page }) => {
    const choice = createElement('select', {}, ...pages.map((x) => createElement('option', { selected: x === page }, x)));
    choice.onchange = () => p.setPage(owner, name, choice.value);
    return createElement('label', {}, `${owner} ${name}`, choice);
  });
  const transitions = p.transitions().map(({ owner, name }) => {
    const play = createElement('button', {}, `${owner} ${name}`);
    play.onclick = () => p.play(owner, name);
    return play;
  });
  const variables = p.variables().map(({ owner, name, value }) => {
    const field = createElement('input', { value });
    field.oninput = () => p.setVariable(owner, name, field.value);
    return createElement('label', {}, `${owner} {${name}}`, field);
  });
  return [...createSection('Pages', pages), ...createSection('Transitions', transitions), ...createSection('Texts and values', variables)];
}
const createSection = (title: string, parts: HTMLElement[]) => (parts.length ? [createElement('h3', {}, title), ...parts] : []);

function createElement<K extends keyof HTMLElementTagNameMap>(tag: K, props: Partial<HTMLElementTagNameMap[K]> = {}, ...children: (Node | string)[]): HTMLElementTagNameMap[K] {
  // Assigns properties, not attributes, so `className` and `selected` work. They are set before
  // the children are added; the value of a select therefore has to be set afterwards, as
  // `startGallery` does.
  const made = Object.assign(document.createElement(tag), props);
  made.append(...children);
  return made;
}
