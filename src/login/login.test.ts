/*
 * Checks the login's rules without a running game: signing of the account query, reading of
 * replies and notices, filtering of notice HTML, grouping and preselection of servers, width of
 * names and hours of daylight. Small tables pair inputs with expected results. Two account tests
 * also touch shared objects: one fills the start settings, the other replaces methods of the UI
 * manager and the host bridge.
 */
import { createHash } from 'node:crypto';
import { describe, expect, it, vi } from 'vitest';
import { getNameWidth } from '@/config/queries/formats.ts';
import type { GameServer } from '@/data/player/account-data.ts';
import { current } from '@/framework/host/bridge.ts';
import { startSettings } from '@/framework/host/settings.ts';
import { isWebAddress } from '@/platform/host.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { LoginAccountUI } from './account-page.ts';
import { createSignedQuery } from './account-query.ts';
import { parseLoginReply } from './account-reply.ts';
import { isDaytime } from './daytime.ts';
import { parseNotices } from './notice.ts';
import { toNoticeMarkup } from './notice-markup.ts';
import { getGroupTitle, getDefaultServer, ServerList, getStatePage } from './servers.ts';
import { createSuperLoginQuery } from './super-login.ts';

describe('account login', () => {
  // These accounts contain characters with a meaning in a query. Unencoded, "x&token=1" would end
  // the account's value and add a second token.
  it.each(['阿明', 'a b', "x&token=1=+%'(*)!~", '{"a":[1]}'])('sends "%s" as one value that the signature covers', (account) => {
    const query = createSignedQuery({ account, channel: 3, flag: 'test', token: '', enc: 'x1', union_id: '', sub_channel: '' }, 'quiet');
    // The browser may rewrite the address. What it sends must still be the text that was signed.
    const sent = new URL(`http://localhost/login?${query}`).search.slice(1);
    // The signature has to be the last parameter, as 32 lowercase hex digits. Everything before
    // it, still encoded, is the signed text.
    const [, text, sign] = /^(.*)&sign=([0-9a-f]{32})$/.exec(sent)!;
    // The key is appended only for hashing; the last check of this test makes sure that it isn't
    // sent.
    expect(createHash('md5').update(`${text}&key=quiet`).digest('hex')).toBe(sign);
    expect(new URLSearchParams(text).get('account')).toBe(account);
    // Empty values stay in the signed text, in the order in which they were given.
    expect(text).toMatch(/&union_id=&sub_channel=$/);
    expect(sent).not.toContain('quiet');
  });

  it('encrypts the account name when support logs in as another player', () => {
    Object.assign(startSettings, { GAME_SUPER_KEY: 'abcdefghijklmnop', GAME_SUPER_USER: 'somebody' });
    const idOf = (account: string) => new URLSearchParams(createSuperLoginQuery(account, 'f')).get('user_id');
    expect(idOf('trial')).toMatch(/^[0-9A-F]{32}$/);
    // Five letters give 16 bytes, or 32 hex digits. Sixteen letters would fill those 16 bytes
    // exactly, yet 32 bytes are expected, so a full block is followed by another one.
    expect(idOf('a'.repeat(16))).toMatch(/^[0-9A-F]{64}$/);
  });

  it('ignores a login of the host that arrives after the window has closed', () => {
    const spinner = vi.spyOn(UIMgr.getInstance(), 'showWait').mockReturnValue(undefined);
    // The fake login reports success at once, so the callback has already run when the spinner is
    // checked.
    vi.spyOn(current.bridge, 'login').mockImplementation((_channel, _seconds, ok) => ok());
    // A null view is how the login's objects recognise a closed window.
    new LoginAccountUI({ view: null } as never).onLoginAccountSDK();
    expect(spinner).not.toHaveBeenCalled();
  });

  // The two lists are JSON texts inside the reply, so they can be broken while the reply itself is
  // fine. All cases but the first two change just one field of this reply.
  const good = { Code: 1, Token: 't', GameSvrListJson: '[{"ServerId":1,"SvrState":[1,3]}]', PlayerListJson: '{"List":[]}' };
  it.each([null, 'text', { ...good, Code: -2 }, { ...good, GameSvrListJson: '[{' }, { ...good, GameSvrListJson: '{"a":1}' }, { ...good, GameSvrListJson: '[{}]' }, { ...good, PlayerListJson: undefined }])('treats the reply %j as a failed login', (answer) => {
    expect(parseLoginReply(answer)).toBeNull();
  });
  it('reads the servers and characters from a successful reply', () => {
    expect(parseLoginReply(good)).toMatchObject({ servers: [{ ServerId: 1 }], players: [] });
  });
});

describe('notices', () => {
  // The "\\n" in the first case is a written backslash and n, not a line break. In the case with
  // "red][url=", the colour is dropped completely, because its bracket could otherwise start a tag
  // of its own.
  it.each([
    ['<p>one<p/>two\\nthree', 'one\ntwo\nthree'],
    ['<b>fat</b> <font color="#ff0000" size="30">red</font>', '[b]fat[/b] [color=#ff0000][size=30]red[/size][/color]'],
    ['<a href="https://example.com/x">go</a>', '[url=https://example.com/x]go[/url]'],
    ['<a href="123456">group</a>', '[url=123456]group[/url]'],
    ['<a href="javascript:alert(1)">go</a><img src=x onerror=y><script>bad()</script>!', 'go!'],
    ['<font color="red][url=http://x">t</font>', 't'],
    ['<b>open', '[b]open[/b]'],
  ])('lets only known markup through: %s', (html, markup) => {
    expect(toNoticeMarkup(html)).toBe(markup);
  });
  it('shows brackets of the text as they are', () => {
    expect(toNoticeMarkup('[url=http://x]y[/url]')).not.toMatch(/[[\]]/);
  });
  it('opens web addresses only', () => {
    expect(['http://a.b', 'https://a.b', 'httpx://a', 'javascript:http://', 'file:///x'].map(isWebAddress)).toEqual([true, true, false, false, false]);
  });
  it('reads the list of notices, and returns null for a broken one', () => {
    // A broken entry costs only itself; the valid one beside it stays.
    expect(parseNotices({ Message: '[{"Title":"a","Content":"b"},null]' })).toHaveLength(1);
    // An empty list means that there are no notices, which differs from null, an answer that can't
    // be read.
    expect(parseNotices({ Message: '[]' })).toEqual([]);
    expect([null, { Message: '[{' }, { Message: '{}' }].map(parseNotices)).toEqual([null, null, null]);
  });
});

describe('servers', () => {
  const server = (ServerId: number, Group: number, ...SvrState: number[]): GameServer => ({ ServerId, Group, SvrState, SvrName: '', TCPAddr: '' });
  // Group 1 is out of order on purpose (3, 1, 2), so that a list which merely keeps its input
  // fails the sorting test.
  const all = [server(3, 1, 1, 4), server(1, 1, 1, 3), server(2, 1, 1, 4), server(11, 2, 2, 3), server(12, 2, 1, 4), server(21, 3, 1, 5)];
  const player = (ShowSvrId: number) => ({ ShowSvrId }) as never;

  it('sorts groups and servers from the newest', () => {
    const list = new ServerList(all, [player(1), player(12)]);
    expect(list.serverGroupIds).toEqual([3, 2, 1]);
    expect(list.serverGroup.get(1)!.map((s) => s.ServerId)).toEqual([3, 2, 1]);
    expect(list.myCharacterServers.map((s) => s.ServerId)).toEqual([12, 1]);
    // A title runs from the highest to the lowest id, a single server shows its id alone, and an
    // empty group gives "NULL".
    expect([list.serverGroup.get(1), list.serverGroup.get(3), []].map(getGroupTitle)).toEqual(['3-1服', '21', 'NULL']);
  });
  it('preselects the server played last, else the recommended one of the last group that has one', () => {
    const list = new ServerList(all, []);
    // Server 1 exists and is taken. Ids 0 and 99 match nothing; group 3 has only server 21, which
    // isn't recommended, so the result is 12 from group 2.
    expect([1, 0, 99].map((last) => list.getPreferred(last)?.ServerId)).toEqual([1, 12, 12]);
  });
  it('preselects a recommended server for new players, and keeps the choice of players with characters', () => {
    const shown = [all[3]!, all[4]!], chosen = all[1]!;
    expect(getDefaultServer(shown, chosen, false)).toBe(all[4]);
    // Server 1 isn't among the shown servers, but a player with characters keeps it all the same.
    expect(getDefaultServer(shown, chosen, true)).toBe(chosen);
    expect(getDefaultServer([all[3]!, all[5]!], null, false)).toBe(all[5]);
  });
  it('shows a closed server as closed, and no label for an unknown state', () => {
    // The first state number outranks the second: 1 and 4 give page 4, while 2 and 4 give page 2.
    // An unknown 9 and an empty state both give 0.
    expect([server(1, 1, 1, 4), server(1, 1, 2, 4), server(1, 1, 1, 9), server(1, 1)].map(getStatePage)).toEqual([4, 2, 0, 0]);
  });
});

it('the width of a name counts Chinese characters double, as on the server', () => {
  // Six Chinese characters have width 12, seven have 14.
  expect(['a', 'ab', '明', '一二三四五六', '一二三四五六七'].map(getNameWidth)).toEqual([1, 2, 2, 12, 14]);
});
it('the login page counts the hours from 7 to 17 as day', () => {
  // Both ends count as day. Hours are whole numbers, so 17 lasts until 17:59.
  expect([6, 7, 17, 18].map(isDaytime)).toEqual([false, true, true, false]);
});
