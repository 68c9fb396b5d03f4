import { WALLET_ENTRY_TYPE } from '../../../src/apis/records/wallet'

/** What promoters earn when others order something through their links. */

/** The type of the reward by the kind of the order. For orders of other kinds there is no reward. */
export const entryTypeByOrderKind = new Map<string, number>([
  ['column', WALLET_ENTRY_TYPE.COLUMN],
  ['course', WALLET_ENTRY_TYPE.COURSE],
  ['vip', WALLET_ENTRY_TYPE.VIP],
  ['team', WALLET_ENTRY_TYPE.TEAM],
  ['goods', WALLET_ENTRY_TYPE.GOODS],
  ['mallGoods', WALLET_ENTRY_TYPE.GOODS], // Orders of the shop's web site.
])

const GOODS_RATE = 0.05
const ONLINE_CONTENT_RATE = 0.3
/** The platform donates this part of the price of online content, so there is no reward for it. */
const DONATED_CENTS = 800

/** Returns the reward in cents, for an order that cost `paidCents` apart from the freight. */
export function calculateReward(orderKind: string, paidCents: number): number {
  const isGoods = entryTypeByOrderKind.get(orderKind) === WALLET_ENTRY_TYPE.GOODS
  if (isGoods) return Math.round(paidCents * GOODS_RATE)
  return Math.round(Math.max(0, paidCents - DONATED_CENTS) * ONLINE_CONTENT_RATE)
}
