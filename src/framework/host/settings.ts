/** Values that the settings script of the page sets before the program starts. */
interface StartSettings {
  GAME_USE_CDN?: boolean;
  GAME_SERVER_UPDATE_URL?: string;
  GAME_LOADING_PNG?: string;
  GAME_LOADING_TXT?: string;
  /** File name of the font part that start-up and login need. */
  GAME_FONT?: string;
  GAME_VERSION_FILE?: string;
  /** Content on the server, requested while the game's code was still loading: base address, and file names by logical path. */
  GAME_CONTENT?: { cdn: string; files: Record<string, string> };
  /** `GAME_LOGIN_URL` and `GAME_DEV_LOGIN_URL`: login servers used without a server-update answer, see `Definition.DefaultServer`. */
  GAME_LOGIN_URL?: string;
  GAME_DEV_LOGIN_URL?: string;
  /** Used when the server-update answer has no address for the notice. */
  GAME_NOTICE_URL?: string;
  /** Secret shared with the login server, used to sign account logins. It is never sent. */
  GAME_SIGN_WORD?: string;
  /** `GAME_SUPER_KEY` (16 letters), `GAME_SUPER_USER`: encryption key and access value with which support staff log in as another player. */
  GAME_SUPER_KEY?: string;
  GAME_SUPER_USER?: string;
  /** The game's ids and addresses on a mini-game host. */
  GAME_MINI?: MiniGameSettings;
}

interface MiniGameSettings {
  appId?: string;
  offerId?: string;
  videoAdUnit?: string;
  shareId?: string;
  shareUrl?: string;
  /** Pictures for payment through customer service. `payImage`: sent with the payment. `payCardImage`: shown on the message card. */
  payImage?: string;
  payCardImage?: string;
  /** Address of the server that takes payment logs. */
  logServer?: string;
}

export const startSettings = globalThis as StartSettings;

/** Set at run time: the client's version, and the flag of the content that it shows (see `getResFlag`). */
export const version = { GameVer: '', GAME_RES_VERSION: '' };

/** The version as players see it, such as "1.0.87.3". The last part is 0 until the content is chosen. */
export function getVersionText(): string {
  return `${version.GameVer}.${version.GAME_RES_VERSION || '0'}`;
}

export function checkNeedUseCDN(): boolean {
  if (startSettings.GAME_USE_CDN === undefined) console.error('没有找到使用CDN的标记?!');
  return startSettings.GAME_USE_CDN ?? false;
}

export function getDefaultVersionFile(): string {
  return startSettings.GAME_VERSION_FILE || 'version.json';
}

/** Whether a file belongs to the loading package, which is shown before anything else is loaded and is never freed. */
export const isLoadingPackage = (url: string) => url.startsWith('res/uipk/loading');
