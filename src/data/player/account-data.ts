/** One game server of the login answer. */
export interface GameServer {
  ServerId: number;
  SvrName: string;
  Group: number;
  SvrState: number[];
  TCPAddr: string;
}
/** One character of the account. */
export interface AccountPlayer {
  ShowSvrId: number;
  PlayerName: string;
  PlayerLevel: number;
  PlayerSex: number;
  Icon: string;
  HeadBorderId: number;
  VipLevel: number;
  Camp: number;
}

/** The result of the account login, and the player's choice of a game server. */
export class AccountData {
  gameSvrList: GameServer[] | null = null;
  playerList: { List: AccountPlayer[] } | null = null;
  token = '';
  /** Tokens of the servers that have their own. Key: `ShowSvrId`. */
  ShowSvrToken: Record<string, string> | null = null;
  lastSvrid = 0;
  ext = '';
  openid = '';
  /** Token that the game server gives in answer to the first login request and expects in the second. */
  serialWaitToken = '';
  connectTCPAddr = '';
  currentSelectServerId = 0;
  /** Always empty, because the server knows the account by its token. */
  accountId = '';

  GetServerById(id: number): GameServer | null {
    return (id > 0 && this.gameSvrList?.find((server) => server.ServerId === id)) || null;
  }
  GetPlayerInfoByServerId(id: number): AccountPlayer | null {
    return this.playerList?.List?.find((player) => player.ShowSvrId === id) ?? null;
  }
  getToken(): string {
    if (!this.ShowSvrToken || !this.GetPlayerInfoByServerId(this.currentSelectServerId)) return this.token;
    const own = this.ShowSvrToken[this.currentSelectServerId];
    if (!own) console.error('登录token没有找到显示服务器token的值...');
    return own || this.token;
  }
}
