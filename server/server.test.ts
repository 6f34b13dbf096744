/*
 * Runs a real server in this process and plays against it with the client's own network code, over
 * HTTP and WebSocket. Because both sides share the process, a test can send a request as a client
 * and then look into server.world, or change the world and wait for the message that reaches the
 * client. One server and its world serve the whole run, so accounts and the moved clock carry over
 * from test to test. Two tests do without that server's connections: one puts a lying server in
 * front of the client, the other kills child processes that save a store.
 */
import { spawn } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket, WebSocketServer } from 'ws';
import {
  C2S_CreatePlayer, C2S_GetMailItem, C2S_GMCommand, C2S_ItemNewClear, C2S_LoadPlayer, C2S_SyncGameTime, C2S_Turntable, Key, messageTypes,
  S2C_CommItem, S2C_CreatePlayer, S2C_GetMailItem, S2C_ItemNewClear, S2C_Kickass, S2C_LoadPlayerDone, S2C_MainBattleData, S2C_Pet, S2C_Player, S2C_PlayerLevelUp, S2C_SyncGameTime, S2C_Turntable,
} from '@proto';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { windows } from '@/framework/higher-layers.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetId } from '@/net/net-regist.ts';
import { createClientFrame, nextKey, createServerFrame } from '@/net/frame.ts';
import { Handler } from '@/platform/handler.ts';
import { tickTimers } from '@/platform/timer.ts';
import { createSeededRandom } from './dice.ts';
import { startServer, type RunningServer } from './start.ts';
import { Store } from './store.ts';
import { loginByHttp, Visitor } from './visitor.ts';

const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
let server: RunningServer;
/**
 * Closed after each test, so a test with several visitors assigns the one to be closed here and
 * disconnects the others itself.
 */
let visitor: Visitor | undefined;

beforeAll(async () => {
  server = await startServer({ folder });
});
// Has to happen before each test, because restoreAllMocks afterwards brings the real console back.
beforeEach(() => {
  for (const way of ['log', 'warn', 'error'] as const) vi.spyOn(console, way).mockImplementation(() => {});
});
afterEach(() => {
  visitor?.close();
  vi.useRealTimers();
  vi.restoreAllMocks();
});
// The order matters: stopping saves the world once more, which needs the folder.
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

test('a player logs in, makes a character, is cut off in the middle, comes back and goes on', async () => {
  // Signed with another word than the server's default 'plain', so the login is refused.
  expect((await loginByHttp(server, '阿 明', 'wrong')).Code).not.toBe(1);
  const login = await loginByHttp(server, '阿 明');
  expect(JSON.parse(login.PlayerListJson).List).toEqual([]);
  const v = (visitor = new Visitor(server));
  await v.connect();
  // The connection is open, but no token has been presented on it yet, so loading a player is
  // refused.
  expect((await v.request(C2S_LoadPlayer.create({ IsAll: 1 }), S2C_LoadPlayerDone)).Code).toBe(ErrorCode.Err_NoLogin);
  v.token = login.Token;
  expect(await v.login()).toBe(1);
  const create = (Name: string) => v.request(C2S_CreatePlayer.create({ Player: { Name, Sex: 0 } }), S2C_CreatePlayer);
  expect((await create('一')).Code).toBe(1);
  expect((await create('二')).Code).toBe(ErrorCode.Err_CreatePlayer_Exist);

  // Starts to listen before the request goes out: the record is a message of its own and would be
  // missed if it came before the response.
  const record = v.waitForMessage(S2C_Player);
  expect((await v.request(C2S_LoadPlayer.create({ IsAll: 1 }), S2C_LoadPlayerDone)).Code).toBe(1);
  const me = (await record).Player!;
  expect(me).toMatchObject({ Name: '一', Sex: 0, Level: 1 });

  // Registered before the drop is ordered, because the connection may close before the HTTP
  // response is back.
  const dropped = new Promise((done) => ListenerMgr.inst.once(ListenerType.Net_OnClose, v, () => done(0)));
  await fetch(`http://${server.operator}/drop`, { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify({ player: '一' }) });
  await dropped;

  // The first request is sent before the new key has arrived, so the server checks it with the old one.
  const early = new Promise((done) => {
    v.net.socket.on('open', v, () => v.net.Send(C2S_SyncGameTime.create(), S2C_SyncGameTime, Handler.create(null, done), false));
  });
  const ready = v.connect();
  const drops = vi.fn();
  ListenerMgr.inst.on(ListenerType.Net_DisConnect, v, drops);
  // Sent before the connection is open: this request fails, but the new connection stays.
  expect(await v.request(C2S_SyncGameTime.create(), S2C_SyncGameTime)).toEqual({ Code: ErrorCode.Err_NetWork_Error });
  await ready;
  expect(drops).not.toHaveBeenCalled();
  expect(await early).toMatchObject({ Code: 1 });
  // Takes the place of a new login on this connection: the player's id and the token from the HTTP
  // login are enough to go on, and the mail request after it shows that the server knows the
  // player again.
  const back = C2S_LoadPlayer.create({ IsAll: 0, ReConnectPid: me.Id, Token: login.Token, Heard: v.net.frameCounts });
  expect((await v.request(back, S2C_LoadPlayerDone)).Code).toBe(1);
  const gold = v.waitForMessage(S2C_CommItem);
  const mail = await v.request(C2S_GetMailItem.create({ MailId: '0' }), S2C_GetMailItem);
  expect(mail.ItemList.map((i) => i.ItemId)).toEqual([201001, 2, 871001]);
  expect((await gold).Num).toBe(1100);
});

test('operator commands give pets, raise the level, set the stage and move the clock forward', async () => {
  visitor = await Visitor.enter(server, 'tester');
  // The server's own object for the player, with which the test checks that the world has changed
  // and not just that a message was sent.
  const me = [...server.world.online.values()].find((c) => c.player.Name === 'tester')!;
  // Sends without naming a response type, so the effect shows only in the messages that the server
  // sends by itself. That's why each wait below is set up before its command runs.
  const run = (CommandType: number, Param1: number, Param2 = 0) => visitor!.net.Send(C2S_GMCommand.create({ CommandType, Param1, Param2 }));
  const pet = visitor.waitForMessage(S2C_Pet);
  run(1, 101001, 1);
  expect((await pet).PetInfo).toMatchObject({ ConfigId: 101001, Level: 1 });
  const level = visitor.waitForMessage(S2C_PlayerLevelUp);
  run(105, 12);
  expect((await level).NewLevel).toBe(12);
  expect(me.player.Level).toBe(12);
  const stage = visitor.waitForMessage(S2C_MainBattleData);
  run(4, 2);
  expect((await stage).CurBattleMaxLevelId).toBe(900104);
  const before = server.world.now;
  const rang = vi.fn();
  // Due in one hour of world time. The jump by 86 400 seconds, a whole day, passes that moment, so
  // the callback runs without an hour of real waiting.
  server.world.after(3_600_000, rang);
  run(106, 86_400);
  await vi.waitFor(() => expect(rang).toHaveBeenCalled());
  // At least a day and not exactly one, because the clock also runs on during the test.
  expect(server.world.now - before).toBeGreaterThanOrEqual(86_400_000);
  expect(me.state.day).toBe(server.world.day);
});

test('an older device that reconnects is refused, and the device that logged in last stays connected', async () => {
  // The login inside Visitor.enter comes later and gets a token of its own, which makes this one
  // the older.
  const older = (await loginByHttp(server, 'two')).Token;
  const playing = await Visitor.enter(server, 'two');
  const me = [...server.world.online.values()].find((c) => c.player.Name === 'two')!;
  // Kept to compare by identity: after each refused attempt the player must still hang on this
  // very connection.
  const { link } = me;
  const late = (visitor = new Visitor(server));
  await late.connect();
  const comeBack = async (Token: string) => (await late.request(C2S_LoadPlayer.create({ IsAll: 0, ReConnectPid: me.id, Token, Heard: late.net.frameCounts }), S2C_LoadPlayerDone)).Code;
  // An earlier attempt of the same device that arrives late gets the same error code.
  for (const token of [older, playing.token]) expect([await comeBack(token), me.link]).toEqual([ErrorCode.Err_Login_Kick_Dul, link]);
  // After a restart the server doesn't know the other device any more.
  Object.assign(me, { link: null, missed: null });
  expect(await comeBack(older)).toBe(ErrorCode.Err_LoginGSResult_Token);
  // afterEach closes only the late visitor, so this one has to go here.
  playing.net.Disconnect();
});

test('operator commands ignore absurd numbers and cap large ones', async () => {
  visitor = await Visitor.enter(server, 'huge');
  const { world } = server, me = [...world.online.values()].find((c) => c.player.Name === 'huge')!;
  // Item count and day together show whether any of the gifts or jumps below had an effect. The
  // commands are called on the world directly, so NaN and the huge values arrive there unchanged.
  const before = [me.state.items.length, world.day];
  for (const [name, ...args] of [['give', 401001, 1e13], ['jump', 1e13], ['jump', 2e9], ['level', -1e9], ['give', 1, NaN]] as const) world.command(me, name, ...args);
  expect([me.state.items.length, world.day]).toEqual(before);
  // A plausible kind of item with an enormous amount is not refused but cut down: the list must
  // stay below 100 entries.
  world.command(me, 'give', 401001, 1e9);
  expect(me.state.items.length).toBeLessThan(100);
});

test('the server survives an invalid range header and an operator request that breaks off', async () => {
  // The range ends before it starts. The server drops the header before it serves the file, so the
  // whole file comes with status 200.
  expect((await fetch(`http://${server.address}/version.json`, { headers: { range: 'bytes=5-1' } })).status).toBe(200);
  // Announces 100 bytes but sends only 9, so the endpoint is still waiting for the rest when the
  // request is destroyed. The empty error handler is needed because destroying the request emits
  // an error, which would otherwise end the test run.
  const order = request(`http://${server.operator}/give`, { method: 'POST', headers: { 'content-type': 'application/json', 'content-length': 100 } }).on('error', () => {});
  order.write('{"player"');
  // Waits 20 ms after the connection is made, so that the server has most likely begun to read the
  // body.
  await new Promise((sent) => order.on('socket', (socket) => socket.on('connect', () => setTimeout(sent, 20))));
  order.destroy();
  // That an answer comes at all is the point; 404 is the one for an order that names no player.
  const response = await fetch(`http://${server.operator}/give`, { method: 'POST', headers: { 'content-type': 'application/json' }, body: '{}' });
  expect(response.status).toBe(404);
});

test("players of the messenger's web view are told apart by their tokens", async () => {
  const login = (token: string) => loginByHttp(server, 'null', 'plain', token);
  await login('one');
  await login('two');
  // Both logins gave the name 'null', yet the accounts carry the tokens as names. Accounts of
  // other tests are in the list too, so it is only searched for these two.
  expect(server.world.state.accounts.map((a) => a.name)).toEqual(expect.arrayContaining(['one', 'two']));
});

test('a request without a handler fails at once, and a kicked player is notified before the disconnect', async () => {
  const v = (visitor = await Visitor.enter(server, 'kicked'));
  expect((await v.request(C2S_Turntable.create(), S2C_Turntable)).Code).toBe(ErrorCode.Err_Nor_Open);
  // The promise is fulfilled only if the message gets through, so a disconnect that came first
  // would let the test time out.
  const kicked = v.waitForMessage(S2C_Kickass);
  const me = [...server.world.online.values()].find((c) => c.player.Name === 'kicked')!;
  server.world.command(me, 'kick');
  await kicked;
});

test('simultaneous requests of one type each get their own response, and closed windows get none', async () => {
  visitor = await Visitor.enter(server, 'asker');
  const responses: string[] = [];
  const window = {};
  const closed = {};
  await new Promise<void>((done) => {
    ask(window, C2S_ItemNewClear.create({ Guid: 'a' }), S2C_ItemNewClear, (a) => responses.push(a.Guid));
    ask(closed, C2S_ItemNewClear.create({ Guid: 'b' }), S2C_ItemNewClear, (a) => responses.push(a.Guid));
    ask(window, C2S_ItemNewClear.create({ Guid: 'c' }), S2C_ItemNewClear, (a) => {
      responses.push(a.Guid);
      done();
    });
    // Runs in the same turn as the three requests, so no response can have arrived yet. The one
    // for 'b' then finds no listener, while 'a' and 'c' keep theirs.
    ListenerMgr.inst.offAllCaller(closed);
  });
  expect(responses).toEqual(['a', 'c']);
  const tip = vi.spyOn(windows, 'showTip');
  await new Promise<void>((done) => {
    // The request has no handler on the server and comes back with an error code. Such a response
    // shows a tip instead of reaching the callback, so the tip is the sign that the request is
    // over.
    tip.mockImplementation(() => done());
    ask(window, C2S_Turntable.create(), S2C_Turntable, () => responses.push('never'));
  });
  expect(responses).toHaveLength(2);
});

test('a request without a response for 31 seconds fails once, hides the spinner and closes the connection', async () => {
  const v = (visitor = await Visitor.enter(server, 'patient'));
  const me = [...server.world.online.values()].find((c) => c.player.Name === 'patient')!;
  // Without this the server would refuse the request at once, as it has no handler for it, and
  // there would be nothing to wait for.
  server.world.command(me, 'hold', 'S2C_Turntable');
  const spinner = vi.spyOn(windows, 'showWait');
  const responses: unknown[] = [];
  // Only the date is faked: sockets and Node's timers keep running, and the client's timers move
  // on through tickTimers.
  vi.useFakeTimers({ toFake: ['Date'] });
  v.net.Send(C2S_Turntable.create(), S2C_Turntable, Handler.create(null, (a: unknown) => responses.push(a)));
  for (const [seconds, expected] of [[10, 0], [20, 0], [30, 0], [31, 1], [41, 1]] as const) {
    // Each step takes 10 s except the one from 30 to 31, which takes 1 s. So the limit is pinned
    // down: nothing at 30 s, one failure at 31 s, and no second one at 41 s.
    vi.setSystemTime(Date.now() + (seconds === 31 ? 1_000 : 10_000));
    tickTimers(10_000);
    expect(responses, `after ${seconds} s`).toHaveLength(expected);
  }
  expect(responses).toEqual([{ Code: ErrorCode.Err_NetWork_Error }]);
  expect(spinner.mock.calls).toEqual([[true], [false]]);
  expect(v.net.isConnect()).toBe(false);
});

test('100 000 random and cut frames leave the server working', { timeout: 300_000 }, async () => {
  const v = (visitor = await Visitor.enter(server, 'noisy'));
  // The id of a type is its place in the full list, so it has to be noted before the filter shifts
  // the places. Login and loading are left out to keep the session of this visitor as it is.
  const requests = messageTypes.map((t, id) => ({ t, id })).filter(({ t }) => t.typeName.startsWith('C2S_') && !/Login|LoadPlayer/.test(t.typeName));
  for (let i = 0; i < 100_000; i++) {
    const { t, id } = requests[i % requests.length]!;
    // Odd rounds send up to 39 random bytes, even ones a well-formed message cut to at most 59
    // bytes. Round 194, for example, cuts its message to 14 bytes, and as 194 is a multiple of 97,
    // the frame also gets the id 60 000 in place of its own.
    const body = i % 2 ? noise(i % 40) : t.encode(t.create(filled(t.create(), i))).subarray(0, i % 60);
    v.net.socket.send(createClientFrame(i % 97 ? id : 60_000, v.net.key, body));
    // The frames bypass Send, so the key has to be moved on by hand. Otherwise the server would
    // close the connection at the next frame, and the rest would test nothing.
    v.net.key = nextKey(v.net.key);
    // Waits for responses now and then, because the server disconnects clients that read nothing for too long.
    if (i % 2_000 === 0) await v.login();
  }
  // The first responses may still belong to the random frames.
  await vi.waitFor(async () => expect((await v.request(C2S_SyncGameTime.create(), S2C_SyncGameTime)).GameTime).toBeGreaterThan(0), 30_000);
  // A frame without the right key closes its own connection, but no other.
  const strangers = Array.from({ length: 100 }, (_, i) => new WebSocket(`ws://${server.address}`).on('open', function () { this.send(noise(i)); }));
  // Hangs until the test times out if the server leaves even one of the strangers connected.
  await Promise.all(strangers.map((s) => new Promise((done) => s.on('close', done))));
  expect((await v.request(C2S_SyncGameTime.create(), S2C_SyncGameTime)).Code).toBe(1);
});

test('100 000 random and cut frames leave the client working', { timeout: 180_000 }, async () => {
  const liar = new WebSocketServer({ port: 0 });
  await new Promise((done) => liar.on('listening', done));
  liar.on('connection', (socket) => {
    for (let i = 0; i < 100_000; i++) {
      // Runs through the ids 1 to 700; those without a type get random bytes.
      const id = 1 + (i % 700);
      const type = messageTypes[id];
      const frame = i % 2 || !type ? createServerFrame(id, noise(i % 40)) : createServerFrame(id, type.encode(type.create(filled(type.create(), i))));
      // Every fifth frame is cut to at most 11 bytes: round 10 keeps up to 10 bytes, round 60 none
      // at all.
      socket.send(frame.subarray(0, i % 5 ? frame.length : i % 12));
    }
    // Sent last, and frames arrive in order: once the client has the key 77, it has got through
    // all the broken frames before it.
    socket.send(createServerFrame(NetId.Key, Key.encode({ KeyCode: 77 })));
  });
  const v = (visitor = new Visitor({ ...server, address: `127.0.0.1:${(liar.address() as { port: number }).port}` }));
  await v.connect();
  expect(v.net.key).toBe(77);
  expect(v.net.isConnect()).toBe(true);
  liar.close();
});

test('a server killed while it saves leaves the old state or the new one, whole', { timeout: 60_000 }, async () => {
  const at = mkdtempSync(join(tmpdir(), 'pellorin-kill-'));
  // The child counts up and fills 40 000 rows with the current round before each save. A file
  // mixed from two saves would show in rows that differ from the round, a cut one in a parse
  // error.
  const script = `
    const { Store } = await import(${JSON.stringify(new URL('store.ts', import.meta.url).href)});
    const store = new Store(${JSON.stringify(at)}, 'world', () => ({ round: 0, rows: [] }));
    for (let saved = 0; ; saved++) {
      store.data.round++;
      store.data.rows = Array(40000).fill(store.data.round);
      await store.save();
      if (!saved) console.log('ready');
    }`;
  let last = 0;
  for (let i = 0; i < 5; i++) {
    const child = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '-e', script]);
    // Waits for the first finished save, so there is a new state on the disk before the kill.
    await new Promise((done) => child.stdout.once('data', done));
    // Waits 60, 83, 106, 129 and 152 ms, so that the kills hit different moments of a save.
    await new Promise((done) => setTimeout(done, 60 + i * 23));
    child.kill('SIGKILL');
    await new Promise((done) => child.once('exit', done));
    const { round, rows } = new Store(at, 'world', () => ({ round: 0, rows: [] as number[] })).data;
    // Each child loads what the one before left and counts on from there, and its first save was
    // complete, so the round must have grown.
    expect(round).toBeGreaterThan(last);
    expect(rows.length === 40000 && rows.every((r) => r === round)).toBe(true);
    last = round;
  }
  // A file that breaks off in the middle: the store has to start empty and keep the broken text
  // under another name.
  writeFileSync(join(at, 'world.json'), '{"round": 5, "ro');
  expect(new Store(at, 'world', () => ({ round: 0 })).data.round).toBe(0);
  const aside = readdirSync(at).find((f) => f.includes('damaged'))!;
  expect(readFileSync(join(at, aside), 'utf8')).toContain('"ro');
  rmSync(at, { recursive: true });
});

const random = createSeededRandom(), randomBelow = (below: number) => Math.floor(random() * below);
function noise(length: number): Uint8Array {
  return Uint8Array.from({ length }, () => randomBelow(256));
}
/**
 * Fills the plain fields of an empty message and leaves out lists, nested messages and other
 * types, which keep their defaults. All numbers in one message get the same value, either small or
 * very large: for n = 1200 that is 700 or 1 200 000 000 000, and for n below 500 the small one is
 * negative.
 */
function filled(empty: object, n: number): object {
  const values: Record<string, unknown> = { number: randomBelow(2) ? n - 500 : n * 1e9, string: `x${n}`, boolean: true };
  return Object.fromEntries(Object.entries(empty).flatMap(([key, value]) => (typeof value in values ? [[key, values[typeof value]]] : [])));
}
