/*
 * Binds an eleven-digit phone number to the player, once, and gives a reward for it. One request
 * serves two steps. Without a code it remembers the number and a new code in the player's saved
 * data and mails the code; with a code it compares both with what was remembered, then keeps the
 * number. The activity's details read the same saved data to show the bound number.
 */
import { S2C_BackActCommGetAward, S2C_SyncChatInfo } from '@proto';
import { ActBackType, ChatChannel } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { details } from '../activity/activities.ts';
import { sendMail } from '../../character/mail.ts';

const PHONE_ACTIVITY = ActBackType.Act_Back_Type_绑定手机;
const PHONE_REWARD: Stack[] = [[2, 200], [201002, 5]];

/** Seconds until a player can request another code. The client's button waits a little longer. */
const CODE_INTERVAL_SECONDS = 55;
const WRONG_CODE_ERROR = 1905;

const getPhone = (me: Character) => me.getSaved('phone', () => ({ number: '', code: '', asked: '', at: 0 }));

details.set(PHONE_ACTIVITY, (me) => ({ Param: getPhone(me).number, Items: [{ Idx: 1, Items: PHONE_REWARD.map(([ItemId, ItemNum]) => ({ ItemId, ItemNum })) }] }));

export const handlers: Handlers = {
  /** The server sends no text messages: the code arrives as a mail in the game. */
  C2S_BindTel(me, { Tel, VerifyCode }) {
    const phone = getPhone(me);
    if (!/^\d{11}$/.test(Tel)) return ErrorCode.Err_Param;
    if (phone.number) return ErrorCode.Err_AlreadySigned;
    if (!VerifyCode) {
      const { second } = me.world;
      // `at` holds the second of the last request: after one at 1000, others are refused until
      // 1055.
      if (second < phone.at + CODE_INTERVAL_SECONDS) return ErrorCode.Err_CD;
      phone.at = second;
      phone.asked = Tel;
      phone.code = String(me.world.randomBetween(100_000, 999_999));
      sendMail(me, '验证码', `你的验证码是 ${phone.code}。`);
      return me.link?.send(S2C_SyncChatInfo.create({ Channel: ChatChannel.marquee, Text: '验证码已寄到你的游戏邮箱' }));
    }
    // The number must match too, so that a code requested for one number can't bind another.
    if (phone.asked !== Tel || phone.code !== VerifyCode) return WRONG_CODE_ERROR;
    phone.number = Tel;
    me.push(S2C_BackActCommGetAward.create({ Code: ErrorCode.Sucess, ActType: PHONE_ACTIVITY, Items: give(me, PHONE_REWARD) }));
  },
};
