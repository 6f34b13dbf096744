/*
 * Checks the 3D layer without drawing: the stage is set up headless, and `runFrame` moves the
 * clock by exactly the milliseconds given, so the expected values follow from the numbers in each
 * test. The stage and the timers are shared by all tests, so each one destroys the nodes or scenes
 * it made.
 */
import { OrthographicCamera, PerspectiveCamera, Vector3 } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { runFrame } from '../stage/frame.ts';
import { loader } from '../load/loader.ts';
import { stage } from '../stage/stage.ts';
import { getTimerCount } from '../timer.ts';
import type { Gltf } from './gltf.ts';
import { loadPrefab, Node3D, Particles, SceneView, Script, stageToGround, worldToStage } from './index.ts';

beforeAll(() => stage.initHeadless());

test.each([['orthographic', new OrthographicCamera(-1, 1, 7, -7, 1, 200)], ['perspective', new PerspectiveCamera(40, 1, 1, 200)]])('a tap finds the ground under it through an %s camera', (_, lens) => {
  const scene = new SceneView();
  const camera = scene.add(new Node3D('Main Camera', lens));
  camera.localPosition.set(3, 25, 32);
  camera.object.rotateX(-0.67);
  // The height must be 0, because the way back from the stage ends on the ground and couldn't
  // return any other height.
  const spot = new Vector3(2, 0, -1.5);
  const { x, y } = worldToStage(camera, spot);
  expect(x).toBeGreaterThan(0);
  expect(stageToGround(camera, x, y)!.distanceTo(spot)).toBeLessThan(1e-3);
  scene.destroy();
});

test('scripts are enabled and disabled together with their parent nodes and their scene', () => {
  const calls: string[] = [];
  class RecordingScript extends Script {
    override onAwake = () => void calls.push('awake');
    override onEnable = () => void calls.push('on');
    override onDisable = () => void calls.push('off');
    override onUpdate = () => void calls.push('.');
    override onDestroy = () => void calls.push('end');
  }
  const before = getTimerCount();
  const scene = new SceneView();
  const parent = scene.add(new Node3D('a'));
  parent.add(new Node3D('b')).addScript(new RecordingScript());
  // The script is awake by now, but its scene isn't shown yet, so this frame must add no '.'.
  runFrame(16);
  scene.show();
  runFrame(16);
  parent.active = false;
  runFrame(16);
  parent.active = true;
  scene.destroy();
  // Attaching gives "awake", showing "on", the next frame "."; switching the parent off gives
  // "off", and the frame after that nothing. Switching it on gives "on", and destroying the
  // enabled script "off" before "end".
  expect(calls.join(' ')).toBe('awake on . off on off end');
  expect(getTimerCount()).toBe(before);
});

test('a node keeps the world position and scale it is given under a moved, rotated and scaled parent', () => {
  const parent = new Node3D('p');
  parent.localPosition.set(5, 0, 2);
  parent.object.rotateX(-0.67);
  parent.localScale.setScalar(3);
  const child = parent.add(new Node3D('c'));
  child.setPosition(1, 2, 3);
  // World scale 1 under a parent scaled by 3 needs a local scale of 1/3. The position is read only
  // after this and the rotation, so it also shows that neither moves the node.
  child.setScale(1);
  child.resetRotation();
  const { x, y, z } = child.position;
  expect([x, y, z, child.scale.x].map((n) => Math.round(n * 1e4) / 1e4)).toEqual([1, 2, 3, 1]);
  parent.destroy();
});

test('a prefab plays its animations, and each copy has its own material', async () => {
  // Two key times, 0 and 1 second, then two positions, (0, 0, 0) and (2, 0, 0). The second
  // accessor skips the times with its offset of 8 bytes.
  const numbers = new Float32Array([0, 1, 0, 0, 0, 2, 0, 0]);
  const prefab: Gltf = {
    asset: { version: '2.0' }, scene: 0, scenes: [{ nodes: [0] }],
    nodes: [{ name: 'door', children: [1], extras: { animations: ['open'] } }, { name: 'leaf', mesh: 0 }],
    meshes: [{ primitives: [{ attributes: { POSITION: 1 } }] }],
    animations: [{ name: 'open', samplers: [{ input: 0, output: 1 }], channels: [{ sampler: 0, target: { node: 1, path: 'translation' } }] }],
    accessors: [{ bufferView: 0, componentType: 5126, count: 2, type: 'SCALAR' }, { bufferView: 0, byteOffset: 8, componentType: 5126, count: 2, type: 'VEC3' }],
    bufferViews: [{ buffer: 0, byteLength: numbers.byteLength }],
    buffers: [{ uri: `data:;base64,${Buffer.from(numbers.buffer).toString('base64')}`, byteLength: numbers.byteLength }],
  };
  loader.preloadedFiles.set('door.lh', prefab);
  expect(await loader.create3d(['door.lh'])).toBe(true);
  const [one, two] = [loadPrefab('door.lh')!, loadPrefab('door.lh')!];
  const scene = new SceneView().show();
  scene.add(one);
  // Half of the one-second animation: x is halfway from 0 to 2.
  runFrame(500);
  expect(one.child('leaf')!.localPosition.x).toBeCloseTo(1);
  // Far past the end, x stays at 2; a repeating animation would be at 1 again after 5.5 seconds.
  // The second copy was never added to the scene, so its leaf is still at 0.
  runFrame(5000);
  expect([one.child('leaf')!.localPosition.x, two.child('leaf')!.localPosition.x]).toEqual([2, 0]);
  one.child('leaf')!.material!.alpha = 0.5;
  expect(two.child('leaf')!.material!.alpha).toBe(1);
  scene.destroy();
  two.destroy();
});

test('particles of one burst end by themselves, those of a loop go on', () => {
  const scene = new SceneView().show();
  // Particles born up to 0.2 s and living 0.5 s are gone by 0.7 s, between the two checks at 0.6 s
  // and 1.2 s.
  const all = [false, true].map((loop) => new Particles(scene.add(new Node3D('emitter')), { count: 3, duration: 0.2, life: 0.5, size: 1, loop }, null));
  for (const one of all) one.play();
  runFrame(600);
  const before = all.map((one) => one.isPlaying);
  runFrame(600);
  expect([before, all.map((one) => one.isPlaying)]).toEqual([[true, true], [false, true]]);
  scene.destroy();
});
