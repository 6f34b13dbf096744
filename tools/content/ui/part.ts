import type { ClipData, ComponentData } from '@/platform/ui/files/format.ts';
import type { PackageBuild } from './package.ts';
import type { Picture } from './paint/picture.ts';

export interface PackagePart {
  components: Record<string, ComponentData>;
  clips: Record<string, ClipData>;
  pictures: Picture[];
}

/**
 * Collects everything that these components and pictures of a package need
 * to be shown. `user`: another package, whose uses of this one are added.
 */
export function collectPart(build: PackageBuild, names: readonly string[], user?: PackageBuild): PackagePart {
  const part: PackagePart = { components: {}, clips: {}, pictures: [] };
  const found = new Set<string>(), prefix = `ui://${build.name}/`;
  const visit = (name: string): void => {
    if (found.has(name)) return;
    found.add(name);
    const component = build.components.get(name), clip = build.clips.get(name), picture = build.pictures.get(name);
    if (picture) part.pictures.push(picture);
    if (clip) {
      part.clips[name] = clip;
      clip.frames.forEach(visit);
    }
    if (!component) return;
    part.components[name] = component;
    // Any text may be an address. One that isn't can at worst add a picture that nobody needs.
    for (const text of textsIn(component)) visit(text.startsWith(prefix) ? text.slice(prefix.length) : text);
  };
  names.forEach(visit);
  for (const component of user?.components.values() ?? []) for (const text of textsIn(component)) if (text.startsWith(prefix)) visit(text.slice(prefix.length));
  return part;
}

function* textsIn(value: unknown): Generator<string> {
  if (typeof value === 'string') yield value;
  else if (value && typeof value === 'object') for (const inner of Object.values(value)) yield* textsIn(inner);
}
