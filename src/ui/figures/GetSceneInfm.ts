import type { Node3D } from '@/platform/scene3d/index.ts';

export const GetSceneInfm = {
  /** Returns the node at a path of names below the root, such as "Static/house/title". */
  getChildInScene(root: Node3D, path: string): Node3D | null {
    const node = root.find(path);
    if (!node) console.log(root, '中未获取到物体', path.split('/'));
    return node;
  },
};
