/** Values that the settings script of the page sets before the program starts. */
interface StartSettings {
  GAME_USE_CDN?: boolean;
  GAME_SERVER_UPDATE_URL?: string;
  GAME_LOADING_PNG?: string;
  GAME_LOADING_TXT?: string;
  /** The part of the game's font that start and login need. */
  GAME_FONT?: string;
  GAME_VERSION_FILE?: string;
  /** What the server shows, when it was asked while the code was on its way: base address, and files by logical path. */
  GAME_CONTENT?: { cdn: string; files: Record<string, string> };
  /** Login and notice addresses while no server-update answer is held. */
  GAME_LOGIN_URL?: string;
  GAME_DEV_LOGIN_URL?: string;
  GAME_NOTICE_URL?: string;
  /** Shared with the login server: signs account logins. Never sent. */
  GAME_SIGN_WORD?: string;
  /** The testers' privileged login: key of 16 letters, and the access value. */
  GAME_SUPER_KEY?: string;
  GAME_SUPER_USER?: string;
  /** What a mini-game host knows the game by. */
  GAME_MINI?: MiniGameSettings;
}

interface MiniGameSettings {
  appId?: string;
  offerId?: string;
  videoAdUnit?: string;
  shareId?: string;
  shareUrl?: string;
  /** Pictures of the payment through customer service: in the request, and on its message card. */
  payImage?: string;
  payCardImage?: string;
  /** Address of the server that takes payment logs. */
  logServer?: string;
}

export const startSettings = globalThis as StartSettings;

/** Set at run time: the client's version, and the flag of the content that it shows. */
export const version = { GameVer: '', GAME_RES_VERSION: '' };

/** What the player sees as the version: "1.0.87.3", with 0 while no content is chosen. */
export function versionText(): string {
  return `${version.GameVer}.${version.GAME_RES_VERSION || '0'}`;
}

export function checkNeedUseCDN(): boolean {
  if (startSettings.GAME_USE_CDN === undefined) console.error('没有找到使用CDN的标记?!');
  return startSettings.GAME_USE_CDN ?? false;
}

export function getDefaultVersionFile(): string {
  return startSettings.GAME_VERSION_FILE || 'version.json';
}

/** Files of the built-in package: shown before anything else is loaded, and kept when everything is destroyed. */
export const isLoadingPackage = (url: string) => url.startsWith('res/uipk/loading');
