import { BufferAttribute, BufferGeometry, type Camera, Mesh, Object3D, OrthographicCamera, PerspectiveCamera } from 'three';
import { loader } from '../load/loader.ts';
import type { Picture } from '../stage/texture.ts';
import { Animator, type Clip, type Track } from './animator.ts';
import type { Gltf, GltfAnimation, GltfCamera, GltfMaterial, GltfPrimitive } from './gltf.ts';
import { UnlitMaterial } from './material.ts';
import { Node3D } from './node.ts';
import { Particles } from './particles.ts';

/** A loaded scene or prefab: the pattern that copies are made from. The loader's cache holds it and destroys it. */
export class Model {
  constructor(readonly url: string, readonly template: Node3D) {}

  instantiate(): Node3D {
    return this.template.clone();
  }

  /** Frees the data that all copies share. Copies that are still shown keep working, because three.js uploads again what it draws. */
  destroy(): void {
    for (const node of this.template.all()) {
      if (node.particles) node.particles.mesh.geometry.dispose();
      if (!(node.object instanceof Mesh)) continue;
      node.object.geometry.dispose();
      node.currentMaterial?.dispose();
    }
    this.template.destroy();
  }
}

/**
 * Reads a glTF document. Buffers and pictures come through the loader, where packs have already put them.
 * The glTF loader of three.js can't be used here: it fetches files itself and needs a browser.
 */
export async function readModel(url: string, document: unknown): Promise<Model> {
  const gltf = document as Gltf;
  if (gltf?.asset?.version !== '2.0') throw new Error('not a glTF 2.0 document');
  const folder = url.slice(0, url.lastIndexOf('/') + 1);
  const images = (gltf.images ?? []).map((i) => joinPath(folder, i.uri));
  const buffers = await Promise.all((gltf.buffers ?? []).map((b) => readBuffer(folder, b.uri)));
  const emitted = gltf.nodes.flatMap((n) => n.extras?.particles?.picture ?? []).map((p) => joinPath(folder, p));
  await Promise.all(emitted.map(readPicture));
  for (const picture of await Promise.all(images.map(readPicture))) {
    // glTF textures repeat by default, and flowing water depends on it.
    if (picture) picture.repeat = true;
  }
  return new Model(url, new GltfReader(gltf, buffers, images, folder, url).read());
}

const pendingPictures = new Map<string, Promise<void>>();

/**
 * Reads a picture that several documents may use. It bypasses the loader's queue: documents keep their slots in that queue while they wait for
 * their pictures, so if documents filled all slots, everything would wait forever.
 */
async function readPicture(url: string): Promise<Picture | undefined> {
  if (!loader.has(url)) {
    let read = pendingPictures.get(url);
    if (!read) {
      read = loader.read(url, 'image').then((p) => loader.set(url, p), (error) => console.warn(`not loaded: ${url}: ${error}`)).finally(() => pendingPictures.delete(url));
      pendingPictures.set(url, read);
    }
    await read;
  }
  return loader.get<Picture>(url);
}

async function readBuffer(folder: string, uri: string): Promise<ArrayBuffer> {
  if (uri.startsWith('data:')) return Uint8Array.from(atob(uri.slice(uri.indexOf(',') + 1)), (c) => c.charCodeAt(0)).buffer;
  const bytes = (await loader.read(joinPath(folder, uri), 'buffer')) as Uint8Array;
  // Copied, because typed arrays need an aligned start, which a file inside a pack may not have.
  return bytes.slice().buffer;
}

/** Joins two paths and resolves `../`, which documents use for pictures that several scenes share. */
function joinPath(folder: string, uri: string): string {
  const parts: string[] = [];
  for (const p of (folder + uri).split('/')) if (p === '..') parts.pop();
  else if (p !== '.') parts.push(p);
  return parts.join('/');
}

class GltfReader {
  private readonly materials = new Map<string, UnlitMaterial>();
  private readonly geometries = new Map<GltfPrimitive, BufferGeometry>();
  private readonly nodes: Node3D[] = [];

  constructor(
    private readonly gltf: Gltf, private readonly buffers: ArrayBuffer[], private readonly imageUrls: string[],
    private readonly folder: string, private readonly url: string,
  ) {}

  read(): Node3D {
    const scene = this.gltf.scenes[this.gltf.scene ?? 0]!;
    // A prefab has a single top node, which becomes the root. A scene has several.
    const root = scene.nodes.length === 1 && !scene.name ? this.readNode(scene.nodes[0]!) : new Node3D(scene.name ?? '');
    if (!this.nodes.includes(root)) for (const n of scene.nodes) root.add(this.readNode(n));
    this.gltf.nodes.forEach((n, i) => {
      if (n.extras?.animations) new Animator(this.nodes[i]!, n.extras.animations.map((name) => this.readClip(name, this.nodes[i]!)));
    });
    for (const node of root.all()) node.url = this.url;
    return root;
  }

  private readNode(index: number): Node3D {
    const data = this.gltf.nodes[index]!;
    const node = new Node3D(data.name ?? '', this.readObject(data.mesh, data.camera));
    this.nodes[index] = node;
    if (data.translation) node.localPosition.fromArray(data.translation);
    if (data.rotation) node.localRotation.fromArray(data.rotation);
    if (data.scale) node.localScale.fromArray(data.scale);
    for (const c of data.children ?? []) node.add(this.readNode(c));
    const { particles, off } = data.extras ?? {};
    if (particles) new Particles(node, particles, particles.picture ? (loader.get<Picture>(joinPath(this.folder, particles.picture)) ?? null) : null);
    if (off) node.active = false;
    return node;
  }

  private readObject(mesh?: number, camera?: number): Object3D {
    if (camera !== undefined) return createCamera(this.gltf.cameras![camera]!);
    if (mesh === undefined) return new Object3D();
    const [first] = this.gltf.meshes![mesh]!.primitives;
    return new Mesh(this.readGeometry(first!), this.readMaterial(first!));
  }

  private readGeometry(p: GltfPrimitive): BufferGeometry {
    const known = this.geometries.get(p);
    if (known) return known;
    const g = new BufferGeometry();
    g.setAttribute('position', this.readAccessor(p.attributes.POSITION));
    if (p.attributes.TEXCOORD_0 !== undefined) {
      const uv = this.readAccessor(p.attributes.TEXCOORD_0);
      // glTF counts v from the top of the picture, our materials from the bottom.
      for (let i = 0; i < uv.count; i++) uv.setY(i, 1 - uv.getY(i));
      g.setAttribute('uv', uv);
    }
    if (p.attributes.COLOR_0 !== undefined) g.setAttribute('color', this.readAccessor(p.attributes.COLOR_0));
    if (p.indices !== undefined) g.setIndex(this.readAccessor(p.indices));
    this.geometries.set(p, g);
    return g;
  }

  private readMaterial(p: GltfPrimitive): UnlitMaterial {
    const vertexColors = p.attributes.COLOR_0 !== undefined;
    const key = `${p.material} ${vertexColors}`;
    let made = this.materials.get(key);
    if (!made) this.materials.set(key, (made = this.createMaterial(this.gltf.materials?.[p.material ?? -1] ?? {}, vertexColors)));
    return made;
  }

  private createMaterial(data: GltfMaterial, vertexColors: boolean): UnlitMaterial {
    const { baseColorFactor: [r, g, b, alpha] = [1, 1, 1, 1], baseColorTexture } = data.pbrMetallicRoughness ?? {};
    const picture = baseColorTexture ? (loader.get<Picture>(this.imageUrls[this.gltf.textures![baseColorTexture.index]!.source]!) ?? null) : null;
    const hex = [r, g, b].reduce((sum, c) => sum * 256 + Math.round(c * 255), 0);
    const made = new UnlitMaterial({
      blend: data.extras?.add ? 'add' : data.alphaMode === 'BLEND' ? 'blend' : data.alphaMode === 'MASK' ? 'cutout' : 'solid',
      cutoff: data.alphaCutoff, color: hex, alpha, picture, vertexColors, flow: data.extras?.flow, sway: data.extras?.sway,
    });
    if (data.extras?.queue) made.queue = data.extras.queue;
    return made;
  }

  private readAccessor(accessor: number): BufferAttribute {
    const a = this.gltf.accessors![accessor]!;
    const view = this.gltf.bufferViews![a.bufferView]!;
    const size = { SCALAR: 1, VEC2: 2, VEC3: 3, VEC4: 4 }[a.type];
    const Kind = { 5121: Uint8Array, 5123: Uint16Array, 5125: Uint32Array, 5126: Float32Array }[a.componentType];
    const from = (view.byteOffset ?? 0) + (a.byteOffset ?? 0);
    return new BufferAttribute(new Kind(this.buffers[view.buffer]!, from, a.count * size).slice(), size, a.normalized);
  }

  private readClip(name: string, top: Node3D): Clip {
    const data = this.gltf.animations?.find((a) => a.name === name);
    if (!data) throw new Error(`no animation ${name}`);
    const tracks = [...this.readMovementTracks(data, top), ...this.readFadeTracks(data, top)];
    return { name, loop: data.extras?.loop ?? false, seconds: Math.max(0, ...tracks.map((t) => t.times[t.times.length - 1] ?? 0)), tracks };
  }

  private readMovementTracks(data: GltfAnimation, top: Node3D): Track[] {
    return data.channels.flatMap(({ sampler, target }) => {
      const { input, output } = data.samplers[sampler]!;
      if (target.path === 'weights') return [];
      return { path: getRelativePath(top, this.nodes[target.node]!), property: target.path, times: this.readAccessor(input).array, values: this.readAccessor(output).array };
    });
  }

  private readFadeTracks(data: GltfAnimation, top: Node3D): Track[] {
    return (data.extras?.alpha ?? []).map(({ node, times, values }) => ({ path: getRelativePath(top, this.nodes[node]!), property: 'alpha' as const, times, values }));
  }
}

function getRelativePath(top: Node3D, node: Node3D): string {
  const names: string[] = [];
  for (let n: Node3D | null = node; n && n !== top; n = n.parent) names.unshift(n.name);
  return names.join('/');
}

function createCamera({ perspective: p, orthographic: o }: GltfCamera): Camera {
  if (p) return new PerspectiveCamera((p.yfov * 180) / Math.PI, 1, p.znear, p.zfar ?? 2000);
  return new OrthographicCamera(-o!.xmag, o!.xmag, o!.ymag, -o!.ymag, o!.znear, o!.zfar);
}
