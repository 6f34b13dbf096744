import type { Emitter } from './particles.ts';

/** The part of glTF 2.0 that scenes and prefabs use. `extras` hold our own additions. */
export interface Gltf {
  asset: { version: '2.0'; generator?: string };
  scene: number;
  scenes: { name?: string; nodes: number[] }[];
  nodes: GltfNode[];
  meshes?: { name?: string; primitives: GltfPrimitive[] }[];
  materials?: GltfMaterial[];
  textures?: { source: number }[];
  images?: { uri: string }[];
  cameras?: GltfCamera[];
  animations?: GltfAnimation[];
  accessors?: { bufferView: number; byteOffset?: number; componentType: 5123 | 5125 | 5126 | 5121; count: number; type: 'SCALAR' | 'VEC2' | 'VEC3' | 'VEC4'; normalized?: boolean; min?: number[]; max?: number[] }[];
  bufferViews?: { buffer: number; byteOffset?: number; byteLength: number }[];
  buffers?: { uri: string; byteLength: number }[];
  extensionsUsed?: string[];
}

export interface GltfNode {
  name?: string;
  children?: number[];
  mesh?: number;
  camera?: number;
  translation?: [number, number, number];
  rotation?: [number, number, number, number];
  scale?: [number, number, number];
  extras?: {
    /** The node is inactive at first. */
    off?: boolean;
    particles?: Emitter;
    /** Animations that this node plays, the default one first. */
    animations?: string[];
  };
}

export interface GltfPrimitive {
  attributes: { POSITION: number; TEXCOORD_0?: number; COLOR_0?: number };
  indices?: number;
  material?: number;
}

export interface GltfMaterial {
  name?: string;
  pbrMetallicRoughness?: { baseColorFactor?: [number, number, number, number]; baseColorTexture?: { index: number } };
  alphaMode?: 'OPAQUE' | 'MASK' | 'BLEND';
  alphaCutoff?: number;
  extensions?: { KHR_materials_unlit: object };
  extras?: {
    /** Brightens what is behind the surface instead of covering it (additive blending). */
    add?: boolean;
    queue?: number;
    /** Speed at which the texture moves over the surface, in texture widths and heights per second. */
    flow?: [number, number];
    sway?: number;
  };
}

export interface GltfCamera {
  type: 'perspective' | 'orthographic';
  perspective?: { yfov: number; znear: number; zfar?: number };
  orthographic?: { xmag: number; ymag: number; znear: number; zfar: number };
}

export interface GltfAnimation {
  name: string;
  channels: { sampler: number; target: { node: number; path: 'translation' | 'rotation' | 'scale' | 'weights' } }[];
  samplers: { input: number; output: number; interpolation?: 'LINEAR' | 'STEP' }[];
  extras?: {
    loop?: boolean;
    /** Animation of a material's alpha, which glTF itself doesn't support. */
    alpha?: { node: number; times: number[]; values: number[] }[];
  };
}
