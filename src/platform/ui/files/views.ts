import { UIComponent } from '../component.ts';
import { Controller } from '../controller.ts';
import { Transition } from '../transition.ts';

/** Children, controllers and transitions by component (`通用/弹框`); the content build fills it in by declaration. */
// oxlint-disable-next-line no-empty-interface
export interface UiViews {}

export type Parts<K> = K extends keyof UiViews ? UiViews[K] : never;

/** Classes that components come with, by address; whoever binds them declares them here. */
// oxlint-disable-next-line no-empty-interface
export interface UiClasses {}
/** Windows that are opened by name; whoever registers them declares them here too. */
// oxlint-disable-next-line no-empty-interface
export interface Windows {}
/** The objects that a table of classes makes. */
export type Made<T extends Record<string, abstract new () => unknown>> = { [K in keyof T]: InstanceType<T[K]> };

declare const madeFrom: unique symbol;
/** A child made from that component, in the class bound to it. */
export type Of<A, Plain> = (A extends keyof UiClasses ? UiClasses[A] : Plain) & { readonly [madeFrom]: A };

/**
 * Children of a component by name, its controllers under `ctrl` and its transitions under `trans`, with their types. A
 * controller or transition that isn't there has no pages and no steps: using it does nothing.
 */
export function parts<K extends keyof UiViews>(child: { readonly [madeFrom]: K }): Parts<K>;
export function parts<K extends keyof UiViews>(component: UIComponent | null, address: K): Parts<K>;
export function parts<K extends keyof UiViews>(component: object | null): Parts<K> {
  const host = (component as UIComponent | null) ?? (nobody ??= new UIComponent());
  const known = made.get(host);
  if (known) return known as Parts<K>;
  const ctrl = named((name) => host.getController(name) ?? new Controller(host, name, []));
  const trans = named((name) => host.getTransition(name) ?? new Transition(host, name, { steps: [] }));
  const all = named((name) => (name === 'ctrl' ? ctrl : name === 'trans' ? trans : host.getChild(name)));
  made.set(host, all);
  return all as Parts<K>;
}
const made = new WeakMap<UIComponent, object>();
/** Asked for its parts when there is none: a window that has closed. */
let nobody: UIComponent | null = null;

function named(find: (name: string) => unknown): object {
  return new Proxy({}, { get: (_, name) => (typeof name === 'string' ? find(name) : undefined) });
}
