/**
 * A mock of the website on which parent coaches see the orders of the people whom they have referred. The app requests
 * a ticket, and opens the website with it. The website uses the ticket to load the orders, so it never receives the
 * app's login token.
 */

import { randomUUID } from 'node:crypto'
import { USER_LEVEL } from '../../src/apis/records/mineTab'
import { defineTable, type Database } from '../core/database'
import { defineEndpoints } from '../core/endpoints'
import { findUser, getLoginTokens } from '../core/users'
import { getLevel } from '../database/account/roles'
import { getPerson, readers } from '../database/circle/people'
import { formatYuan, getOrders } from '../database/payment/orders'
import { salesOrdersPage, type Lead } from './salesOrdersPage'

const TICKET_LIFETIME_SECONDS = 60

/** The tickets with which coaches log in to the website, by the id that the app receives. */
const getLoginTickets = defineTable(() => new Map<string, { userId: number; expiresAt: number }>())

const ORDER_STATUS_TEXTS = { unpaid: '待付款', paid: '已成交', closed: '已关闭' }

/** The products of the sample inquiries, which are the same for every coach. */
const INQUIRY_PRODUCTS = ['儿童睡眠实战班', '终身会员', 'Zarvic驾照实战班']

/** Returns the orders of the people whom a coach has referred, the latest first, followed by the sample inquiries. */
function getLeads(db: Database, coachId: number): Lead[] {
  const orders = getOrders(db)
    .filter(({ promoteId }) => promoteId === coachId)
    .sort((a, b) => b.createdAt - a.createdAt)
  const orderLeads = orders.map(({ userId, title, price, state }): Lead => ({
    customerName: getPerson(db, userId).nickName,
    description: `${title} ¥${formatYuan(price)}`,
    status: ORDER_STATUS_TEXTS[state],
  }))
  const inquiryLeads = INQUIRY_PRODUCTS.map((product, index): Lead => ({
    customerName: readers[index].nickName, // Any person of the seed data will do.
    description: `咨询：${product}`,
    status: '待跟进',
  }))
  return [...orderLeads, ...inquiryLeads]
}

/** Returns the fields in the JSON of a request, or no fields if the body isn't JSON. */
async function readJsonFields(request: Request): Promise<Record<string, string | undefined>> {
  const json = await request.json().catch(() => undefined)
  return json ?? {}
}

const createErrorResponse = (status: number, msg: string) => Response.json({ code: status, msg }, { status })

export default defineEndpoints({
  /** Creates a ticket, with which the app opens the website. */
  '/live-api/api/v1/app/parent-coach/session/velmora-ticket': {
    raw: async (request, { db }) => {
      const { velmoraToken: loginToken = '' } = await readJsonFields(request)
      const user = findUser(db, getLoginTokens(db).get(loginToken))
      const hasRequestedDeletion = user?.deletion !== undefined
      if (!user || hasRequestedDeletion) return createErrorResponse(401, '登录已过期，请重新登录')

      const { userId, telephone } = user
      const isParentCoach = getLevel(db, userId) === USER_LEVEL.PARENT_COACH
      if (!telephone || !isParentCoach) return createErrorResponse(403, '您还不是家长教练')

      const ticketId = randomUUID()
      getLoginTickets(db).set(ticketId, { userId, expiresAt: db.now() + TICKET_LIFETIME_SECONDS * 1000 })
      return Response.json({ code: 0, data: { ticket: ticketId, expiresIn: TICKET_LIFETIME_SECONDS } })
    },
  },

  '/parent-coach/': salesOrdersPage,

  /** Returns the orders to the website. The ticket is only valid for one such request. */
  '/parent-coach/session': {
    raw: async (request, { db }) => {
      const { ticket: ticketId = '' } = await readJsonFields(request)
      const ticket = getLoginTickets(db).get(ticketId)
      getLoginTickets(db).delete(ticketId)
      if (!ticket || ticket.expiresAt < db.now()) return createErrorResponse(401, '登录票据已失效，请返回后重新进入')
      return Response.json({
        coach: getPerson(db, ticket.userId).nickName,
        leads: getLeads(db, ticket.userId),
      })
    },
  },
})
