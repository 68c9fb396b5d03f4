/** Ways to buy something, with the records that the purchase should create. */

import { expect } from 'vitest'
import { POSTER_TYPE } from '../../src/apis/records/posters'
import { CHECKOUT_SOURCE } from '../../src/apis/records/shop'
import { PURCHASE_TYPE, WALLET_ENTRY_TYPE } from '../../src/apis/records/wallet'
import type { CodeOf } from '../../src/utils/codes'
import { LHASA, PLATE } from '../shop/seedData'
import type { createApiClient } from '../support/apiClient'

const COLUMN_ID = 12
const COURSE_ID = 2012
const TEAM_COLUMN = { id: 32, price: 129, firstCourseId: 7201 }
const CHAT_LESSON_ID = 801

/** The server's code for a column in a purchase with coins. */
const COIN_PURCHASE_OF_COLUMN = 0

interface Buyer {
  callApi: ReturnType<typeof createApiClient>
  /** The id of the promoter, whose link the buyer has opened. */
  promoteId: number
  /** How many beans the buyer wants to spend. */
  beans: number
}

/** Orders a product for money, and pays a part of the price with beans, which the server calls "integral". */
export const orderWithBeans = ({ callApi, beans }: Pick<Buyer, 'callApi' | 'beans'>, fields: object) =>
  callApi('generateOrderNO', { integral: beans, ...fields })

/** Buys a column on iOS, where users pay with coins. The server creates an order that is already paid. */
export const buyColumnWithCoins = ({ callApi }: Pick<Buyer, 'callApi'>) =>
  callApi('buyRightnow', { integral: 0, buyType: COIN_PURCHASE_OF_COLUMN, teacId: COLUMN_ID })

async function orderPlate({ callApi, promoteId, beans }: Buyer) {
  const order = {
    type: CHECKOUT_SOURCE.GOODS_PAGE,
    orderType: CHECKOUT_SOURCE.GOODS_PAGE,
    ids: PLATE.skuId,
    goodsNum: 1,
    integral: beans,
    addressId: LHASA.addressId,
  }
  const { deliveryCosts } = await callApi('confirmGoodsOrderAnywhere', order)
  expect(deliveryCosts).toBeGreaterThan(0)
  const { orderNO } = await callApi('generateGoodsOrder', { ...order, freight: deliveryCosts })
  await callApi('shopOrderPay', { orderNO, promoteId })
}

export interface Purchase {
  product: string
  /** `I` if users buy the product like this on iOS. The default is Android. */
  platform?: 'I'
  buy(buyer: Buyer): Promise<unknown>
  /** How many beans the buyer spends. */
  beans: number
  /** The type of the entry in the list of beans that the buyer has spent, and of the promoter's reward. */
  walletEntryType: CodeOf<typeof WALLET_ENTRY_TYPE>
  /** The new entry in the buyer's list of courses and columns. Other products have lists of their own. */
  expectedHistoryEntry?: object
  /**
   * What the promoter earns, in beans:
   * - for courses, columns and the membership: 30% of what was paid in money or coins, after a donation of 8 yuan
   * - for goods: 5% of what was paid in money, without the delivery
   * - for tips: the whole tip
   */
  expectedReward: string
}

export const PURCHASES: Purchase[] = [
  {
    product: 'a column',
    buy: (buyer) => orderWithBeans(buyer, { buyType: 'COLUMN', columnId: COLUMN_ID, promoteId: buyer.promoteId }),
    beans: 3,
    walletEntryType: WALLET_ENTRY_TYPE.COLUMN,
    expectedHistoryEntry: { type: PURCHASE_TYPE.COLUMN, id: COLUMN_ID, integral: '3', price: '76' },
    expectedReward: '20.40', // 30% of (76 - 8)
  },
  {
    product: 'a course',
    buy: (buyer) => orderWithBeans(buyer, { buyType: 'SINGLE', articleId: COURSE_ID, promoteId: buyer.promoteId }),
    beans: 1,
    walletEntryType: WALLET_ENTRY_TYPE.COURSE,
    expectedHistoryEntry: { type: PURCHASE_TYPE.COURSE, id: COURSE_ID, integral: '1', price: '8.9' },
    expectedReward: '0.27', // 30% of (8.90 - 8)
  },
  {
    product: 'the membership',
    buy: (buyer) => orderWithBeans(buyer, { buyType: 'VIP', promoteId: buyer.promoteId }),
    beans: 3,
    walletEntryType: WALLET_ENTRY_TYPE.VIP,
    expectedHistoryEntry: { type: PURCHASE_TYPE.VIP_COLUMN, integral: '3', price: '362' },
    expectedReward: '106.20', // 30% of (362 - 8)
  },
  {
    product: 'a team column, without a promoter in the order',
    buy: (buyer) => orderWithBeans(buyer, { buyType: 'TEAM', columnId: TEAM_COLUMN.id }),
    beans: 3,
    walletEntryType: WALLET_ENTRY_TYPE.TEAM,
    expectedHistoryEntry: {
      type: PURCHASE_TYPE.TEAM_COURSE,
      id: TEAM_COLUMN.firstCourseId,
      integral: '3',
      price: '126',
    },
    expectedReward: '35.40', // 30% of (126 - 8)
  },
  {
    product: 'a team column from a poster',
    buy: ({ callApi, promoteId }) =>
      callApi('generateOrderNO', {
        teamPosterType: POSTER_TYPE.TEAM_COLUMN,
        buyType: 'TEAM',
        columnId: TEAM_COLUMN.id,
        price: TEAM_COLUMN.price,
        promoteId,
      }),
    beans: 0,
    walletEntryType: WALLET_ENTRY_TYPE.TEAM,
    expectedHistoryEntry: {
      type: PURCHASE_TYPE.TEAM_COURSE,
      id: TEAM_COLUMN.firstCourseId,
      integral: '0',
      price: '129',
    },
    expectedReward: '36.30', // 30% of (129 - 8)
  },
  {
    product: 'a column for coins, without a promoter in the request',
    platform: 'I',
    buy: buyColumnWithCoins,
    beans: 0,
    walletEntryType: WALLET_ENTRY_TYPE.COLUMN,
    expectedHistoryEntry: { type: PURCHASE_TYPE.COLUMN, id: COLUMN_ID, integral: '0', price: '79' },
    expectedReward: '21.30', // 30% of (79 - 8)
  },
  {
    product: 'a plate from the shop',
    buy: orderPlate,
    beans: 10,
    walletEntryType: WALLET_ENTRY_TYPE.GOODS,
    expectedReward: '2.00', // 5% of (50 - 10)
  },
  {
    product: 'a tip for a shared chat lesson',
    buy: ({ callApi, promoteId }) =>
      callApi('createGratitudeOrder', { learnId: CHAT_LESSON_ID, reward: 5, byUserId: promoteId }),
    beans: 0,
    walletEntryType: WALLET_ENTRY_TYPE.LESSON_TIP,
    expectedReward: '5.00',
  },
]
