import { S2C_SyncNewExchangeRecord, ShelvesBallItem, type ExchangeRecord } from '@proto';
import { GetBallMartTable } from '@/config/index.ts';
import { MarketExchangeType } from '@/data/enums.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { getBots } from '../../people/people.ts';
import type { World } from '../../world.ts';

/** Prefix of the `ShopId` of players' offers. Official shops have none. */
const PLAYER_PREFIX = 'P';

/** Returns all offers on the ball market. Fills it up first, with offers by bots and official shops. */
function getMarketOffers(world: World): ShelvesBallItem[] {
  const market = world.getSaved('market', (): { offers: ShelvesBallItem[] } => ({ offers: [] }));
  market.offers = market.offers.filter((offer) => offer.BallTakeOffTime > world.second && offer.BallNum > 0);
  const fresh = GetBallMartTable().all().flatMap((row) => {
    const missing = row.MinSKU - market.offers.filter((offer) => offer.BallId === row.BallId).length;
    return Array.from({ length: Math.max(0, missing) }, (_, i) =>
      ShelvesBallItem.create({
        ShopId: (i % 2 ? PLAYER_PREFIX : '') + world.newId(),
        BallId: row.BallId,
        BallNum: world.pick(row.BallRandomCount),
        BallUnitPrice: world.pick(row.BallRandomPrice),
        BallTakeOffTime: world.second + row.SaleTime + world.randomBetween(0, row.SaleTime),
        PlayerId: i % 2 ? (world.draw(getBots(world))?.id ?? '') : '',
      }),
    );
  });
  market.offers.push(...fresh);
  return market.offers;
}

const getDealHistory = (me: Character) => me.getSaved('market', (): { list: ExchangeRecord[] } => ({ list: [] }));

const MAX_DEALS = 50;

/** Adds a trade with a random bot to the player's history. `ExchangeAMount` is the price of one ball. */
export function recordDeal(me: Character, ExchangeType: number, BallId: number, BallNum: number, ExchangeAMount: number): void {
  const { Name: ExchangePlayerName, Level: ExchangePlayerLevel } = me.world.pick(getBots(me.world)).player, book = getDealHistory(me);
  const deal: ExchangeRecord = { ExchangeTime: me.world.second, ExchangeType, BallId, BallNum, ExchangePlayerName, ExchangePlayerLevel, ExchangeAMount };
  book.list = [deal, ...book.list].slice(0, MAX_DEALS);
  me.push(S2C_SyncNewExchangeRecord.create({ Record: deal }));
}

export const handlers: Handlers = {
  C2S_GetAllShelvesBall: (me) => ({ ItemList: getMarketOffers(me.world) }),
  C2S_GetExchangeRecord: (me) => ({ RecordList: getDealHistory(me).list }),
};

export const commands: Commands = {
  /** A bot buys balls from the player. */
  sold: (me, ball = 201001, count = 1) => recordDeal(me, MarketExchangeType.Sell, Number(ball), Number(count), GetBallMartTable().Get_ballId(Number(ball))?.[0]?.SuggestPrice ?? 0),
};
