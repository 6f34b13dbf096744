import type { AccountPlayer, GameServer } from '@/data/player/account-data.ts';

/** First number of a server's state: whether it is open. */
const ServerOpenState = { 打开: 1, 维护: 2 } as const;
/** Second number of a server's state: its label. */
const ServerLabel = { 良好: 3, 推荐: 4, 火爆: 5 } as const;

export const isInMaintenance = (server: GameServer) => server.SvrState[0] === ServerOpenState.维护;
const isRecommended = (server: GameServer) => server.SvrState[1] === ServerLabel.推荐;
/** Page of the controllers that show a server's state. It is 0 for an unknown label, because the controllers would keep their previous page. */
export const getStatePage = (server: GameServer) => (isInMaintenance(server) ? ServerOpenState.维护 : (Object.values(ServerLabel).find((label) => label === server.SvrState[1]) ?? 0));

const compareNewestFirst = (a: GameServer, b: GameServer) => b.ServerId - a.ServerId;

/** The servers of an account login, grouped and sorted from the newest to the oldest. */
export class ServerList {
  /** Servers by group, in the order in which the groups first appear. */
  readonly serverGroup = new Map<number, GameServer[]>();
  readonly serverGroupIds: number[];
  /** Servers on which the account has a character. */
  readonly myCharacterServers: GameServer[];

  constructor(servers: readonly GameServer[], players: readonly AccountPlayer[]) {
    for (const server of servers) {
      const group = this.serverGroup.get(server.Group);
      if (group) group.push(server);
      else this.serverGroup.set(server.Group, [server]);
    }
    for (const group of this.serverGroup.values()) group.sort(compareNewestFirst);
    this.serverGroupIds = [...this.serverGroup.keys()].sort((a, b) => b - a);
    this.myCharacterServers = servers.filter((s) => players.some((p) => p.ShowSvrId === s.ServerId)).sort(compareNewestFirst);
  }

  /** Returns the server played last, else the recommended server of the last group that has one. */
  getPreferred(last: number): GameServer | null {
    const all = [...this.serverGroup.values()];
    const played = last > 0 ? all.flat().find((s) => s.ServerId === last) : undefined;
    return played ?? all.flatMap((group) => group.find(isRecommended) ?? []).at(-1) ?? null;
  }
}

/** Returns the server that the server page selects when it opens. `shown`: the servers listed at that moment. */
export function getDefaultServer(shown: readonly GameServer[], chosen: GameServer | null, hasCharacters: boolean): GameServer | null {
  const open = (s: GameServer) => !isInMaintenance(s);
  if (!hasCharacters) return shown.find(isRecommended) ?? chosen ?? shown.find(open) ?? shown[0] ?? null;
  return chosen ?? shown.find((s) => open(s) && isRecommended(s)) ?? shown.find(open) ?? shown[0] ?? null;
}

/** Returns a range of server numbers such as "20-11服", or the number of the only server. */
export function getGroupTitle(servers: readonly GameServer[] | undefined): string {
  if (!servers?.length) return 'NULL';
  return servers.length > 1 ? `${servers[0]!.ServerId}-${servers.at(-1)!.ServerId}服` : String(servers[0]!.ServerId);
}
