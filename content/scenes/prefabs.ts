/*
 * Builds the small scenes for shadows, the exclamation mark and the balls, and collects them in a
 * map under the paths by which they are loaded. Each helper makes a new `SceneDocument` with one
 * named top node and hangs its meshes below it. Shadows and the mark are drawn here, while balls
 * refer to picture files by path. The opening ball also carries two animations that belong
 * together: the closing one starts from the pose in which the opening one ends.
 */
import { rasterise } from '../../tools/content/art/bitmap.ts';
import { PIXELS_PER_TEXEL, getOutlineColor, addOutline, pixelise } from '../../tools/content/art/pixelise.ts';
import { drawParticle } from '../../tools/content/scenes/particle-art.ts';
import { SceneDocument } from '../../tools/content/scenes/document.ts';
import { CAMERA_PITCH, Shape } from '../../tools/content/scenes/shape.ts';
import { balls } from '../pictures/items.ts';

/**
 * One unit wide and deep, so that the scale of its node is also its size in world units.
 */
const flat = () => new Shape().plane([0, 0, 0], 1, 1);
const card = (w: number, h = w) => new Shape().card([0, 0, 0], w, h);

async function drawing(body: string, width: number, height: number) {
  // Drawn at `PIXELS_PER_TEXEL` times the final size first, then reduced to texels. `width` and
  // `height` are therefore both the units of the markup and the size in texels.
  const picture = pixelise(await rasterise(body, `0 0 ${width} ${height}`, width * PIXELS_PER_TEXEL, height * PIXELS_PER_TEXEL), 6);
  // The outline needs room outside the drawing, so the frame grows by one texel on each side: 20
  // by 24 becomes 22 by 26. The colour comes from the picture before it has this margin.
  return addOutline(picture.reframe(width + 2, height + 2, 1, 1), getOutlineColor(picture));
}

/** A soft dark spot on the ground. */
async function shadow(name: string, child: string, width: number): Promise<SceneDocument> {
  // The ellipse ends half a texel inside the picture, so its edge isn't cut off. The picture is 24
  // by 16, and the factor 0.66 below keeps about that ratio: a width of 1.15 gives a depth of
  // 0.76.
  const picture = pixelise(await rasterise('<ellipse cx="12" cy="8" rx="11.5" ry="7.5" fill="#1d2a33"/>', '0 0 24 16', 24 * PIXELS_PER_TEXEL, 16 * PIXELS_PER_TEXEL), 1);
  const document = new SceneDocument();
  const top = document.addNode(name);
  // Slightly above the ground. At the same height, the two surfaces would flicker.
  document.addMesh(child, flat(), { picture, blend: 'blend', alpha: 0.28 }, { at: [0, 0.02, 0], scale: [width, 1, width * 0.66] }, top);
  return document;
}

async function exclaim(): Promise<SceneDocument> {
  const bubble = '<path d="M3 1h14q2 0 2 2v14q0 2-2 2h-5l-2 4-2-4H3q-2 0-2-2V3q0-2 2-2z" fill="#fffaf0"/><path d="M8 4h4v8H8zM8 14h4v3H8z" fill="#e2483d"/>';
  const document = new SceneDocument();
  const top = document.addNode('Exclaim');
  document.addMesh('mark', card(1.25, 1.6), { picture: await drawing(bubble, 20, 24), blend: 'cutout' }, { at: [0, 1, 0] }, top);
  return document;
}

/** A flying ball. */
function ball(name: string, id: number | string): SceneDocument {
  const document = new SceneDocument();
  const top = document.addNode(name);
  // Turned by the camera's pitch, so that the card faces the viewer instead of being seen at a
  // slant.
  document.addMesh('BallInstance', card(0.62), { picture: `../../../res/ball/${id}.png`, blend: 'cutout' }, { at: [0, 0.25, 0], turn: [-CAMERA_PITCH, 0, 0] }, top);
  return document;
}

/** The opening ball is moved towards the camera by this distance, so that plants beside it don't hide it. */
const BALL_OFFSET = 0.8;
/** Where stars appear around the ball when a pet is caught. */
const STARS = [[-0.55, 0.75], [0, 1.05], [0.55, 0.75]] as const;

/** A ball that opens with a flash and draws the pet in, then closes, drops, rocks twice and shows the stars. */
async function openingBall(id: string): Promise<SceneDocument> {
  const document = new SceneDocument();
  const top = document.addNode(`Ball_${id}_n`);
  // The shift follows the line of sight: sine and cosine of the pitch give a vector of length 1,
  // times `BALL_OFFSET`. The names in `animations` must match those given to `addAnimation` below.
  const actor = document.addNode('actor', { at: [0, Math.sin(CAMERA_PITCH) * BALL_OFFSET, Math.cos(CAMERA_PITCH) * BALL_OFFSET], turn: [-CAMERA_PITCH, 0, 0], extras: { animations: ['jinglingqiu_kai', 'jinglingqiu_guan'] } }, top);
  // The meshes of the actor lie 0.01 apart in z, from the rays at the back to the stars in front,
  // so that they don't share a plane.
  document.addMesh('rays', card(4), { picture: await drawParticle('rays'), blend: 'blend', color: [1, 0.87, 0.4] }, { at: [0, 1, 0] }, actor);
  document.addMesh('light', card(2.8), { picture: await drawParticle('spark'), blend: 'blend' }, { at: [0, 1, 0.01] }, actor);
  document.addMesh('body', card(0.62), { picture: `../../../res/ball/${id}.png`, blend: 'cutout' }, { at: [0, 0.3, 0.02] }, actor);
  const star = await drawParticle('star');
  // Scale 0 keeps the stars out of sight until the closing animation enlarges them.
  for (const i of STARS.keys()) document.addMesh(`star_${i}`, card(0.5), { picture: star, blend: 'cutout' }, { at: [0, 0.3, 0.03], scale: 0 }, actor);
  // Holds the stars at scale 0 through the whole opening, even if an earlier closing left them
  // visible.
  const hidden = STARS.map((_, i) => ({ node: `star_${i}`, what: 'scale' as const, keys: [[0, 0], [0.5, 0]] as [number, number][] }));
  // Ends at 0.5 with the ball at height 1 and the rays and light at scale and alpha 1. Change
  // these values together with the first keys of the closing animation, or the picture jumps
  // between the two.
  document.addAnimation('jinglingqiu_kai', [
    { node: 'rays', what: 'scale', keys: [[0, 0.1], [0.15, 1.1], [0.5, 1]] },
    { node: 'rays', what: 'rotation', keys: [[0, 0], [0.5, 0.5]] },
    { node: 'rays', what: 'alpha', keys: [[0, 1], [0.5, 1]] },
    { node: 'light', what: 'scale', keys: [[0, 0.1], [0.15, 1.3], [0.5, 1]] },
    { node: 'light', what: 'alpha', keys: [[0, 1], [0.5, 1]] },
    { node: 'body', what: 'scale', keys: [[0, 0.6], [0.12, 1.35], [0.3, 1]] },
    { node: 'body', what: 'translation', keys: [[0, [0, 0.3, 0.02]], [0.3, [0, 1, 0.02]], [0.5, [0, 1, 0.02]]] },
    ...hidden,
  ]);
  // Rays and light vanish by 0.2 while the ball falls. It lands at 0.22, bounces to height 0.5 and
  // rests from 0.44. It rocks from 0.55 to 0.85 and from 1.05 to 1.35, and the stars fly out after
  // 1.4. The first star reaches (-0.55, 0.75) at 1.6 and drifts on to about (-0.63, 0.83). Every
  // track has its last key at 2.2, so they all end together.
  document.addAnimation('jinglingqiu_guan', [
    ...['rays', 'light'].flatMap((node) => [
      { node, what: 'scale' as const, keys: [[0, 1], [0.2, 0.05], [2.2, 0.05]] as [number, number][] },
      { node, what: 'alpha' as const, keys: [[0, 1], [0.2, 0], [2.2, 0]] as [number, number][] },
    ]),
    { node: 'body', what: 'translation', keys: [[0, [0, 1, 0.02]], [0.22, [0, 0.3, 0.02]], [0.33, [0, 0.5, 0.02]], [0.44, [0, 0.3, 0.02]], [2.2, [0, 0.3, 0.02]]] },
    { node: 'body', what: 'rotation', keys: [[0.55, 0], [0.65, 0.45], [0.75, -0.3], [0.85, 0], [1.05, 0], [1.15, -0.45], [1.25, 0.3], [1.35, 0], [2.2, 0]] },
    ...STARS.flatMap(([x, y], i) => [
      { node: `star_${i}`, what: 'translation' as const, keys: [[0, [0, 0.3, 0.03]], [1.4, [0, 0.3, 0.03]], [1.6, [x, y, 0.03]], [2.2, [x * 1.15, y * 1.1, 0.03]]] as [number, [number, number, number]][] },
      { node: `star_${i}`, what: 'scale' as const, keys: [[0, 0], [1.4, 0], [1.55, 1.25], [1.7, 1], [2.2, 1]] as [number, number][] },
    ]),
  ]);
  return document;
}

/** Prefabs that the game loads by name. Key: path below `scene/`. */
export async function prefabs(): Promise<Map<string, SceneDocument>> {
  const at = (name: string) => `MeshScene_Prefab/Conventional/${name}.lh`;
  const made = new Map([
    [at('Player'), await shadow('Player', 'shadow', 1.15)],
    [at('ball_shadow'), await shadow('ball_shadow', 'Quad', 0.5)],
    [at('Exclaim'), await exclaim()],
    [at('oldball'), ball('oldball', '2010010')],
  ]);
  // Each ball gets two entries: the plain flying one, and one with `_n` that opens and closes.
  for (const id of Object.keys(balls)) made.set(at(`Ball_${id}`), ball(`Ball_${id}`, id)).set(at(`Ball_${id}_n`), await openingBall(id));
  // The review edition, which app stores' reviewers see, loads the opening balls from the folder of the particle effects.
  for (const id of Object.keys(balls)) made.set(`MeshScene_effect/Conventional/ball_${id}_guoshen.lh`, await openingBall(`${id}0`));
  return made;
}
