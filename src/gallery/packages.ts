import { loader } from '@/platform/load/loader.ts';
import { UIPackage } from '@/platform/ui/index.ts';

/** Entry of the content build's list of packages. `hash` changes when the package does. */
interface PackageEntry {
  file: string;
  name: string;
  hash: string;
  atlases: number;
}

const loadedHashes = new Map<string, string>();

/** Loads packages that are new or have changed since the last call. Returns whether there were any. */
export async function refreshPackages(): Promise<boolean> {
  const entries = await fetch(`${loader.basePath}res/uipk/packages.json`, { cache: 'no-store' }).then((r) => r.json() as Promise<PackageEntry[]>).catch(() => []);
  const fresh = entries.filter((n) => loadedHashes.get(n.file) !== n.hash);
  await Promise.all(fresh.map(load));
  return fresh.length > 0;
}

async function load({ file, name, hash, atlases }: PackageEntry): Promise<void> {
  const path = `res/uipk/${file}`, urls = [`${path}.txt`, ...Array.from({ length: atlases }, (_, i) => `${path}_atlas${i}.png`)];
  for (const url of urls) {
    loader.drop(url);
    // Changes the URL, so that the browser doesn't use the old file from its cache.
    loader.manifest[url] = `${url}?${hash}`;
  }
  await loader.load(urls.map((url) => ({ url, type: url.endsWith('.png') ? 'image' as const : 'text' as const })));
  UIPackage.remove(name);
  UIPackage.add(path);
  loadedHashes.set(file, hash);
}
