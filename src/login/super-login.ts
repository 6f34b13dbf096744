import { cbc } from '@noble/ciphers/aes.js';
import { md5 } from 'js-md5';
import { startSettings } from '@/framework/host/settings.ts';
import { toQueryString } from './account-query.ts';

/**
 * Returns the query with which support staff log in as another player. The player's account is encrypted.
 * The login server derives the initialization vector from the key in the same way.
 */
export function createSuperLoginQuery(account: string, flag: string): string {
  const { GAME_SUPER_KEY = '', GAME_SUPER_USER = '' } = startSettings;
  const cipher = cbc(new TextEncoder().encode(GAME_SUPER_KEY), Uint8Array.from(md5.array(GAME_SUPER_KEY)));
  const bytes = cipher.encrypt(new TextEncoder().encode(account));
  const user_id = Array.from(bytes, (b) => b.toString(16).padStart(2, '0')).join('').toUpperCase();
  return toQueryString({ user_id, super_user: GAME_SUPER_USER, flag });
}
