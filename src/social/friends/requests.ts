/*
 * Sends the friends feature's requests to the server and writes the answers into the shared friend
 * and help data. The functions return nothing: callers fire them from a tap, and the views read
 * the changed data when they are drawn again. Requests that would have no effect, such as a flower
 * for someone who already has one, are dropped before sending. Local data changes only in the
 * answer handlers, so an unanswered request leaves it as it was.
 */
import {
  C2S_ChangeAllApplyFriendStatus, C2S_FindPlayer, C2S_GetFlower, C2S_GetHelpPetTimesReward, C2S_SendFlower, type FriendBaseInfo, S2C_ChangeAllApplyFriendStatus,
  S2C_FindPlayer, S2C_GetFlower, S2C_GetHelpPetTimesReward, S2C_SendFlower,
} from '@proto';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ask } from '@/net/ask.ts';
import { UIMgr } from '@/ui/index.ts';

const getFriendData = () => data().friendData;

type FlowerField = 'SentFlowerStatus' | 'PendGetFlowerStatus';
function setFlowerStatus(ids: readonly string[], field: FlowerField, status: number): void {
  for (const id of ids) {
    const friend = getFriendData().getFriendInfoById(id);
    // An id may no longer belong to a friend when the answer arrives; it is skipped and the others
    // are still updated.
    if (!friend) continue;
    friend[field] = status;
    // A sent flower also raises the friendship value by one here, while a collected flower changes
    // only its status.
    if (field === 'SentFlowerStatus') friend.Friendly++;
  }
}

/** Sends a flower to one friend, or to all who haven't got one today. */
export function sendFlower(friend?: FriendBaseInfo): void {
  // Without an argument the check runs over all friends, and an empty list also ends here, because
  // `some` is false for it.
  if (!(friend ? [friend] : getFriendData().friends).some((one) => !one.SentFlowerStatus)) return;
  const request = C2S_SendFlower.create({ PlayerId: friend?.PlayerId, IsAll: !friend });
  // For a single friend the id comes from the call itself; for all friends the answer tells who
  // got a flower.
  ask(getFriendData(), request, S2C_SendFlower, ({ FriendList }) => setFlowerStatus(friend ? [friend.PlayerId] : FriendList, 'SentFlowerStatus', 1));
}
export function collectFlower(friend?: FriendBaseInfo): void {
  if (!(friend ? [friend] : getFriendData().friends).some((one) => one.PendGetFlowerStatus === 1)) return;
  const request = C2S_GetFlower.create({ PlayerId: friend?.PlayerId, IsAll: !friend });
  // Status 2 keeps the row's button visible but marks it as collected, and takes the friend out of
  // the red point's count.
  ask(getFriendData(), request, S2C_GetFlower, ({ FriendList }) => setFlowerStatus(friend ? [friend.PlayerId] : FriendList, 'PendGetFlowerStatus', 2));
}

/** Accepts or refuses all friend requests that are in the list now. Requests that arrive before the server's answer stay in the list. */
export function answerAllRequests(refuse: boolean): void {
  const applicants = [...getFriendData().friendRequests];
  if (!applicants.length) return;
  ask(getFriendData(), C2S_ChangeAllApplyFriendStatus.create({ Flag: refuse ? 1 : 0 }), S2C_ChangeAllApplyFriendStatus, ({ FriendList, FriendBlackList }) => {
    for (const who of applicants) getFriendData().resolveRequest(who);
    if (FriendList.length) getFriendData().addFriendList(FriendList);
    if (FriendBlackList.length) getFriendData().addFriendBlackList(FriendBlackList);
  });
}

export function findPlayer(text: string): void {
  // Removes whitespace inside the text too, so "12 34" is searched as "1234". Text of nothing but
  // spaces sends no request.
  const ShowIdName = text.replace(/\s/g, '');
  if (!ShowIdName) return;
  ask(getFriendData(), C2S_FindPlayer.create({ ShowIdName }), S2C_FindPlayer, ({ FriendBaseInfo: found }) => {
    getFriendData().friendSearchs = found;
    if (!found.length) UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('没有查找到玩家'));
  });
}

export function claimHelpReward(RewardIndex: number): void {
  ask(getFriendData(), C2S_GetHelpPetTimesReward.create({ RewardIndex }), S2C_GetHelpPetTimesReward, ({ CanGetReward, RewardList }) => {
    const { friendHelpInfo } = data().helpPetData;
    // Updates the field that the help page reads to work out each row's state, so the claimed row
    // changes at the next draw.
    if (friendHelpInfo) friendHelpInfo.CanGetReward = CanGetReward;
    UIMgr.getInstance().showRewardItemsPopup(RewardList);
  });
}
