import { UIComponent } from '../component.ts';
import { Controller } from '../controller.ts';
import { Transition } from '../transition.ts';

/** Key: component (`通用/弹框`); value: its children, controllers and transitions. The content build adds the entries by declaration merging. */
// oxlint-disable-next-line no-empty-interface
export interface UiViews {}

export type Parts<K> = K extends keyof UiViews ? UiViews[K] : never;

/** Key: address of a component; value: the class bound to it. Every file that binds classes adds them here by declaration merging. */
// oxlint-disable-next-line no-empty-interface
export interface UiClasses {}
/** Key: name by which a window is opened; value: its class. Every file that registers windows adds them here by declaration merging. */
// oxlint-disable-next-line no-empty-interface
export interface Windows {}
/** Turns a table of classes into a table of their instances. */
export type InstancesOf<T extends Record<string, abstract new () => unknown>> = { [K in keyof T]: InstanceType<T[K]> };

declare const madeFrom: unique symbol;
/** A child made from component `A`: an object of the class bound to `A`, or else `Plain`. */
export type Of<A, Plain> = (A extends keyof UiClasses ? UiClasses[A] : Plain) & { readonly [madeFrom]: A };

/**
 * Returns the children of a component by name, its controllers under `ctrl` and its transitions under `trans`, with their types.
 * A missing controller or transition is replaced by an empty one, so that using it does nothing.
 */
export function parts<K extends keyof UiViews>(child: { readonly [madeFrom]: K }): Parts<K>;
export function parts<K extends keyof UiViews>(component: UIComponent | null, address: K): Parts<K>;
export function parts<K extends keyof UiViews>(component: object | null): Parts<K> {
  const host = (component as UIComponent | null) ?? (emptyComponent ??= new UIComponent());
  const known = cachedParts.get(host);
  if (known) return known as Parts<K>;
  const ctrl = createLookup((name) => host.getController(name) ?? new Controller(host, name, []));
  const trans = createLookup((name) => host.getTransition(name) ?? new Transition(host, name, { steps: [] }));
  const all = createLookup((name) => (name === 'ctrl' ? ctrl : name === 'trans' ? trans : host.getChild(name)));
  cachedParts.set(host, all);
  return all as Parts<K>;
}
const cachedParts = new WeakMap<UIComponent, object>();
/** Stands in for a missing component, such as that of a closed window. */
let emptyComponent: UIComponent | null = null;

function createLookup(find: (name: string) => unknown): object {
  return new Proxy({}, { get: (_, name) => (typeof name === 'string' ? find(name) : undefined) });
}
