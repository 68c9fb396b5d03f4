/** What promoters earn when others order something through their links. */

import { WALLET_ENTRY_TYPE } from '../../../src/apis/records/wallet'
import type { OrderKind } from '../payment/orders'

/** The type of the reward in the wallet, by the kind of the order. There is no reward for orders of other kinds. */
export const entryTypeByOrderKind = new Map<OrderKind, number>([
  ['column', WALLET_ENTRY_TYPE.COLUMN],
  ['course', WALLET_ENTRY_TYPE.COURSE],
  ['vip', WALLET_ENTRY_TYPE.VIP],
  ['team', WALLET_ENTRY_TYPE.TEAM],
  ['goods', WALLET_ENTRY_TYPE.GOODS],
  ['mallGoods', WALLET_ENTRY_TYPE.GOODS], // Orders on the shop's web site.
])

const GOODS_RATE = 0.05
const ONLINE_CONTENT_RATE = 0.3

/** The platform donates this part of the price of online content, so there is no reward for it. */
const DONATED_CENTS = 800

/** Returns the reward in cents, for an order that cost `paidCents` without the delivery. */
export function calculateReward(orderKind: OrderKind, paidCents: number): number {
  const isGoods = entryTypeByOrderKind.get(orderKind) === WALLET_ENTRY_TYPE.GOODS
  if (isGoods) return Math.round(paidCents * GOODS_RATE)
  const rewardedCents = Math.max(0, paidCents - DONATED_CENTS)
  return Math.round(rewardedCents * ONLINE_CONTENT_RATE)
}
