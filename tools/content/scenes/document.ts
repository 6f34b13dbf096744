import type { Gltf, GltfCamera, GltfMaterial, GltfNode } from '../../../src/platform/scene3d/gltf.ts';
import type { Bitmap } from '../art/bitmap.ts';
import type { Output } from '../step.ts';
import { CAMERA_PITCH, type Point, type Shape } from './shape.ts';

export interface Surface {
  /** A picture of this document, or the path of a shared one, relative to the document's folder. */
  picture?: Bitmap | string;
  blend?: 'solid' | 'cutout' | 'blend' | 'add';
  color?: [number, number, number];
  alpha?: number;
  flow?: [number, number];
  sway?: number;
  queue?: number;
}

export interface NodePlacement {
  at?: Point;
  /** Radians about x, y and z. */
  turn?: Point;
  scale?: number | Point;
  extras?: GltfNode['extras'];
}

interface Track {
  /** Name of the moving node. */
  node: string;
  what: 'translation' | 'rotation' | 'scale' | 'alpha';
  /** Pairs of a second and its value: a point, radians about x, y and z, one scale, or the alpha. */
  keys: [second: number, value: number | Point][];
}

/** Writes a scene or prefab as a glTF document. Its nodes can be filled in any order. */
export class SceneDocument {
  private readonly gltf: Required<Pick<Gltf, 'nodes' | 'meshes' | 'materials' | 'textures' | 'images' | 'cameras' | 'animations' | 'accessors' | 'bufferViews'>> = {
    nodes: [], meshes: [], materials: [], textures: [], images: [], cameras: [], animations: [], accessors: [], bufferViews: [],
  };
  private readonly rootNodes: number[] = [];
  private readonly pictureUris = new Map<Bitmap, string>();
  private readonly textureIndexes = new Map<string, number>();
  private readonly binaryChunks: Buffer[] = [];
  private length = 0;

  constructor(private readonly name = '') {}

  /** Adds a node below another (by index) or at the top. Returns its index. */
  addNode(name: string, { at, turn, scale, extras }: NodePlacement = {}, parent?: number): number {
    const index = this.gltf.nodes.push({
      name,
      ...(at && { translation: [...at] }),
      ...(turn && { rotation: quaternion(turn) }),
      ...(scale !== undefined && { scale: typeof scale === 'number' ? [scale, scale, scale] : [...scale] }),
      ...(extras && { extras }),
    }) - 1;
    if (parent === undefined) this.rootNodes.push(index);
    else (this.gltf.nodes[parent]!.children ??= []).push(index);
    return index;
  }

  addMesh(name: string, shape: Shape, surface: Surface, place: NodePlacement = {}, parent?: number): number {
    const node = this.addNode(name, place, parent);
    const plain = shape.colors.every((c) => c === 1);
    this.gltf.nodes[node]!.mesh = this.gltf.meshes.push({
      primitives: [{
        attributes: {
          POSITION: this.addAccessor(new Float32Array(shape.positions), 'VEC3', true),
          TEXCOORD_0: this.addAccessor(new Float32Array(shape.uvs), 'VEC2'),
          ...(!plain && { COLOR_0: this.addAccessor(new Float32Array(shape.colors), 'VEC3') }),
        },
        indices: this.addAccessor(shape.positions.length / 3 < 65536 ? new Uint16Array(shape.indices) : new Uint32Array(shape.indices), 'SCALAR'),
        material: this.addMaterial(surface),
      }],
    }) - 1;
    return node;
  }

  /**
   * Adds a camera that looks down at a point, as in all scenes. `height`: world units from the lower to the
   * upper edge of the picture. `angle`: vertical opening in degrees of a camera with perspective; 0 for one without.
   */
  camera(name: string, look: Point, { height = 14, distance = 60, angle = 0, pitch = CAMERA_PITCH, near = 1 } = {}): number {
    const at: Point = [look[0], look[1] + Math.sin(pitch) * distance, look[2] + Math.cos(pitch) * distance];
    const node = this.addNode(name, { at, turn: [-pitch, 0, 0] });
    const camera: GltfCamera = angle
      ? { type: 'perspective', perspective: { yfov: (angle * Math.PI) / 180, znear: 0.5, zfar: distance * 4 } }
      : { type: 'orthographic', orthographic: { xmag: height / 2, ymag: height / 2, znear: near, zfar: distance * 3 } };
    this.gltf.nodes[node]!.camera = this.gltf.cameras.push(camera) - 1;
    return node;
  }

  /** Adds an animation clip. The nodes that play it name it in their `extras.animations`. */
  addAnimation(name: string, tracks: Track[], loop = false): void {
    const nodeOf = (node: string) => this.gltf.nodes.findIndex((n) => n.name === node);
    const moving = tracks.filter((t) => t.what !== 'alpha');
    const samplers = moving.map(({ what, keys }) => ({
      input: this.addAccessor(new Float32Array(keys.map(([t]) => t)), 'SCALAR', true),
      output: this.addAccessor(new Float32Array(keys.flatMap(([, v]) => toKeyframeValues(what, v))), what === 'rotation' ? 'VEC4' : 'VEC3'),
    }));
    const alpha = tracks.filter((t) => t.what === 'alpha').map(({ node, keys }) => ({ node: nodeOf(node), times: keys.map(([t]) => t), values: keys.map(([, v]) => v as number) }));
    const channels = moving.map(({ node, what }, sampler) => ({ sampler, target: { node: nodeOf(node), path: what as 'translation' } }));
    this.gltf.animations.push({ name, channels, samplers, extras: { loop, ...(alpha.length && { alpha }) } });
  }

  /**
   * Writes the document and, in a folder beside it, its pictures. The binary data
   * of a scene has a file of its own, that of a prefab is inside the document.
   */
  save(out: Output, path: string): void {
    const folder = path.slice(0, path.lastIndexOf('/') + 1);
    const file = path.slice(folder.length).replace(/\.l[hs]$/, '');
    const bytes = Buffer.concat(this.binaryChunks);
    const beside = path.endsWith('.ls');
    for (const [picture, uri] of this.pictureUris) out.write(folder + uri.replace('{file}', file), picture.png());
    if (beside) out.write(`${folder}${file}.bin`, bytes);
    const filled = Object.fromEntries(Object.entries(this.gltf).filter(([, list]) => list.length));
    const document: Gltf = {
      asset: { version: '2.0' },
      extensionsUsed: ['KHR_materials_unlit'],
      scene: 0,
      scenes: [{ ...(this.name && { name: this.name }), nodes: this.rootNodes }],
      ...(filled as Pick<Gltf, 'nodes'>),
      images: this.gltf.images.map((i) => ({ uri: i.uri.replace('{file}', file) })),
      ...(bytes.length && { buffers: [{ byteLength: bytes.length, uri: beside ? `${file}.bin` : `data:application/octet-stream;base64,${bytes.toString('base64')}` }] }),
    };
    out.write(path, JSON.stringify(document));
  }

  private addMaterial({ picture, blend = 'solid', color = [1, 1, 1], alpha = 1, flow, sway, queue }: Surface): number {
    const data: GltfMaterial = {
      pbrMetallicRoughness: { baseColorFactor: [...color, alpha], ...(picture && { baseColorTexture: { index: this.texture(picture) } }) },
      alphaMode: blend === 'solid' ? 'OPAQUE' : blend === 'cutout' ? 'MASK' : 'BLEND',
      ...(blend === 'cutout' && { alphaCutoff: 0.1 }),
      extensions: { KHR_materials_unlit: {} },
      extras: { ...(blend === 'add' && { add: true }), ...(flow && { flow }), ...(sway && { sway }), ...(queue && { queue }) },
    };
    const same = this.gltf.materials.findIndex((m) => JSON.stringify(m) === JSON.stringify(data));
    return same >= 0 ? same : this.gltf.materials.push(data) - 1;
  }

  private texture(picture: Bitmap | string): number {
    let uri = typeof picture === 'string' ? picture : this.pictureUris.get(picture);
    if (!uri && typeof picture !== 'string') this.pictureUris.set(picture, (uri = `tex/{file}_${this.pictureUris.size}.png`));
    let index = this.textureIndexes.get(uri!);
    if (index === undefined) {
      this.textureIndexes.set(uri!, (index = this.gltf.images.push({ uri: uri! }) - 1));
      this.gltf.textures.push({ source: index });
    }
    return index;
  }

  private addAccessor(data: Float32Array | Uint16Array | Uint32Array, type: 'SCALAR' | 'VEC2' | 'VEC3' | 'VEC4', extent = false): number {
    const size = { SCALAR: 1, VEC2: 2, VEC3: 3, VEC4: 4 }[type];
    const bytes = Buffer.from(data.buffer, data.byteOffset, data.byteLength);
    const padded = Buffer.concat([bytes, Buffer.alloc((4 - (bytes.length % 4)) % 4)]);
    const bufferView = this.gltf.bufferViews.push({ buffer: 0, byteOffset: this.length, byteLength: bytes.length }) - 1;
    this.binaryChunks.push(padded);
    this.length += padded.length;
    const ends = (pick: (...n: number[]) => number) => Array.from({ length: size }, (_, i) => {
      let end = data[i]!;
      for (let k = i; k < data.length; k += size) end = pick(end, data[k]!);
      return end;
    });
    return this.gltf.accessors.push({
      bufferView, type, count: data.length / size, componentType: data instanceof Float32Array ? 5126 : data instanceof Uint16Array ? 5123 : 5125,
      ...(extent && { min: ends(Math.min), max: ends(Math.max) }),
    }) - 1;
  }
}

function toKeyframeValues(what: Track['what'], value: number | Point): readonly number[] {
  if (what === 'rotation') return quaternion(typeof value === 'number' ? [0, 0, value] : value);
  return typeof value === 'number' ? [value, value, value] : value;
}

/** Rotation about the node's own x axis, then y, then z. */
function quaternion([x, y, z]: Point): [number, number, number, number] {
  const [c1, c2, c3] = [Math.cos(x / 2), Math.cos(y / 2), Math.cos(z / 2)];
  const [s1, s2, s3] = [Math.sin(x / 2), Math.sin(y / 2), Math.sin(z / 2)];
  return [s1 * c2 * c3 + c1 * s2 * s3, c1 * s2 * c3 - s1 * c2 * s3, c1 * c2 * s3 + s1 * s2 * c3, c1 * c2 * c3 - s1 * s2 * s3];
}
