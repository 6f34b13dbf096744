import { host } from '@/platform/host.ts';
import { Definition } from '../constants.ts';
import { CopyrightMgr } from './copyright.ts';
import { startSettings, version } from './settings.ts';

const getUpdateAnswer = () => CopyrightMgr.getInstance().svrData;
const isReviewEdition = () => CopyrightMgr.getInstance().isCopyright;

/** Whether the page runs in the messenger's web applet. */
export const isWebApplets = () => host.queryParam('webwx') === 'xcx';

/** The value of a switch in the server-update answer; an empty text when it is absent. */
export function getExtension(key: string): string {
  return CopyrightMgr.getInstance().getExtension(getUpdateAnswer()?.extension ?? '', key);
}

/** Returns the flag of the content that this client shows. The content's manifest is "version_" + flag + ".json". */
export function getResFlag(): string {
  const data = getUpdateAnswer();
  if (!data) return '';
  let flag = '';
  if (isReviewEdition()) flag = getExtension('cr_res');
  else if (version.GameVer === getExtension('ol_ver')) flag = getExtension('ol_res');
  else if (version.GameVer === getExtension('tt_ver')) flag = getExtension('tt_res');
  return flag || data.version;
}

/** Returns the flag that is sent with an account login. */
export function getLoginFlag(): string {
  if (isReviewEdition()) return getExtension('login_flag_tishen') || 'test';
  const trial = version.GameVer === getExtension('tt_ver') && getExtension('tt_flag') === 'true' && getExtension('test_flag');
  return trial || getExtension(isWebApplets() ? 'login_flag_xcx' : 'login_flag') || 'test';
}

/** Returns the number of the channel. It is sent with every login, not only when a character is created. */
export function getCreatePlayerChannel(): number {
  return Number.parseInt(getExtension(isWebApplets() ? 'channel_xcx' : 'channel'), 10) || 3;
}

/** Super login: support staff log in as another player. */
export const isSuperLogin = () => getExtension('is_super') === 'true';
export const getSuperLoginUrl = () => getExtension('slogin');
export const getSuperLoginFlag = () => getExtension('sflag');
/** Exchange rate: units of the host's currency for one yuan. */
export const getExchangeRage = () => Number.parseInt(getExtension('exchange_rate'), 10) || 1;
export const getSandboxFlag = () => getExtension('sandbox') === 'true';
export const getNoticeUrl = () => getExtension('notice') || (startSettings.GAME_NOTICE_URL ?? '');

export function getLoginUrl(): string {
  const data = getUpdateAnswer();
  if (data) return isReviewEdition() ? data.reviewServer : data.server;
  return (Definition.DefaultServer ? startSettings.GAME_LOGIN_URL : startSettings.GAME_DEV_LOGIN_URL) ?? '';
}
