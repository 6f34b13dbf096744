import { afterEach, expect, test } from 'vitest';
import { tables } from './higher-layers.ts';
import { CopyrightMgr } from './host/copyright.ts';
import { Helper } from './helper.ts';
import { MathUtil } from './math.ts';
import { getExtension, getResFlag } from './host/switches.ts';
import { version } from './host/settings.ts';
import { UrlConst } from './url-const.ts';

const review = CopyrightMgr.getInstance();

const units: Record<string, string> = { 时间天: '天', 时间时: '时', 时间分: '分', 时间秒: '秒', 月: '月', 日: '日' };
// Must be set before the `test.each` below, whose values are computed while the file loads.
// Unknown keys give undefined, as in a real lookup.
tables.GetClientTipTable = () => ({ Get_key: (key) => (units[key] ? [{ Text: units[key] }] : undefined) });
tables.GetCatchMapTable = () => ({ Get: () => ({ Mapid: 9001 }) });

// The manager is a singleton, so its edition and server answer would otherwise leak into the next
// test.
afterEach(() => {
  review.isCopyright = false;
  review.svrData = null;
});

// 90061 seconds are 86400 + 3600 + 60 + 1; three parts drop the last second. The date is built in
// local time, so it passes in any time zone. Rounding goes down, not towards zero: -0.001 * 100
// becomes -1.
test.each([
  ['a day and more', Helper.timeDurationToMin(90_061), '1天1时1分'],
  ['under a minute', Helper.timeDurationToMin(59), ''],
  ['under a minute on a label', Helper.timeSpanToMin(59), '0分'],
  ['one hour', Helper.timeDurationToSec(3600), '1时'],
  ['a date', Helper.timeToStrDay2(new Date(2024, 2, 5).getTime() / 1000), '03月05日'],
  ['a value of an address', Helper.getQueryOptions2('?A=1&state=%u4e2d%20x', 'STATE'), '中 x'],
  ['a broken escape', Helper.getQueryOptions2('?a=%zz', 'a'), '%zz'],
  ['behind, at 45 degrees', MathUtil.directionOf({ x: 1, y: 0, z: 1 }, { x: 0, y: 0, z: 0 }), '后'],
  ['in front, at -45 degrees', MathUtil.directionOf({ x: 1, y: 0, z: -1 }, { x: 0, y: 0, z: 0 }), '前'],
  ['a position in a message', Helper.meshVertex3ToMessageVertex3({ x: -0.001, y: 2.5, z: 0 }), { X: -1, Y: 250, Z: 0 }],
])('times, address parameters and directions are converted correctly: %s', (_, value, expected) => expect(value).toEqual(expected));

test('the review edition uses its own pictures for balls, players and some pets', () => {
  // A function, because the edition is read each time a path is built.
  const paths = () => [UrlConst.getCatchSceneUrl(1), UrlConst.getBallTextureUrl(201001), UrlConst.getGifPetSpriteMetaUrl('101001_b'), UrlConst.getGifPetSpriteMetaUrl('101002_b'), UrlConst.getPlayerIconUrl('', 2)];
  const scene = 'scene/MeshScene_Catch_9001/Conventional/Catch_9001.ls';
  expect(paths()).toEqual([scene, 'res/ball/201001.png', 'res/sprites/petgif/101001_b.json', 'res/sprites/petgif/101002_b.json', 'res/face/881001.png']);
  review.isCopyright = true;
  // Pet 101001 becomes 101001 + 800000 = 901001 and loses its suffix; 101002 has no replacement
  // and keeps its picture.
  expect(paths()).toEqual([scene, 'res/ball/2010010.png', 'res/sprites/petgif/901001.json', 'res/sprites/petgif/101002_b.json', 'res/face/980001.png']);
});

test('the content version depends on the client version; the review edition applies only to its own client', () => {
  version.GameVer = '1.0.87';
  const answer = { version: '7', cdn: '', server: '', reviewServer: '', reviewVersion: '', extension: 'copyright=true;ol_ver=1.0.87;ol_res=8;ol_res=9;cr_res=r' };
  review.svrData = answer;
  expect([getExtension('ol_res'), getExtension('none'), getResFlag()]).toEqual(['8', '', '8']);
  review.isCopyright = true;
  expect(getResFlag()).toBe('r');
  // The flag is still set, but 1.0.88 differs from the client's 1.0.87, so the getter returns
  // false.
  review.svrData = { ...answer, reviewVersion: '1.0.88' };
  expect([review.isCopyright, getResFlag()]).toEqual([false, '8']);
});
