/*
 * Reads the package folders below `content/ui` into one `World`. For each package, `package.xml`
 * comes first, because it names the build that everything else is added to; then the remaining
 * files supply pictures, fonts, clips and components. References between components are resolved
 * last, when all of them are known. Faults are collected with `reportProblem`, so that one run can
 * show several of them.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { basename, extname, join } from 'node:path';
import { ROOT } from '../step.ts';
import { PackageBuild, World, type Source } from './package.ts';
import { readEffectFrames } from './paint/burst.ts';
import { readMovingFrames } from './paint/moving.ts';
import { readPictures, createFilePicture } from './paint/described.ts';
import { readFontLetters } from './paint/letters.ts';
import { parseXml, SourceError, type Element } from './xml.ts';

/**
 * Relative to `ROOT`, and used like this in reported problems.
 */
const sourceFolder = 'content/ui';

/** Reads all packages of content/ui. Files with a fault are reported and left out. */
export function readWorld(externalPackages: string[]): World {
  const world = new World();
  for (const name of externalPackages) world.externalPackages.add(name);
  const packages = readdirSync(join(ROOT, sourceFolder), { withFileTypes: true }).filter((e) => e.isDirectory()).map((e) => e.name);
  // Sorted, so that each machine builds the same files. Players have to load every file again that differs.
  for (const name of packages.sort()) readPackage(world, name);
  return world;
}

function readPackage(world: World, file: string): void {
  const path = `${sourceFolder}/${file}`;
  // Returns undefined after reporting a fault, so callers only have to skip the file.
  const read = (name: string): Element | undefined => {
    try {
      return parseXml(readFileSync(join(ROOT, path, name), 'utf8'));
    } catch (error) {
      world.reportProblem(`${path}/${name}`, error);
      return undefined;
    }
  };
  const about = existsSync(join(ROOT, path, 'package.xml')) ? read('package.xml') : undefined;
  // Without a name there is no build to add to, so the whole folder is skipped.
  if (!about?.attrs.name) return world.reportProblem(`${path}/package.xml`, new SourceError(1, 'this file must exist and contain <package name="…"/>'));
  const build = new PackageBuild(world, about.attrs.name, file, about.attrs.standalone === 'true');
  build.emblem = about.attrs.icon;
  world.packages.set(build.name, build);
  for (const part of about.children) build.parts.push({ file: part.attrs.file!, user: part.attrs.for!, names: part.attrs.with?.split(',') ?? [] });
  // Sorted by file name without the folder, so `b/a.xml` comes before `a/b.xml`. The order also
  // decides which of two components with the same name is kept.
  const files = readdirSync(join(ROOT, path), { recursive: true, encoding: 'utf8' }).sort((a, b) => (basename(a) < basename(b) ? -1 : 1));
  for (const name of files) {
    // Folders are not part of the name, so `icons/star.png` is simply `star`. Names must therefore
    // differ across all folders of a package.
    const base = basename(name, extname(name)), at = `${path}/${name}`;
    if (/\.(png|svg)$/.test(name)) build.pictures.set(base, createFilePicture(base, join(ROOT, at)));
    else if (basename(name) === 'pictures.xml') addPictures(build, at, read(name));
    else if (name.endsWith('.xml') && name !== 'package.xml') {
      const el = read(name);
      // A file with the root `components` holds several, each named by its attribute; otherwise
      // the file name is the name of the component.
      if (el?.tag === 'components') for (const c of el.children) addSource(build, at, c.take('name'), c);
      else if (el) addSource(build, at, base, el);
    }
  }
  // Has to wait for all files, since `like` may name a component that is read later.
  resolveLikes(build);
}

/**
 * Resolves the attribute `like`, which names another component of the package:
 * missing attributes are copied from it, and its children come first.
 */
function resolveLikes(build: PackageBuild): void {
  const done = new Set<string>();
  const resolve = ({ file, el }: Source): void => {
    const name = el.take('like');
    if (!name || done.has(file + el.line)) return;
    // Marked before the base is resolved, so components that name each other in a circle end the
    // recursion.
    done.add(file + el.line);
    const base = build.sources.get(name);
    if (!base) return build.world.reportProblem(file, new SourceError(el.line, `like="${name}": no such component`));
    // The base must be complete first: if a is like b and b is like c, a receives what b took from
    // c.
    resolve(base);
    for (const [key, value] of Object.entries(base.el.attrs)) if (key !== 'like') el.attrs[key] ??= value;
    // The children are not copied: both components hold the same `Element` objects, so a change to
    // one of them shows in both.
    el.children.unshift(...base.el.children);
  };
  for (const source of build.sources.values()) resolve(source);
}

function addSource(build: PackageBuild, file: string, name: string | undefined, el: Element): void {
  if (!name) build.world.reportProblem(file, new SourceError(el.line, 'in a file with several components, each needs a name'));
  else if (build.sources.has(name)) build.world.reportProblem(file, new SourceError(el.line, `${name} is also defined in ${build.sources.get(name)!.file}`));
  else build.sources.set(name, { file, el });
}

function addPictures(build: PackageBuild, file: string, root: Element | undefined): void {
  for (const el of root?.children ?? []) {
    // Caught for each entry, so a faulty one does not stop those after it.
    try {
      if (el.tag === 'font') {
        const { data, pictures } = readFontLetters(el);
        for (const picture of pictures) build.pictures.set(picture.name, picture);
        build.fonts.set(el.attrs.name!, data);
        continue;
      }
      // A clip with `place` gets its frames from `readMovingFrames`, one without it from
      // `readEffectFrames`. Either way its frames are stored as ordinary pictures, and the clip
      // lists only their names in order.
      const pictures = el.tag !== 'clip' ? readPictures(el) : el.has('place') ? readMovingFrames(el) : readEffectFrames(el);
      for (const picture of pictures) build.pictures.set(picture.name, picture);
      if (el.tag === 'clip') build.clips.set(el.attrs.name!, { frames: pictures.map((p) => p.name), interval: el.takeNumber('interval') ?? 50 });
    } catch (error) {
      build.world.reportProblem(file, error);
    }
  }
}
