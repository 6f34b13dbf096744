/*
 * Turns the descriptions in a package file into live objects. Importing it has side effects: it
 * sets `builder.fill` and the `factories`, through which components are created and filled. `fill`
 * makes controllers first, then the children, then clipping, mask and transitions, and finally
 * connects the children with each other. Children that the current pages hide may be left out at
 * first; a page follower builds and connects them when their page is selected.
 */
import { Sprite } from 'pixi.js';
import { builder } from './builder.ts';
import { UIButton } from '../elements/button.ts';
import { UIMovieClip } from '../elements/clip.ts';
import { UIComboBox } from '../elements/combo.ts';
import { UIComponent } from '../component.ts';
import { Controller, type PageFollower } from '../controller.ts';
import type { ComponentData, ComponentKind, ListRowData, NodeData } from './format.ts';
import { Gears } from '../gears.ts';
import { UIGraph } from '../elements/graph.ts';
import { UIGroup } from '../elements/group.ts';
import { UIImage } from '../elements/image.ts';
import { UIInput } from '../elements/input.ts';
import { UILabel } from '../elements/label.ts';
import { UIList } from '../lists/list.ts';
import { UILoader } from '../elements/loader.ts';
import { UIObject } from '../object.ts';
import { factories, UIPackage } from './package.ts';
import { Pin } from '../pins.ts';
import { UIProgressBar } from '../elements/progress.ts';
import { UIRichText } from '../elements/rich.ts';
import { clipTo, ScrollPane } from '../scroll.ts';
import { UISlider } from '../elements/slider.ts';
import { UIText } from '../elements/text.ts';
import { Transition } from '../transition.ts';

const CLASS_BY_KIND: Record<ComponentKind, new () => UIComponent> = {
  component: UIComponent, button: UIButton, label: UILabel, progress: UIProgressBar, slider: UISlider, combo: UIComboBox,
};

factories.component = (data) => new CLASS_BY_KIND[data.kind ?? 'component']();
factories.picture = (art) => setDesignSize(new UIImage(art), art.width, art.height);
factories.clip = (data, owner) => new UIMovieClip(data, owner);

/**
 * Records the size as the source size too, and returns the object so that factories can pass it on
 * directly.
 */
function setDesignSize<T extends UIObject>(o: T, width: number, height: number): T {
  o.setSize(width, height);
  o.sourceWidth = width;
  o.sourceHeight = height;
  return o;
}

builder.fill = (target, data, owner) => {
  const [width, height] = data.size;
  setDesignSize(target, width, height);
  if (data.pivot) target.setPivot(...data.pivot);
  target.solid = data.solid ?? target.solid;
  // Controllers come before the children, because `canBuildLater` reads their selected pages.
  for (const c of data.controllers ?? []) target.controllers.push(new Controller(target, c.name, c.pages, c.selected));
  // Keeps the order of the description, with an entry even for children not made yet.
  // `buildWhenShown` needs that order to find their place.
  const parts = data.children.map((node): ChildEntry => ({ node, made: canBuildLater(target, node) ? null : target.addChild(build(node, owner)) }));
  for (const part of parts) if (!part.made) buildWhenShown(part, parts, target, owner);
  if (data.overflow && data.overflow !== 'visible') applyOverflow(target, data.overflow);
  // The mask is looked up by name. Children with a name are never put off, so it exists by now.
  if (data.mask) applyMask(target, data.mask, !!data.hole);
  for (const name in data.transitions) target.transitions.push(new Transition(target, name, data.transitions[name]!));
  connectChildren(target, parts);
};

function build(node: NodeData, owner: UIPackage): UIObject {
  const child = create(node, owner);
  child.applyDesign(node);
  // Only now, because the line breaks depend on the size that `applyDesign` has set.
  if (node.text && child instanceof UIText) child.setup(node.text);
  return child;
}

/** A child's description in the package, and the child itself once it is made. */
interface ChildEntry {
  readonly node: NodeData;
  /**
   * Null until a page shows the child. `connectChildren` skips such entries.
   */
  made: UIObject | null;
}

/**
 * Whether a child is made only when a page first shows it. This saves time, since cells hide most of their children.
 * Excluded are children with a name, since code may look for them, and those that a group, a tween or a pin to a sibling needs earlier.
 */
function canBuildLater(target: UIComponent, node: NodeData): boolean {
  const { name, type, group, gears, pins } = node;
  if (name || group || !gears || type === 'group' || type === 'list' || pins?.some((pin) => pin.to)) return false;
  // Example: an unnamed image with `show: ['over']` waits while the controller is on `up`, but is
  // made at once if it is on `over`.
  return !gears.some(({ tween, set }) => tween || (set && pins)) && !isOnPage(target, node);
}
/**
 * Every gear must allow the child. A gear without `show`, or whose controller is missing, allows
 * it; an empty `show` list hides it on all pages. With `show: ['a']` and `show: ['b']` on
 * controllers at `a` and `c`, the result is false.
 */
function isOnPage(target: UIComponent, { gears = [] }: NodeData): boolean {
  return gears.every(({ show, controller }) => {
    const page = target.getController(controller)?.selectedPage;
    return !show || page === undefined || show.includes(page);
  });
}

function buildWhenShown(part: ChildEntry, parts: readonly ChildEntry[], target: UIComponent, owner: UIPackage): void {
  // One follower serves all controllers that the gears name, since a change of any of them can
  // make the child visible.
  const { node } = part, controllers = target.controllers.filter(({ name }) => node.gears!.some(({ controller }) => controller === name));
  const follower: PageFollower = {
    onPageChanged() {
      // Creating another child for this page may have selected further pages, and so have created this child already.
      if (part.made || !isOnPage(target, node)) return;
      // Stops following before the build, because `part.made` is set only when `build` returns. A
      // page change during the build could otherwise create the child twice.
      for (const c of controllers) c.unfollow(follower);
      const made = (part.made = build(node, owner));
      // Finds the nearest earlier sibling that is made and still in this parent, and puts the
      // child right above it. With A, B, C, D described and A and D made, C gets index 1, between
      // them. Without such a sibling it goes to the bottom.
      const below = parts.slice(0, parts.indexOf(part)).findLast((other) => other.made?.parent === target);
      target.addChildAt(made, below ? target.getChildIndex(below.made!) + 1 : 0);
      connectChildren(target, [part]);
      // The parent's size may have changed before this child existed.
      const [width, height] = target.definition!.size;
      // Hands the whole growth since the design to the child's pins as one change: designed 200
      // wide and now 260, they get 60.
      for (const pin of target.attachedPins ?? []) if (pin.target === made) pin.follow(target, 0, 0, target.width - width, target.height - height);
    },
  };
  for (const c of controllers) c.follow(follower);
}

/** Connects children with their groups, pins and controllers. All of them must exist by then. */
function connectChildren(target: UIComponent, parts: readonly ChildEntry[]): void {
  // Works in three passes over the children that exist. Groups get their members and pins find
  // their siblings first, then controllers and gears are attached, and only then do groups start,
  // when their membership is complete.
  const made = parts.flatMap(({ node, made }): [UIObject, NodeData][] => (made ? [[made, node]] : []));
  const child = (name: string) => target.getChild(name);
  const controller = (name: string) => target.getController(name);
  for (const [o, node] of made) {
    const group = node.group ? child(node.group) : null;
    if (group instanceof UIGroup) group.add(o);
    if (node.pins) Pin.add(o, node.pins, child);
  }
  for (const [o, node] of made) {
    if (node.selects && o instanceof UIButton) {
      o.relatedPage = node.selects.page;
      o.relatedController = controller(node.selects.controller);
    }
    if (node.list?.controller && o instanceof UIList) o.relatedController = controller(node.list.controller);
    if (node.gears) new Gears(o, node.gears, controller);
  }
  for (const [o] of made) {
    if (o instanceof UIGroup) o.start();
    o.setup_afterAdd();
  }
}

/**
 * Makes the object with the settings of its type only. `build` applies position, size and text
 * afterwards.
 */
function create(node: NodeData, owner: UIPackage): UIObject {
  switch (node.type) {
    case 'component': return createComponent(node, owner);
    case 'image': {
      // An address that yields nothing gives an empty image. One that yields another kind of
      // object is used as it is, without the image settings.
      const o = (node.src && UIPackage.createByUrl(owner.toFullAddress(node.src))) || new UIImage();
      if (node.image && o instanceof UIImage) o.setup(node.image);
      return o;
    }
    case 'text': return new UIText();
    case 'rich': return new UIRichText();
    case 'input': return new UIInput();
    case 'loader': {
      const o = new UILoader();
      if (node.loader) o.setup(node.loader);
      // File paths and full `ui://` addresses contain a slash and are used as they are.
      if (node.src) o.url = node.src.includes('/') ? node.src : owner.toFullAddress(node.src);
      return o;
    }
    case 'graph': {
      const o = new UIGraph();
      if (node.graph) o.setup(node.graph);
      return o;
    }
    case 'list': return createList(node, owner);
    case 'clip': {
      const made = node.src ? UIPackage.createByUrl(owner.toFullAddress(node.src)) : null;
      // Unlike with images, an object of another kind is not used here; an empty clip takes its
      // place.
      const o = made instanceof UIMovieClip ? made : new UIMovieClip();
      if (node.clip?.frame) o.frame = node.clip.frame;
      if (node.clip?.playing === false) o.playing = false;
      return o;
    }
    case 'group': {
      const o = new UIGroup();
      if (node.layout) o.layout = node.layout;
      return o;
    }
  }
}

function createComponent(node: NodeData, owner: UIPackage): UIObject {
  const o = (node.src && UIPackage.createByUrl(owner.toFullAddress(node.src))) || new UILabel();
  applySettings(o, node);
  if (o instanceof UIProgressBar) {
    // `max` is set before `value`, so that the value meets the range it was written for. Both are
    // compared with undefined, because 0 is a valid setting.
    if (node.max !== undefined) o.max = node.max;
    if (node.value !== undefined) o.value = node.value;
  }
  return o;
}

function applySettings(o: UIObject, data: ListRowData | NodeData): void {
  // An empty title is applied as well; only an absent one leaves the component's own text.
  if (data.title !== undefined) o.text = data.title;
  // Like the other texts of a package, titles contain variables.
  if (data.title !== undefined && o instanceof UILabel) o.flushVars();
  if (data.icon !== undefined) o.icon = data.icon;
  if (data.selected && o instanceof UIButton) o.selected = true;
  if (o instanceof UIComponent) for (const name in data.pages) o.getController(name)?.setSelectedPage(data.pages[name]!);
}

function createList(node: NodeData, owner: UIPackage): UIList {
  const o = new UIList();
  o.owner = owner;
  if (!node.list) return o;
  o.setup(node.list, (src) => owner.toFullAddress(src));
  // The rows are added below, before `applyDesign` gives the list its size, so it is set here
  // already.
  o.setSize(...node.size);
  for (const row of node.list.rows ?? []) {
    const made = o.addItemFromPool(row.item && owner.toFullAddress(row.item));
    made.name = row.name ?? '';
    applySettings(made, row);
    // The new row is the last child: for the third row the index is 2.
    if (row.selected) o.addSelection(o.numChildren - 1);
    // Rows are not among the described children that `connectChildren` handles, so this call is
    // made here.
    made.setup_afterAdd();
  }
  return o;
}

/**
 * All kinds clip. The two flags allow horizontal and vertical scrolling: `scrollX` gives true and
 * false, `scrollY` false and true, `scroll` true twice.
 */
function applyOverflow(target: UIComponent, kind: NonNullable<ComponentData['overflow']>): void {
  target.isClipped = true;
  if (kind === 'hidden') clipTo(target);
  else target.scrollPane = new ScrollPane(target, kind !== 'scrollY', kind !== 'scrollX');
}

function applyMask(target: UIComponent, name: string, hole: boolean): void {
  const child = target.getChild(name);
  // Without the named child the component stays unmasked.
  if (!child) return;
  target.maskChild = child;
  target.isMaskInverted = hole;
  let node = child.display;
  if (child instanceof UIImage && node instanceof Sprite) {
    // A `BoxSprite` is stretched without changing its scale, which PixiJS ignores in masks. So mask with a plain, scaled sprite.
    const plain = new Sprite(node.texture);
    plain.position.copyFrom(node.position);
    // `setSize` stretches a plain sprite through its scale: a texture 20 wide on a child 100 wide
    // gets a scale of 5.
    plain.setSize(child.width, child.height);
    node.visible = false;
    node = plain;
    target.display.addChild(plain);
  }
  target.display.setMask({ mask: node, inverse: hole });
}
