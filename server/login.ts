/*
 * Answers the requests made before a game connection exists: where content and services are, the
 * notices, and the login itself. A login verifies the signature of its query, finds or creates the
 * account by name in the world's state and puts a new token into it. The response carries that
 * token together with the server list and a short profile of the account's character on each
 * server.
 */
import { createHash, randomBytes } from 'node:crypto';
import { readdirSync } from 'node:fs';
import type { World } from './world.ts';

const OPEN = 1;
const MAINTENANCE = 2;
const GOOD = 3;
const RECOMMENDED = 4;
const BUSY = 5;
/**
 * The first entry of `SvrState` decides both `isOpen` and whether a login response contains an
 * address; the second is only passed on. Server 4 starts with `MAINTENANCE`, so `isOpen(4)` is
 * false and its `TCPAddr` stays blank.
 */
const SERVERS = [
  { Group: 2, ServerId: 3, SvrName: '晨露镇', SvrState: [OPEN, RECOMMENDED] },
  { Group: 2, ServerId: 4, SvrName: '云顶村', SvrState: [MAINTENANCE, GOOD] },
  { Group: 1, ServerId: 1, SvrName: '初风港', SvrState: [OPEN, GOOD] },
  { Group: 1, ServerId: 2, SvrName: '星见谷', SvrState: [OPEN, BUSY] },
];

export const isOpen = (server: number) => SERVERS.some((s) => s.ServerId === server && s.SvrState[0] === OPEN);

const head = (words: string) => `<font color="#2d5964" size="28"><b>${words}</b></font><br>`;
const NOTICES = [
  {
    Title: '欢迎',
    Content: `${head('欢迎来到佩洛林！')}这里的草丛、海滩和雪山里住着许多精灵，带上伙伴去认识它们吧。<p/><br>${head('你的旅途')}沿着小路前进，打败各地的首领<p/>去野外捕捉精灵，结识新的伙伴<p/>陪它们长大，看它们进化<p/><br>第一天的见面礼放在邮箱里。`,
  },
  {
    Title: '小提示',
    Content: `${head('战斗')}水克火，火克木，木克水：换一换阵容，难打的首领就不难了。<p/><br>${head('培养')}精灵升级后，记得去看看它的新招式。<p/><br>${head('休息')}离开游戏时，队伍也会继续旅行，回来别忘了打开挂机宝箱。`,
  },
];

const MAX_TOKENS_PER_ACCOUNT = 5;
const MAX_NAME_LENGTH = 64;
/** Returns a handler for requests to the login service. The handler returns undefined for all other paths. */
export function createLoginService(world: World, signWord: string, publicFolder: string) {
  return (path: string, query: string, host: string): object | undefined => {
    // The folder is read again for each update request, so a new manifest takes effect without a
    // restart.
    if (path === '/loginsvr/update') return getUpdateInfo(world, host, findContentVersion(publicFolder));
    if (path === '/loginsvr/login') return login(world, query, host, signWord);
    if (path === '/loginsvr/getboard') return { Message: JSON.stringify(NOTICES) };
    if (path === '/loginsvr/unionid_set') return { Code: 1 };
    return undefined;
  };
}

function getUpdateInfo(world: World, host: string, version: string): object {
  const server = `http://${host}/loginsvr/login?`;
  const switches = { copyright: world.state.review, gm: world.options.debug, channel: 3, exchange_rate: 1, notice: `http://${host}/loginsvr/getboard?` };
  const extension = Object.entries(switches).map(([key, value]) => `${key}=${value}`);
  return { version, cdn: `http://${host}/`, extension: extension.join(';'), reviewVersion: '', server, reviewServer: server };
}

/** Returns the content's version, which is part of its manifest's name: `version_<version>.json`. The content build leaves only one manifest. */
function findContentVersion(folder: string): string {
  try {
    // Names that don't match add nothing to the list; `version_12.json` adds `12`.
    const versions = readdirSync(folder).flatMap((f) => /^version_(.+)\.json$/.exec(f)?.[1] ?? []);
    return versions[0] ?? '';
  } catch {
    return '';
  }
}

function login(world: World, query: string, host: string, signWord: string): object {
  const refused = { Code: -2 };
  // The signature must come last, as 32 lower-case hex digits. It covers the text before it
  // exactly as sent, so the fields may be decoded only after the comparison.
  const [, text = '', sign] = /^(.*)&sign=([0-9a-f]{32})$/.exec(query) ?? [];
  if (!sign || md5(`${text}&key=${signWord}`) !== sign) return refused;
  const fields = new URLSearchParams(text);
  // The messenger's web view knows no account names, only a token for each player.
  const name = (fields.get('account') === 'null' && fields.get('token')) || fields.get('account')?.trim();
  if (!name || name.length > MAX_NAME_LENGTH) return refused;
  let account = world.state.accounts.find((a) => a.name === name);
  // There is no separate registration: the first login under a name creates its account. The
  // pushed object is the one changed below, so the token ends up in the state.
  if (!account) world.state.accounts.push((account = { name, tokens: [], lastServer: 0, characters: {} }));
  const token = randomBytes(16).toString('hex');
  // A sixth login drops the oldest token; the five latest remain.
  account.tokens = [...account.tokens, token].slice(-MAX_TOKENS_PER_ACCOUNT);
  world.store.scheduleSave();
  const characters = Object.entries(account.characters).map(([server, id]) => {
    // Each id must still exist in `world.state.characters`, or the login throws.
    const p = world.state.characters[id]!.player;
    return { ShowSvrId: Number(server), PlayerName: p.Name, PlayerLevel: p.Level, Icon: p.Icon, HeadBorderId: p.HeadBorderId, PlayerSex: p.Sex, VipLevel: p.VipLevel, Camp: p.Camp };
  });
  return {
    Code: 1,
    GameSvrListJson: JSON.stringify(SERVERS.map((s) => ({ ...s, TCPAddr: s.SvrState[0] === OPEN ? `ws://${host}` : '' }))),
    PlayerListJson: JSON.stringify({ List: characters }),
    Token: token,
    LastSvrId: account.lastServer,
    Ext: '',
    OpenId: '',
    // Any value hides the client's button for binding the account to a messenger, which this server doesn't support.
    UnionId: 'none',
    Ip: '',
  };
}

const md5 = (text: string) => createHash('md5').update(text).digest('hex');
